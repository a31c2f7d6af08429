#pragma once

class HeadlessGame;

// Lets one bot with the first rifle fight a scripted beginner, 15 m apart and at an even score. Prints a table with
// `count` duels for each skill and row.
void PlayDuels(HeadlessGame& game, int count);
