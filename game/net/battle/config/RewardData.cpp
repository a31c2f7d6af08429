/*
 * Converts rewards between the server's nested tables (mode, league, type of action) and maps, and
 * tells whether a reward gives anything at all.
 */
#include "game/net/battle/config/RewardData.h"

using namespace engine;

ENGINE_DESCRIBE(RewardData) {
  // All amounts are optional: one that the server omits stays 0.
  is.OptionalKey<&RewardData::Exp>(1);
  is.OptionalKey<&RewardData::Point>(2);
  is.OptionalKey<&RewardData::TeamPoint>(3);
  is.OptionalKey<&RewardData::Trophie>(4);
  is.OptionalKey<&RewardData::VCur>(5);
  is.OptionalKey<&RewardData::RCur>(6);
  is.OptionalKey<&RewardData::PCur>(7);
  is.OptionalKey<&RewardData::Killstreak>(8);
  is.OptionalKey<&RewardData::SCur>(9);
  is.OptionalKey<&RewardData::GMMoney>(10);
  is.OptionalKey<&RewardData::TCur>(11);
  is.OptionalKey<&RewardData::ACur>(12);
  is.OptionalKey<&RewardData::DCur>(13);
  is.OptionalKey<&RewardData::FCur>(14);
}

bool RewardData::Enable() const {
  // GMMoney is compared with 0 separately because a maximum would hide a negative amount: -300
  // alone still counts as set. The other four are added because GetMaxValue leaves them out.
  return GMMoney != 0 || std::max({GetMaxValue(), TCur, ACur, DCur, FCur}) > 0;
}

float RewardData::GetMaxValue() const {
  return std::max({Exp, Point, TeamPoint, Trophie, VCur, RCur, PCur, Killstreak, SCur, GMMoney});
}

RewardTables ReadRewardTables(const Dictionary& data) {
  RewardTables tables;
  for (const auto& [mode, leagues] : data) {
    // Number rather than As, which lets the mode arrive as a byte as well as an int.
    auto& tablesOfMode = tables[mode.Number<GameModeType>()];
    for (const auto& [league, rewards] : leagues.As<Dictionary>()) {
      RewardTable& table = tablesOfMode[league.As<int>()];
      for (const auto& [type, amounts] : rewards.As<Dictionary>()) {
        table[type.As<RewardType>()] = ReadRecord<RewardData>(amounts.As<Dictionary>());
      }
    }
  }
  return tables;
}

Dictionary WriteRewardTables(const RewardTables& tables) {
  return Value(tables).As<Dictionary>();
}
