#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Event.h"
#include "game/core/diagnostics/ErrorInfo.h"

// An error message for the player. Texts that are localisation terms are translated; all others are shown unchanged.
struct GameError {
  std::string title = "Errors/defaultTitle";
  std::string text;
  std::string button = "Gui/btnOk";
  bool destroyByTimer = false;  // also closes by itself after a few seconds
  // Called when the player has closed the popup or its time is over, and at once if no popup can be shown. Not called
  // if a scene change removes the popup.
  engine::Callback<> onClosed;
  engine::Callback<> onGone;  // called after `onClosed`, and also if the popup is removed

  // Uses the three texts of the error code.
  static GameError Of(ErrorInfo::CODE code, engine::Callback<> onClosed = {});

  static inline engine::Event<const GameError&> OnShow;  // raised by ShowGameError; the popup manager shows the error
};

// Shows the error above all other popups.
//
//   ShowGameError({.text = "Errors/CantConnectToGMServer", .onClosed = {this, &Lobby::Leave}});
void ShowGameError(const GameError& error);
