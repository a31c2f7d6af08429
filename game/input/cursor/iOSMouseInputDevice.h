#pragma once

// The game does not use this file yet. It is meant for phones and tablets.

#include "engine/input/Input.h"

// The mouse of a tablet, which the system reports separately from other mice. Only builds for such tablets call Init;
// elsewhere, bindings to this device have no effect.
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
