#pragma once

#include <string>

// The web server escapes the names of players and clans twice. This reverses the second escaping. A name that only
// looks escaped is returned unchanged.
std::string ReadPlayerName(const std::string& name);
