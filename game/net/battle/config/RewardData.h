#pragma once

#include <map>

#include "engine/wire/Record.h"
#include "game/core/types/GameModeType.h"
#include "game/core/types/RewardType.h"

// The reward for one action in a battle. For RewardType::KoefPremium the amounts are factors.
struct RewardData {
  float Exp = 0, Point = 0, TeamPoint = 0, Trophie = 0;
  float VCur = 0, RCur = 0, PCur = 0, SCur = 0, TCur = 0, ACur = 0, DCur = 0, FCur = 0;
  float Killstreak = 0;  // points towards the next killstreak
  float GMMoney = 0;     // money for the shop in the battle; only in modes with such a shop

  bool Enable() const;        // whether any amount is set; GMMoney may be negative
  float GetMaxValue() const;  // the largest amount; ignores TCur, ACur, DCur and FCur
  static void Describe(engine::ClassBuilder<RewardData>& is);
};

using RewardTable = std::map<RewardType, RewardData>;
// By mode, then by league: 1 is the lowest. The table of league 0 is used for leagues without one.
using RewardTables = std::map<GameModeType, std::map<int, RewardTable>>;
// How much more credits and trophies a battle gives to players of this league, in percent.
constexpr int LeagueBonusPercent(int league) {
  return 10 * league;
}

// Reads the rewards from a server's response. Also accepts modes that are sent as bytes, as older servers do.
RewardTables ReadRewardTables(const engine::Dictionary& data);
engine::Dictionary WriteRewardTables(const RewardTables& tables);
