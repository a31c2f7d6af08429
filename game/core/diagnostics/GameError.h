#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Event.h"
#include "game/core/diagnostics/ErrorInfo.h"

// What the player is told of a failure. Texts that are terms read in his language, all others as they are.
struct GameError {
  std::string title = "Errors/defaultTitle";
  std::string text;
  std::string button = "Gui/btnOk";
  bool destroyByTimer = false;  // closes after some seconds on top
  // The player has read it, or the time is over; at once where no popup can be shown. Not when a scene takes it away.
  engine::Callback<> onClosed;
  engine::Callback<> onGone;  // after that, and also when it is taken away

  // With the three texts of a numbered error.
  static GameError Of(ErrorInfo::CODE code, engine::Callback<> onClosed = {});

  static inline engine::Event<const GameError&> OnShow;  // for the popups
};

// Shows it above all other popups.
//
//   ShowGameError({.text = "Errors/CantConnectToGMServer", .onClosed = {this, &Lobby::Leave}});
void ShowGameError(const GameError& error);
