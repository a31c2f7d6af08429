#pragma once

struct Reward;

// Shows what a quest or an event has just paid. A chest is opened at once; one that does not open waits in the
// inventory.
void ShowClaimedReward(const Reward& reward);
