#pragma once

#include <vector>

#include "game/records/Reward.h"

struct JSON_NewLvlReward;

// Returns the rewards of a level, in the order of its record. Skips unknown rewards, and returns none if the list
// cannot be read.
std::vector<Reward> ReadLevelRewards(const JSON_NewLvlReward& level);
