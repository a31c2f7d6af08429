#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Event.h"
#include "game/core/LocalAccount.h"
#include "game/core/diagnostics/ErrorInfo.h"

// This folder starts and restarts the game: the launch, signing in, and keeping the connections up. steps/LoadSteps.cpp
// lists what is loaded.

class AuthBase;

// The session of the signed-in account: what every server asks for.
class Auth {
 public:
  // Signs in with the device's registration, or registers the device. One of the two events follows; while the web
  // server cannot be reached, it goes on trying.
  static void Check();
  static inline engine::Event<> OnValid;
  static inline engine::Event<ErrorInfo::CODE> OnError;

  static AuthBase& CurrentAuth();  // the way in which this device signs in
  static void Clear();             // forgets the device's registration

  static uint32_t UserID() { return LocalAccount::SessionUserID; }  // 0 before the first sign-in
  static const std::string& Key() { return LocalAccount::SessionKey; }
  // A login succeeded. The web requests carry the session from now on.
  static void SetSession(uint32_t userID, const std::string& key);

  // Nothing but the device opens a guest's account.
  static bool IsGuest() { return _isGuest; }
  static void SetIsGuest(bool isGuest);
  static inline bool IsIPV6 = false;  // as the web server saw the last login

  // When the account is due to be deleted, on the web server's clock; 0: never. It is stored for each user.
  static int64_t Time2Delete();
  static void SetTime2Delete(int64_t time);

 private:
  static inline bool _isGuest = false;
};
