#pragma once

#include <string>
#include <string_view>

#include "engine/text/Hex.h"

// Calculations on which the client and the web server must agree.

// Returns the version of a shipped document: a hash of its text, which therefore changes with every edit. Never 0.
inline int VersionOfDocument(std::string_view text) {
  return std::stoi(engine::Sha256Hex(text).substr(0, 7), nullptr, 16) + 1;
}

// The device id to send to `server` ("host:port") if another operator runs it. Each server gets a different id, so no
// operator can use it on another server. `deviceSum` is the hash of the device's two ids, as stored by the game's own
// servers.
inline std::string DeviceIdForServer(const std::string& deviceSum, const std::string& server) {
  return engine::Sha256Hex(deviceSum + "@" + server).substr(0, 32);
}
