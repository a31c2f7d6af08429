#pragma once

#include <string>

// Keys of stored data that belong to the player's account. The player can have an account on each server, and servers
// number their accounts independently, so the account's id is not enough to tell them apart.
struct AccountKey {
  // Host and port of another operator's server. Empty: the game's own server. Set by AuthBase::SetOtherServer.
  static inline std::string OtherServer;

  // Returns the key to use on the current server.
  static std::string Of(std::string key) { return OtherServer.empty() ? key : key + "@" + OtherServer; }
};
