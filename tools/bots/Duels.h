#pragma once

class HeadlessGame;

// Lets one bot with the first rifle fight a scripted beginner, 15 m apart and at an even score. Prints a table of the
// bot's results for each skill. Each result comes from `count` duels.
void PlayDuels(HeadlessGame& game, int count);
