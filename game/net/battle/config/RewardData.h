#pragma once

#include <map>

#include "engine/wire/Record.h"
#include "game/core/types/GameModeType.h"
#include "game/core/types/RewardType.h"

// What one action in a battle is worth. Under RewardType::KoefPremium the amounts are factors.
struct RewardData {
  float Exp = 0, Point = 0, TeamPoint = 0, Trophie = 0;
  float VCur = 0, RCur = 0, PCur = 0, SCur = 0, TCur = 0, ACur = 0, DCur = 0, FCur = 0;
  float Killstreak = 0;  // points towards one
  float GMMoney = 0;     // in the modes that have a shop

  bool Enable() const;        // the action gives something, or costs money
  float GetMaxValue() const;  // by which the results rank it
  static void Describe(engine::ClassBuilder<RewardData>& is);
};

using RewardTable = std::map<RewardType, RewardData>;
// By mode and league. League 0 serves those that have no table.
using RewardTables = std::map<GameModeType, std::map<int, RewardTable>>;

// Older servers name the modes by bytes.
RewardTables ReadRewardTables(const engine::Dictionary& data);
engine::Dictionary WriteRewardTables(const RewardTables& tables);
