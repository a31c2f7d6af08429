#pragma once

#include <string_view>

#include "tools/tour/Visitor.h"

namespace tour {

// Presses everything that can be pressed, wherever it leads. Tells which windows and popups it has
// seen, and which not. False when something was wrong.
bool ShowEverything(Visitor& visitor, bool tellsSteps);

// Presses keys and clicks at random for so many seconds of the game's time, while connections drop and the window
// changes its size. False when something was wrong.
bool LetMonkeyPlay(Visitor& visitor, float seconds, int seed);

// Does what the terminal says, line by line; between the lines, time stands still. False when something was wrong.
bool PlayByHand(Visitor& visitor);

}  // namespace tour
