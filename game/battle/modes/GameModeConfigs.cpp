/*
 * Turns a mode's dictionary into a typed record and a flat list of weapon IDs, and keeps both
 * under the mode. Initialize finds the reader in kReaders; the list is derived at that time, so
 * WeaponsIDs is a mere lookup. The record sits in a std::any, so GetConfig has to name the class
 * that kReaders pairs with the mode, and gets null for another one.
 */
#include "game/battle/modes/GameModeConfigs.h"

#include "engine/base/Log.h"

using namespace engine;

ENGINE_DESCRIBE(GameModeConfigs::GunGameModeConfig) {
  is.OptionalKey<&GunGameModeConfig::WeaponsIDs>(2);
}
ENGINE_DESCRIBE(GameModeConfigs::PickWeaponModeConfig) {
  is.OptionalKey<&PickWeaponModeConfig::WeaponsIDs>(0);
}
ENGINE_DESCRIBE(GameModeConfigs::ShopItemData) {
  is.Key<&ShopItemData::Index>(0);
  is.Key<&ShopItemData::ID>(1);
  is.Key<&ShopItemData::Cost>(2);
}
ENGINE_DESCRIBE(GameModeConfigs::CS_TeamDeathmatchGameModeConfig) {
  is.Key<&CS_TeamDeathmatchGameModeConfig::InGameShopSwat>(0);
}
ENGINE_DESCRIBE(GameModeConfigs::CS_BombGameModeConfig) {
  // The shop's key depends on the mode: 1 here, 2 in the fast variant, 0 in both deathmatch modes.
  is.Key<&CS_BombGameModeConfig::InGameShopSwat>(1);
}
ENGINE_DESCRIBE(GameModeConfigs::CS_DeathmatchGameModeConfig) {
  is.Key<&CS_DeathmatchGameModeConfig::InGameShopSwat>(0);
}
ENGINE_DESCRIBE(GameModeConfigs::CS_BombFastGameModeConfig) {
  is.Key<&CS_BombFastGameModeConfig::InGameShopSwat>(2);
}

namespace {

using Configs = GameModeConfigs;

// A config with a WeaponsIDs field has it copied in order; another one has to have InGameShopSwat,
// or this does not compile.
template <class Config>
std::vector<int> WeaponsOf(const Config& config) {
  if constexpr (requires { config.WeaponsIDs; }) {
    return {config.WeaponsIDs.begin(), config.WeaponsIDs.end()};
  } else {
    // Both teams' shops sell the same weapons.
    std::vector<int> ids;
    for (const auto& [category, items] : config.InGameShopSwat) {
      // PISTOLS with IDs 5 and 7 and EQUIPMENT with 9 give the list 5, 7.
      if (category == CS_ModeShopItemType::EQUIPMENT) continue;
      for (const auto& item : items) ids.push_back(item.ID);
    }
    return ids;
  }
}

template <class Config>
Configs::Entry Read(const Dictionary& data) {
  const Config config = ReadRecord<Config>(data);
  return {config, WeaponsOf(config)};
}

// The class of each mode that has one.
constexpr std::pair<GameModeType, Configs::Entry (*)(const Dictionary&)> kReaders[] = {
    {GameModeType::GUN_GAME, &Read<Configs::GunGameModeConfig>},
    {GameModeType::PICK_WEAPON, &Read<Configs::PickWeaponModeConfig>},
    {GameModeType::CS_TEAM_DEATHMATCH, &Read<Configs::CS_TeamDeathmatchGameModeConfig>},
    {GameModeType::CS_BOMB, &Read<Configs::CS_BombGameModeConfig>},
    {GameModeType::CS_DEATHMATCH, &Read<Configs::CS_DeathmatchGameModeConfig>},
    {GameModeType::CS_BOMB_FAST, &Read<Configs::CS_BombFastGameModeConfig>}};

}  // namespace

void GameModeConfigs::Initialize(GameModeType gameMode, const Dictionary& data) {
  Log::Info("[GameModeConfigsController.Initialize] Try init game mode config for '{0}'!", gameMode);
  for (const auto& [mode, read] : kReaders) {
    if (mode != gameMode) continue;
    // The right side is evaluated first, so if the reader throws, the map keeps its old entry or
    // gets none.
    _configs[gameMode] = read(data);
    return;
  }
  Log::Info("[GameModeConfigsController.ParseGameModeData] Unknown game mode '{0}'!", gameMode);
}

const std::vector<int>* GameModeConfigs::WeaponsIDs(GameModeType gameMode) const {
  const auto found = _configs.find(gameMode);
  // Points into the map: adding other modes leaves it valid, replacing the whole table does not.
  return found != _configs.end() ? &found->second.weaponsIDs : nullptr;
}
