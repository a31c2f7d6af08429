#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "game/core/diagnostics/ErrorInfo.h"

class PopupInfoV2;

// What the player is told of a failure. Texts that are terms read in his language, all others as they are.
struct GameError {
  std::string title = "Errors/defaultTitle";
  std::string text;
  std::string button = "Gui/btnOk";
  bool destroyByTimer = false;  // it closes itself after some seconds on top
  // The player has read it, or the time is over; at once where no popup can be shown. Not when a scene takes it away.
  engine::Callback<> onClosed;

  // With the three texts of a numbered error.
  static GameError Of(ErrorInfo::CODE code, engine::Callback<> onClosed = {});
};

// Shows it above all other popups. The popup, for a caller that may take it back; null where none can be shown.
//
//   ShowGameError({.text = "Errors/CantConnectToGMServer", .onClosed = {this, &Lobby::Leave}});
PopupInfoV2* ShowGameError(const GameError& error);
