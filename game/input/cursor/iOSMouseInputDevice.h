#pragma once

// Not in use yet: for phones and tablets.

#include "engine/input/Input.h"

// The mouse of a tablet, which its system reports apart from others. Only a build that feeds it calls Init; everywhere
// else its bindings are silent.
struct iOSMouseInputDevice {
  static engine::InputDevice& Init() {
    using enum engine::ControlKind;
    return engine::Input::RegisterLayout({.name = "iOSMouseInputDevice",
                                          .stateSize = 20,
                                          .controls = {{"Position", Position, 0},
                                                       {"Delta", Delta, 8},
                                                       {"LeftBtn", Button, 16},
                                                       {"RightBtn", Button, 17},
                                                       {"MiddleBtn", Button, 18}}});
  }
};
