#pragma once

#include <cstdint>
#include <string>

// The identity of the local player, for folders in layers below the login and the profile. All others use Auth and
// LocalUser, which are the only ones that write here.
struct LocalAccount {
  // Set by the login, and sent with every server request. Both survive a restart of the game, until the next login.
  static inline uint32_t SessionUserID = 0;
  static inline std::string SessionKey;

  // Set by the profile.
  static inline int UserID = 0;  // 0 until the first profile is loaded, -1 after a restart has cleared it
  static inline std::string Name;
};
