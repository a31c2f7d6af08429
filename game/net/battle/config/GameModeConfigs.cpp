/*
 * Reads, stores and writes the rules of the modes that have a record class. Initialize picks a
 * reader by mode, the reader fills the record from its described keys, and ReadRest deals with
 * what those keys don't cover: shops, flags sent as bytes, and missing parts that are only logged.
 * Set stores the result as one variant per mode, which Serialize and WeaponsIDs visit. The key
 * numbers are the format shared with the server, so they can't be changed on one side alone.
 */
#include "game/net/battle/config/GameModeConfigs.h"

#include "engine/base/Log.h"

using namespace engine;
using battle::CS_ModeShopItemType;

ENGINE_DESCRIBE(GameModeConfigs::InGameShopConfig::ShopItemData) {
  is.Key<&ShopItemData::Index>(0);
  is.Key<&ShopItemData::ID>(1);
  is.Key<&ShopItemData::Cost>(2);
  is.OptionalKey<&ShopItemData::Type>(4);
}

ENGINE_DESCRIBE(GameModeConfigs::InGameShopConfig) {
  // The shop has no key of its own: the table's keys are the categories themselves, so ReadRest
  // and WriteRest handle it.
  is.Fields<&InGameShopConfig::Shop>();
}

void GameModeConfigs::InGameShopConfig::ReadRest(const Dictionary& table) {
  for (const auto& [key, value] : table) {
    auto& [category, items] = Shop.emplace_back(key.As<CS_ModeShopItemType>(), value.As<std::vector<ShopItemData>>());
    if (category == CS_ModeShopItemType::EQUIPMENT) continue;
    // Whatever type was sent for an item outside EQUIPMENT is dropped here, so that the field's
    // rule holds for each item read.
    for (ShopItemData& item : items) item.Type = EquipmentType::None;
  }
}

void GameModeConfigs::InGameShopConfig::WriteRest(Dictionary& table) const {
  for (const auto& [category, items] : Shop) table.Set(category, Value(items));
}

ENGINE_DESCRIBE(GameModeConfigs::KnivesDMModeConfig) {
  // Declared without keys: the flags travel as bytes under 2 and 3, and ReadRest and WriteRest
  // convert them.
  is.Fields<&KnivesDMModeConfig::AllowedToUseFirstSlotGrenades, &KnivesDMModeConfig::AllowedToUseSecondSlotGrenades>();
}

void GameModeConfigs::KnivesDMModeConfig::ReadRest(const Dictionary& table) {
  const auto isAllowed = [&](int key, const char* name) {
    if (!table.Has(key)) Log::Error("[KnivesDMModeConfig.ctor] Can't parse {0}! True is default!", name);
    // Only 1 allows the grenades: 0 and 2 both give false, while a missing key counts as 1 and
    // gives true.
    return table.GetOr<uint8_t>(key, 1) == 1;
  };
  AllowedToUseFirstSlotGrenades = isAllowed(2, "AllowedToUseFirstSlotGrenades");
  AllowedToUseSecondSlotGrenades = isAllowed(3, "AllowedToUseSecondSlotGrenades");
}

void GameModeConfigs::KnivesDMModeConfig::WriteRest(Dictionary& table) const {
  // Writes 1 or 0, so that the comparison with 1 in ReadRest restores the flag.
  table.Set(2, uint8_t{AllowedToUseFirstSlotGrenades});
  table.Set(3, uint8_t{AllowedToUseSecondSlotGrenades});
}

ENGINE_DESCRIBE(GameModeConfigs::GunGameModeConfig) {
  // Both lists are optional, so a table without them still gives a record, with empty lists;
  // ReadRest only logs the lack.
  is.OptionalKey<&GunGameModeConfig::WeaponsIDs>(2);
  is.OptionalKey<&GunGameModeConfig::KillsToChangeWeapon>(3);
}

void GameModeConfigs::GunGameModeConfig::ReadRest(const Dictionary& table) {
  if (!table.Has(2)) Log::Error("[GunGameModeConfig.ctor] Can't parse WeaponsIDs!");
  if (!table.Has(3)) Log::Error("[GunGameModeConfig.ctor] Can't parse KillsToChangeWeapon!");
}

ENGINE_DESCRIBE(GameModeConfigs::PickWeaponModeConfig) {
  is.Fields<&PickWeaponModeConfig::WeaponsIDs>();
  is.OptionalKey<&PickWeaponModeConfig::ModeStateDurMSec_EquipmentChoosing>(1);
}

