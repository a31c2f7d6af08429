#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Event.h"
#include "game/core/LocalAccount.h"
#include "game/core/diagnostics/ErrorInfo.h"

// This folder starts and restarts the game: the launch, the login, and the connections to the servers.
// steps/LoadSteps.cpp lists everything that is loaded.

class AuthBase;

// The login, and the session data that every server requires.
class Auth {
 public:
  // Logs in with the device's registration, or registers the device, then raises one of the two events. Keeps trying
  // while the web server cannot be reached.
  static void Check();
  static inline engine::Event<> OnValid;
  static inline engine::Event<ErrorInfo::CODE> OnError;

  static AuthBase& CurrentAuth();  // the login variant for this device
  static void Clear();             // deletes the device's registration

  static uint32_t UserID() { return LocalAccount::SessionUserID; }  // 0 before the first login
  static const std::string& Key() { return LocalAccount::SessionKey; }
  // Call this after a login. All later web requests include the session.
  static void SetSession(uint32_t userID, const std::string& key);

  // A guest's account can only be opened from this device.
  static bool IsGuest() { return _isGuest; }
  static void SetIsGuest(bool isGuest);
  // The server no longer has the account of this device, so the player gets a new one and has to be told.
  static inline bool IsAccountLost = false;
  static inline bool IsIPV6 = false;  // as reported by the web server at the last login

  // When the account will be deleted, web server time; 0: never. Stored separately for each user.
  static int64_t Time2Delete();
  static void SetTime2Delete(int64_t time);

 private:
  static inline bool _isGuest = false;
};
