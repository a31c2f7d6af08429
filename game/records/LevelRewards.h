#pragma once

#include <vector>

#include "game/records/Reward.h"

struct JSON_NewLvlReward;

// What a level brings, in the order of its record. Without what is not known, and nothing of a list that cannot be
// read.
std::vector<Reward> ReadLevelRewards(const JSON_NewLvlReward& level);
