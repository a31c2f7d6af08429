#pragma once

// Not in use yet: for phones and tablets.

#include <string>

#include "engine/base/Callback.h"
#include "engine/device/SystemDialogs.h"

// The keyboard on a device's screen.
namespace NativeKeyboard {

// With what was entered, and whether the player has called it off; a device without such a keyboard does.
using KeyboardProcessed = engine::Callback<const std::string&, bool>;

inline void Open(const std::string& text, const std::string& textPlaceHolder, engine::ScreenKeyboard::Keys type,
                 bool multiline, KeyboardProcessed onProcessedHandler) {
  const auto answer = [onProcessedHandler](const engine::Outcome& outcome, const std::string& entered) {
    onProcessedHandler(entered, !outcome);
  };
  engine::ScreenKeyboard::Get().Open(text, textPlaceHolder, type, multiline, {engine::kNoOwner, answer});
}

}  // namespace NativeKeyboard
