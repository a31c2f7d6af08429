#pragma once

#include <cstdint>
#include <string>

// The identity of the local player, for folders that must not depend on the login and the profile. Only Auth and
// LocalUser change these values.
struct LocalAccount {
  // Set by the login, and sent with every server request. Both survive a restart of the game, until the next login.
  static inline uint32_t SessionUserID = 0;
  static inline std::string SessionKey;

  // Set by the profile.
  static inline int UserID = 0;  // 0 until the first profile is loaded; -1 while the game restarts
  static inline std::string Name;
};
