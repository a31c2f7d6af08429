#pragma once

#include <string>

// The web server escapes the characters of a player's or a clan's name once more than JSON does. A name that only looks
// escaped stays as it is.
std::string ReadPlayerName(const std::string& name);
