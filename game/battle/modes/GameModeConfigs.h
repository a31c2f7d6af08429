#pragma once

#include <any>
#include <cstdint>
#include <map>
#include <utility>
#include <vector>

#include "engine/wire/Record.h"
#include "game/core/types/GameModeType.h"

ENGINE_ENUM(CS_ModeShopItemType, uint8_t, None, PISTOLS, HEAVY, SUBMACHINE_GUN, RIFLES, EQUIPMENT);

// The rules of the modes that take theirs from the battle server: an object of the mode's own class for each.
class GameModeConfigs {
 public:
  struct GunGameModeConfig {
    std::vector<int16_t> WeaponsIDs;  // the first weapon first
    static void Describe(engine::ClassBuilder<GunGameModeConfig>& is);
  };
  struct PickWeaponModeConfig {
    std::vector<int> WeaponsIDs;
    static void Describe(engine::ClassBuilder<PickWeaponModeConfig>& is);
  };

  // What a team may buy in a battle.
  struct ShopItemData {
    uint8_t Index = 0;  // its place in the category
    int ID = 0;
    int16_t Cost = 0;
    static void Describe(engine::ClassBuilder<ShopItemData>& is);
  };
  using InGameShopConfig = std::vector<std::pair<CS_ModeShopItemType, std::vector<ShopItemData>>>;
  struct CS_TeamDeathmatchGameModeConfig {
    InGameShopConfig InGameShopSwat;
    static void Describe(engine::ClassBuilder<CS_TeamDeathmatchGameModeConfig>& is);
  };
  struct CS_BombGameModeConfig {
    InGameShopConfig InGameShopSwat;
    static void Describe(engine::ClassBuilder<CS_BombGameModeConfig>& is);
  };
  struct CS_DeathmatchGameModeConfig {
    InGameShopConfig InGameShopSwat;
    static void Describe(engine::ClassBuilder<CS_DeathmatchGameModeConfig>& is);
  };
  struct CS_BombFastGameModeConfig {
    InGameShopConfig InGameShopSwat;
    static void Describe(engine::ClassBuilder<CS_BombFastGameModeConfig>& is);
  };

  void Initialize(GameModeType gameMode, const engine::Dictionary& data);
  // Null when the server has said nothing about the mode.
  template <class Config>
  const Config* GetConfig(GameModeType gameMode) const {
    const auto found = _configs.find(gameMode);
    return found != _configs.end() ? std::any_cast<Config>(&found->second.config) : nullptr;
  }
  // The weapons that the mode itself hands out or sells; null likewise.
  const std::vector<int>* WeaponsIDs(GameModeType gameMode) const;

  struct Entry {
    std::any config;
    std::vector<int> weaponsIDs;
  };

 private:
  std::map<GameModeType, Entry> _configs;
};