void GameModeConfigs::PickWeaponModeConfig::ReadRest(const Dictionary& table) {
  const Value* const ids = table.Find(0);
  if (!ids) return Log::Error("[PickWeaponModeConfig.ctor] Can't parse WeaponsIDs!");
  // Checks the element type before converting. A value of another type leaves the list empty
  // without a log entry, and GameModeConfigs::WeaponsIDs then returns an empty list rather than
  // nullopt.
  if (ids->Type() == ValueType::Array && ids->As<Array>().ElementType() == ValueType::Int32) {
    WeaponsIDs = ids->As<std::vector<int>>();
  }
}

void GameModeConfigs::PickWeaponModeConfig::WriteRest(Dictionary& table) const {
  table.Set(0, Value(WeaponsIDs));
}

// Every key of this record is required. A table that lacks one throws WireError, which makes
// BattleServerConfig::Update keep the previous rules of all modes.
ENGINE_DESCRIBE(GameModeConfigs::BombModeConfig) {
  is.Key<&BombModeConfig::HalfRoundsCount>(0);
  is.Key<&BombModeConfig::DistToPickDroppedBomb>(1);
  is.Key<&BombModeConfig::DelayBeforePickBombAfterDropMSec>(2);
  is.Key<&BombModeConfig::MinDefusingDistance>(3);
  is.Key<&BombModeConfig::PlantingDurationMSec>(4);
  is.Key<&BombModeConfig::DefusingDurationMSec>(5);
}

// Also the record of CS_DEATHMATCH, through the alias in the header, so a change of keys here
// affects both modes.
ENGINE_DESCRIBE(GameModeConfigs::CS_TeamDeathmatchGameModeConfig) {
  is.Key<&CS_TeamDeathmatchGameModeConfig::InGameShopSwat>(0);
  is.Key<&CS_TeamDeathmatchGameModeConfig::InGameShopTerror>(1);
  is.Key<&CS_TeamDeathmatchGameModeConfig::ModeStateDurMSec_EquipmentChoosing>(2);
}

// The same rule has different keys in different modes: MinDefusingDistance is 3 in BombModeConfig,
// 6 here and 4 in CS_BombFastGameModeConfig. Key numbers can't be copied from one record to
// another.
ENGINE_DESCRIBE(GameModeConfigs::CS_BombGameModeConfig) {
  is.Key<&CS_BombGameModeConfig::HalfRoundsCount>(0);
  is.Key<&CS_BombGameModeConfig::InGameShopSwat>(1);
  is.Key<&CS_BombGameModeConfig::InGameShopTerror>(2);
  is.Key<&CS_BombGameModeConfig::FirstRoundMoneyAmount>(3);
  is.Key<&CS_BombGameModeConfig::DistToPickDroppedBomb>(4);
  is.Key<&CS_BombGameModeConfig::DelayBeforePickBombAfterDropMSec>(5);
  is.Key<&CS_BombGameModeConfig::MinDefusingDistance>(6);
  is.Key<&CS_BombGameModeConfig::PlantingDurationMSec>(7);
  is.Key<&CS_BombGameModeConfig::DefusingDurationMSec>(8);
  is.Key<&CS_BombGameModeConfig::ModeStateDurMSec_EquipmentChoosing>(9);
  is.Key<&CS_BombGameModeConfig::AdditionalPurchasingTimeMSec>(10);
  is.Key<&CS_BombGameModeConfig::MinDistToPickDroppedDefuseKit>(11);
}

ENGINE_DESCRIBE(GameModeConfigs::CS_BombFastGameModeConfig) {
  is.Key<&CS_BombFastGameModeConfig::OnePhaseRoundCount>(0);
  is.Key<&CS_BombFastGameModeConfig::MaxPhasesCount>(1);
  is.Key<&CS_BombFastGameModeConfig::InGameShopSwat>(2);
  is.Key<&CS_BombFastGameModeConfig::InGameShopTerror>(3);
  is.Key<&CS_BombFastGameModeConfig::MinDefusingDistance>(4);
  is.Key<&CS_BombFastGameModeConfig::DefusingDurationMSec>(5);
  is.Key<&CS_BombFastGameModeConfig::ModeStateDurMSec_EquipmentChoosing>(6);
  is.Key<&CS_BombFastGameModeConfig::AdditionalPurchasingTimeMSec>(7);
}

ENGINE_DESCRIBE(GameModeConfigs::MoneyBagConfig) {
  is.Key<&MoneyBagConfig::CoinPickupRadius>(0);
  is.Key<&MoneyBagConfig::CoinDropOnDeathRadius>(1);
  is.Key<&MoneyBagConfig::TargetCoinsCount>(2);
  is.Key<&MoneyBagConfig::CoinSpawnIntervalMSec>(3);
  is.Key<&MoneyBagConfig::CoinSpawnWarningOffsetMsec>(4);
  is.Key<&MoneyBagConfig::MaxCoinsCountToSpawn>(5);
  // A server that doesn't send this key is still accepted: the distance stays 0, and ReadRest logs
  // an error.
  is.OptionalKey<&MoneyBagConfig::BotScanCoinsDist>(6);
}

