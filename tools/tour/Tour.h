#pragma once

#include <string_view>

#include "engine/base/Math.h"
#include "tools/tour/TourPlayer.h"

namespace tour {

// Presses every control at least once, wherever it leads, and prints which windows and popups never opened. Like the
// functions below, returns false if it has found faults.
bool ShowEverything(TourPlayer& player, bool tellsSteps);

// Presses keys and clicks at random for `seconds` of game time, while connections break and the window changes its
// size.
bool LetMonkeyPlay(TourPlayer& player, float seconds, int seed);

// Presses controls that send requests, and combines late, lost, refused and missing replies with the player's next
// actions. Tests only every `step`-th of these presses.
bool TryCombinations(TourPlayer& player, int step, bool tellsSteps);

// Runs the commands of stdin line by line. The game's time stands still between them.
bool PlayInteractively(TourPlayer& player);

// Turns the view by these angles to the right and up, at the speed of a human hand. On a touch screen, the finger stays
// down until StopTurning is called.
void Turn(engine::Vec2 degrees);
void StopTurning();

// Commands of the interactive tour in a battle. WalkTo and Fight print how they ended.
void WalkTo(engine::Vec2 goal);  // x and z, along the navigation mesh
void Fight(float seconds);       // turns to visible enemies and fires
void PrintBattle();

}  // namespace tour
