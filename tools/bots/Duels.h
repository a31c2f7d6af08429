#pragma once

class HeadlessGame;

// One bot with the first rifle against a scripted newcomer, 15 m apart and with an even score: so many times for each
// skill and each row of the table that it prints.
void PlayDuels(HeadlessGame& game, int count);