void GameModeConfigs::MoneyBagConfig::ReadRest(const Dictionary& table) {
  if (table.Has(6)) return;
  Log::Error(
      "[GameModeConfigs.MoneyBagConfig.ctor] Has no key '6' for BotScanCoinsDist. Update battle server and money bag "
      "game mode config!");
}

namespace {

// Wraps the record in the variant, so that the readers of all record types share one signature and
// fit into the table below.
template <class T>
GameModeConfigs::Config ReadModeConfig(const Dictionary& data) {
  return ReadRecord<T>(data);
}

// Initialize ignores a mode that is missing here, even if its record class is part of Config.
constexpr std::pair<GameModeType, GameModeConfigs::Config (*)(const Dictionary&)> kModeConfigReaders[] = {
    {GameModeType::DEATHMATCH_KNIVES, &ReadModeConfig<GameModeConfigs::KnivesDMModeConfig>},
    {GameModeType::GUN_GAME, &ReadModeConfig<GameModeConfigs::GunGameModeConfig>},
    {GameModeType::PICK_WEAPON, &ReadModeConfig<GameModeConfigs::PickWeaponModeConfig>},
    {GameModeType::BOMB, &ReadModeConfig<GameModeConfigs::BombModeConfig>},
    {GameModeType::CS_TEAM_DEATHMATCH, &ReadModeConfig<GameModeConfigs::CS_TeamDeathmatchGameModeConfig>},
    {GameModeType::CS_BOMB, &ReadModeConfig<GameModeConfigs::CS_BombGameModeConfig>},
    {GameModeType::CS_DEATHMATCH, &ReadModeConfig<GameModeConfigs::CS_DeathmatchGameModeConfig>},
    {GameModeType::CS_BOMB_FAST, &ReadModeConfig<GameModeConfigs::CS_BombFastGameModeConfig>},
    {GameModeType::MONEY_BAG, &ReadModeConfig<GameModeConfigs::MoneyBagConfig>}};

template <class T>
std::optional<std::vector<int>> WeaponsOfMode(const T& config) {
  // The branch is chosen at compile time by the members that a record has, so a new record with
  // WeaponsIDs or InGameShopSwat is covered without a change here. Renaming either member would
  // still compile but turn the result into nullopt.
  if constexpr (requires { config.WeaponsIDs; }) {
    return std::vector<int>(config.WeaponsIDs.begin(), config.WeaponsIDs.end());
  } else if constexpr (requires { config.InGameShopSwat; }) {
    // One shop is enough, because both teams' shops sell the same weapons.
    std::vector<int> ids;
    for (const auto& [category, items] : config.InGameShopSwat.Shop) {
      // Equipment doesn't count as a weapon, so a shop that sells nothing else gives an empty
      // list, not nullopt.
      if (category == CS_ModeShopItemType::EQUIPMENT) continue;
      for (const auto& item : items) ids.push_back(item.ID);
    }
    return ids;
  } else {
    return std::nullopt;
  }
}

}  // namespace

void GameModeConfigs::Initialize(GameModeType gameMode, const Dictionary& data) {
  Log::Info("[GameModeConfigsController.Initialize] Try init game mode config for '{0}'!", gameMode);
  for (const auto& [mode, read] : kModeConfigReaders) {
    // The table is read before Set is called, so if reading throws, the mode keeps its old config.
    if (mode == gameMode) return Set(gameMode, read(data));
  }
  Log::Info("[GameModeConfigsController.ParseGameModeData] Unknown game mode '{0}'!", gameMode);
}

void GameModeConfigs::Set(GameModeType gameMode, Config config) {
  // Replaces the mode's earlier config, so a pointer from GetConfig mustn't be kept across this
  // call. The record's type has to fit the mode, because GetConfig returns null when asked for a
  // type other than the stored one.
  _configs.insert_or_assign(gameMode, std::move(config));
}

Dictionary GameModeConfigs::Serialize() const {
  Dictionary table(ValueType::Int32, ValueType::Dictionary);
  for (const auto& [mode, config] : _configs) {
    table.Set(mode, std::visit([](const auto& record) { return WriteRecord(record); }, config));
  }
  return table;
}

std::optional<std::vector<int>> GameModeConfigs::WeaponsIDs(GameModeType gameMode) const {
  const auto found = _configs.find(gameMode);
  // A mode without a config gives the same answer as one whose record names no weapons.
  if (found == _configs.end()) return std::nullopt;
  return std::visit([](const auto& config) { return WeaponsOfMode(config); }, found->second);
}
