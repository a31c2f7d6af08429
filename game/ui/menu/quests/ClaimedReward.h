#pragma once

struct Reward;

// Shows the reward that the player has just received for a quest, an event or, with `isOfCircularEvent`, the lobby's
// circular event. A chest is opened at once; if that fails, it stays in the inventory.
void ShowClaimedReward(const Reward& reward, bool isOfCircularEvent = false);
