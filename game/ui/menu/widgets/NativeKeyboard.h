#pragma once

// The game does not use this file yet. It is meant for phones and tablets.

#include <string>

#include "engine/base/Callback.h"
#include "engine/device/SystemDialogs.h"

// The on-screen keyboard of a device.
namespace NativeKeyboard {

// The arguments are the entered text, and whether the player has cancelled. Also cancelled if the device has no such
// keyboard.
using KeyboardProcessed = engine::Callback<const std::string&, bool>;

inline void Open(const std::string& text, const std::string& textPlaceHolder, engine::ScreenKeyboard::Keys type,
                 bool multiline, KeyboardProcessed onProcessedHandler) {
  const auto answer = [onProcessedHandler](const engine::Outcome& outcome, const std::string& entered) {
    onProcessedHandler(entered, !outcome);
  };
  engine::ScreenKeyboard::Get().Open(text, textPlaceHolder, type, multiline, {engine::kNoOwner, answer});
}

}  // namespace NativeKeyboard
