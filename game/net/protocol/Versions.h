#pragma once

#include <string>
#include <string_view>

#include "engine/text/Hex.h"

// What client and web server must work out alike.

// A shipped document's version follows from its text, so that no edit can forget to raise it. Never 0.
inline int VersionOfDocument(std::string_view text) {
  return std::stoi(engine::Sha256Hex(text).substr(0, 7), nullptr, 16) + 1;
}

// By which id a device makes itself known to somebody else's server, "host:port". It opens nothing on any other.
// `deviceSum` is the sum of the device's two ids, as the game's own servers keep it.
inline std::string DeviceIdForServer(const std::string& deviceSum, const std::string& server) {
  return engine::Sha256Hex(deviceSum + "@" + server).substr(0, 32);
}
