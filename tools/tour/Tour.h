#pragma once

#include <string_view>

#include "engine/base/Math.h"
#include "tools/tour/TourPlayer.h"

namespace tour {

// Presses everything that can be pressed, wherever it leads. Tells which windows and popups it has
// seen, and which not. False when something was wrong.
bool ShowEverything(TourPlayer& player, bool tellsSteps);

// Presses keys and clicks at random for so many seconds of the game's time, while connections drop and the window
// changes its size. False when something was wrong.
bool LetMonkeyPlay(TourPlayer& player, float seconds, int seed);

// Does what the terminal says, line by line; between the lines, time stands still. False when something was wrong.
bool PlayInteractively(TourPlayer& player);

// Interactive: degrees to the right and up, as fast as a hand turns. On a touch screen the thumb stays down.
void Turn(engine::Vec2 degrees);
void StopTurning();

// Interactive, in a battle: each says how it ended.
void WalkTo(engine::Vec2 goal);  // x and z, by the map's ways
void Fight(float seconds);       // against whoever is in sight
void PrintBattle();

}  // namespace tour
