#pragma once

#include "engine/scene/Component.h"
#include "game/core/diagnostics/ErrorInfo.h"

// The first-loading scenes: they sign the player in, learn the profile, and lead into the menu.
class GameStart : public engine::Component {
 public:
  void OnStart() override;

  // Whether the player is signed in and every long-lived connection stands.
  static bool IsConnected();

 private:
  void OnSignedIn();
  // The profile only names the player's clan. Who gets no details of it plays without.
  static void LoadClan();
  void OnSignInFailed(ErrorInfo::CODE code);
  // Tells the player when the servers keep him waiting.
  engine::Routine Watch();
  void ShowError(ErrorInfo::CODE code);
};
