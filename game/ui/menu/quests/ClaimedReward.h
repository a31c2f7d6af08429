#pragma once

struct Reward;

// Shows what a quest or an event has just paid, or the lobby's round. A chest is opened at once; one that does not open
// waits in the inventory.
void ShowClaimedReward(const Reward& reward, bool isOfRound = false);
