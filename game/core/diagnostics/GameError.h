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
  // Called when the popup is closed by the player or by its timer. If no popup can be shown, called immediately. Not
  // called if a scene change removes the popup.
  engine::Callback<> onClosed;
  engine::Callback<> onGone;  // called after `onClosed`, and also if the popup is removed

  // Creates an error with the title, the text and the button text for this code.
  static GameError Of(ErrorInfo::CODE code, engine::Callback<> onClosed = {});

  static inline engine::Event<const GameError&> OnShow;  // raised by ShowGameError; the popup manager shows the error
};

// Shows the error above all other popups.
//
//   ShowGameError({.text = "Errors/CantConnectToGMServer", .onClosed = {this, &Lobby::Leave}});
void ShowGameError(const GameError& error);
