#pragma once

#include <cstdint>
#include <string>

// The session of the signed-in account: what every server asks for.
class Auth {
 public:
  static uint32_t UserID() { return _userID; }  // 0 before the first sign-in
  static const std::string& Key() { return _key; }

  // A login succeeded. The web requests carry the session from now on.
  static void SetSession(uint32_t userID, const std::string& key);

 private:
  static inline uint32_t _userID = 0;
  static inline std::string _key;
};
