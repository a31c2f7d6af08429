/*
 * Turns the authored mode settings into records, reward tables, shop goods and the configurations
 * for clients. Every lookup walks the rows that apply to a mode, from general to specific, and
 * reads each one into the same result. A later row therefore overrides the settings of an earlier
 * one, while shop goods add up. The document and the reward tables are kept after their first use,
 * but the other results are built again on each call.
 */
#include "backend/battle/modes/ModeTuning.h"

#include <cmath>

#include "backend/battle/kits/Tuning.h"
#include "engine/storage/Resources.h"
#include "game/core/types/GameModes.h"

using namespace engine;

namespace backend {

namespace {

// Parses the document at the first call and keeps it until the program ends. If that call throws,
// the static stays uninitialised and the next call tries again.
const Json& ModesDocument() {
  static const Json document = [] {
    std::string text;
    if (!Resources::ReadText("Config/Modes", text)) throw std::runtime_error("Config/Modes is missing");
    return Json::ParseAuthored(text);
  }();
  return document;
}

// Goes depth first, so the rows under "like" come before the row that names them and can be
// overridden by it. A row with the list a, b gives a, b, then itself. A row reached by two paths
// is visited twice. Rows must not name each other in a circle, because the recursion has no other
// end.
template <class Visit>
void VisitRow(std::string_view name, const Visit& visit) {
  const Json& row = ModesDocument()[name];
  const Json& like = row["like"];
  if (like.IsText()) VisitRow(like.Text(), visit);
  for (const Json& other : like.Items()) VisitRow(other.Text(), visit);
  visit(row);
}

// Calls `visit` with each row of settings that applies to the mode. The mode's own row comes last.
template <class Visit>
void ForEachRow(GameModeType mode, const Visit& visit) {
  VisitRow("any", visit);
  VisitRow(EnumName(mode), visit);
}

// Adds the league's bonus. The results are whole numbers, so that a results screen and an account have the same sums.
void AddLeagueBonus(RewardTable& rewards, int league) {
  for (auto& [deed, reward] : rewards) {
    if (deed == RewardType::KoefPremium) continue;  // its amounts are factors
    for (float* const amount : {&reward.VCur, &reward.Trophie}) {
      // With a bonus of 10 percent, 25 becomes 27.5 and is rounded to 28. Zero and negative
      // amounts stay as they are.
      if (*amount > 0) *amount = std::round(*amount * static_cast<float>(100 + LeagueBonusPercent(league)) / 100);
    }
  }
}

RewardTable MakeRewards(GameModeType mode, int league) {
  RewardTable rewards = Tuning::Get().rewards;
  ForEachRow(mode, [&](const Json& row) {
    for (const Json::Member& reward : row["rewards"].Members()) {
      // Reads into the existing entry, or into a new one if the shared table lacks this reward. An
      // unknown reward name throws here.
      ReadJson(reward.value, TypeOf<RewardData>(), &rewards[ParseEnum<RewardType>(reward.key).value()]);
    }
  });
  // Without teams, kills decide who wins, but the scoreboard sorts the players by points. To make both agree, only
  // kills give points.
  if (GameModeFacts::Of(mode).sides == GameModeFacts::Sides::AllAgainstAll) {
    for (auto& [deed, reward] : rewards) {
      if (deed != RewardType::Kill) reward.Point = 0;
    }
  }
  // The bonus comes last, so that it also applies to amounts that the mode's rows have overridden.
  AddLeagueBonus(rewards, league);
  return rewards;
}

}  // namespace

void ModeTuning::Read(GameModeType mode, const ClassInfo& type, void* record) {
  ForEachRow(mode, [&](const Json& row) { ReadJson(row, type, record); });
}

// Builds a table at the first request for a mode and league. Later calls return a reference to the
// same one.
const RewardTable& ModeTuning::RewardsOf(GameModeType mode, int league) {
  static RewardTables tables;
  auto& tablesOfMode = tables[mode];
  const auto found = tablesOfMode.find(league);
  return found != tablesOfMode.end() ? found->second : tablesOfMode[league] = MakeRewards(mode, league);
}

GameModeConfigs::InGameShopConfig ModeTuning::GoodsOf(GameModeType mode) {
  using Item = GameModeConfigs::InGameShopConfig::ShopItemData;
  GameModeConfigs::InGameShopConfig goods;
  ForEachRow(mode, [&](const Json& row) {
    for (const Json::Member& group : row["goods"].Members()) {
      const auto type = ParseEnum<battle::CS_ModeShopItemType>(group.key).value();
      auto found = std::ranges::find(goods.Shop, type, [](const auto& other) { return other.first; });
      // A group that several rows mention is extended, not replaced. New groups go to the end.
      if (found == goods.Shop.end()) found = goods.Shop.insert(found, {type, {}});
      for (const Json& item : group.value.Items()) {
        Item& added = found->second.emplace_back();
        ReadJson(item, TypeOf<Item>(), &added);
        // The index counts through all rows: after two items from "any", the mode's first own item
        // gets 2. It is set after the read, so it replaces an index from the document. The shop
        // finds a purchased item by this number, and one byte limits a group to 256 distinct
        // indexes.
        added.Index = static_cast<uint8_t>(found->second.size() - 1);
      }
    }
  });
  return goods;
}

namespace {

// Returns the configuration of a mode with a shop. Sets ModeStateDurMSec_EquipmentChoosing to the duration of the
// shield, because clients read that duration from this field.
template <class Config>
Config ShopConfigOf(GameModeType mode) {
  auto config = ModeTuning::Read<Config>(mode);
  config.InGameShopSwat = config.InGameShopTerror = ModeTuning::GoodsOf(mode);
  config.ModeStateDurMSec_EquipmentChoosing = ModeTuning::Read<FlowTuning>(mode).shield;
  return config;
}

}  // namespace

GameModeConfigs ModeTuning::Configs() {
  using enum GameModeType;
  using All = GameModeConfigs;
  All configs;
  configs.Set(DEATHMATCH_KNIVES, Read<All::KnivesDMModeConfig>(DEATHMATCH_KNIVES));
  configs.Set(GUN_GAME, Read<All::GunGameModeConfig>(GUN_GAME));
  configs.Set(BOMB, Read<All::BombModeConfig>(BOMB));
  configs.Set(MONEY_BAG, Read<All::MoneyBagConfig>(MONEY_BAG));
  auto pick = Read<All::PickWeaponModeConfig>(PICK_WEAPON);
  pick.ModeStateDurMSec_EquipmentChoosing = Read<FlowTuning>(PICK_WEAPON).shield;
  configs.Set(PICK_WEAPON, pick);
  configs.Set(CS_TEAM_DEATHMATCH, ShopConfigOf<All::CS_TeamDeathmatchGameModeConfig>(CS_TEAM_DEATHMATCH));
  configs.Set(CS_DEATHMATCH, ShopConfigOf<All::CS_DeathmatchGameModeConfig>(CS_DEATHMATCH));
  configs.Set(CS_BOMB, ShopConfigOf<All::CS_BombGameModeConfig>(CS_BOMB));
  auto fast = ShopConfigOf<All::CS_BombFastGameModeConfig>(CS_BOMB_FAST);
  // This configuration has another name for the rounds of a half, so the number is read through
  // the record that calls it HalfRoundsCount.
  fast.OnePhaseRoundCount = Read<All::BombModeConfig>(CS_BOMB_FAST).HalfRoundsCount;
  // RoundsFlow plays at most two halves.
  fast.MaxPhasesCount = 2;
  configs.Set(CS_BOMB_FAST, fast);
  return configs;
}

// A new setting must be listed here as well, or the rows cannot fill it.
ENGINE_DESCRIBE(FlowTuning) {
  using Self = FlowTuning;
  is.Fields<&Self::choosing, &Self::shield, &Self::exchangesBases, &Self::weapons, &Self::AllowedToUseFirstSlotGrenades,
            &Self::AllowedToUseSecondSlotGrenades, &Self::boosters, &Self::killstreaks, &Self::drops>();
}

}  // namespace backend
