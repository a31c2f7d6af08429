#pragma once

#include <cstdint>
#include <string>

// Who plays, for the folders that stand before the login and the profile. All others ask Auth and LocalUser, and only
// these two write here.
struct LocalAccount {
  // From the login: what every server asks for. They outlast a restart, until the next login.
  static inline uint32_t SessionUserID = 0;
  static inline std::string SessionKey;

  // From the profile.
  static inline int UserID = 0;  // 0 before the first one, -1 after a restart has dropped it
  static inline std::string Name;
};
