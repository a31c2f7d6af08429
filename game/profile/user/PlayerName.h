#pragma once

#include <string>

// Reverses the second escaping of a name, because the web server escapes the names of players and clans twice. A name
// that only looks escaped is returned unchanged.
std::string ReadPlayerName(const std::string& name);
