#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Enum.h"
#include "game/startup/auth/AuthHelperBase.h"
#include "game/uikit/PopupType.h"

ENGINE_ENUM(IOSLoginType, int32_t, None, Guest, GameCenter, AppleID, Facebook);

// Logs in on iOS with the method that the player used last. Asks new players for a method, and offers guests an
// account.
class AuthIOSHelperWrapper : public AuthHelperBase {
 public:
  static IOSLoginType UsedLoginType();
  static void SetUsedLoginType(IOSLoginType type);

  void AuthorizeLite() override;

 private:
  // Shows a popup whose buttons select a login method. Calls `otherwise` if the player selects "guest" or closes the
  // popup.
  void Ask(PopupType popup, void (AuthIOSHelperWrapper::*otherwise)());
  void TryLoginAsGuest();
  void StayGuest() { Run(IOSLoginType::Guest); }
  void Run(IOSLoginType type);
};
