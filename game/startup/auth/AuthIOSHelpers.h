#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Enum.h"
#include "game/startup/auth/AuthHelperBase.h"
#include "game/uikit/PopupType.h"

ENGINE_ENUM(IOSLoginType, int32_t, None, Guest, GameCenter, AppleID, Facebook);

// Signs in on iOS in the way that the player chose last. A newcomer is asked, and a guest is offered an account.
class AuthIOSHelperWrapper : public AuthHelperBase {
 public:
  static IOSLoginType UsedLoginType();
  static void SetUsedLoginType(IOSLoginType type);

  void AuthorizeLite() override;

 private:
  // The popup's buttons name a way. `otherwise` runs for "guest" and for every other end.
  void Ask(PopupType popup, void (AuthIOSHelperWrapper::*otherwise)());
  void TryLoginAsGuest();
  void StayGuest() { Run(IOSLoginType::Guest); }
  void Run(IOSLoginType type);
};
