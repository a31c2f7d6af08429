#pragma once

#include <string>

// Decodes escape sequences such as "\u0416" that are still in a name after its JSON text was parsed. The web server
// escapes the names of players and clans twice. A name with a malformed escape sequence is returned unchanged.
std::string ReadPlayerName(const std::string& name);
