#include "game/battle/modes/GameModeConfigs.h"

#include "engine/base/Log.h"

using namespace engine;

ENGINE_DESCRIBE(GameModeConfigs::GunGameModeConfig) {
  is.OptionalKey(2, "WeaponsIDs", &GunGameModeConfig::WeaponsIDs);
}
ENGINE_DESCRIBE(GameModeConfigs::PickWeaponModeConfig) {
  is.OptionalKey(0, "WeaponsIDs", &PickWeaponModeConfig::WeaponsIDs);
}
ENGINE_DESCRIBE(GameModeConfigs::ShopItemData) {
  is.Key(0, "Index", &ShopItemData::Index);
  is.Key(1, "ID", &ShopItemData::ID);
  is.Key(2, "Cost", &ShopItemData::Cost);
}
ENGINE_DESCRIBE(GameModeConfigs::CS_TeamDeathmatchGameModeConfig) {
  is.Key(0, "InGameShopSwat", &CS_TeamDeathmatchGameModeConfig::InGameShopSwat);
}
ENGINE_DESCRIBE(GameModeConfigs::CS_BombGameModeConfig) {
  is.Key(1, "InGameShopSwat", &CS_BombGameModeConfig::InGameShopSwat);
}
ENGINE_DESCRIBE(GameModeConfigs::CS_DeathmatchGameModeConfig) {
  is.Key(0, "InGameShopSwat", &CS_DeathmatchGameModeConfig::InGameShopSwat);
}
ENGINE_DESCRIBE(GameModeConfigs::CS_BombFastGameModeConfig) {
  is.Key(2, "InGameShopSwat", &CS_BombFastGameModeConfig::InGameShopSwat);
}

void GameModeConfigs::Initialize(GameModeType gameMode, const Dictionary& data) {
  Log::Info("[GameModeConfigsController.Initialize] Try init game mode config for '{0}'!", gameMode);
  std::any& config = _configs[gameMode];
  switch (gameMode) {
    case GameModeType::GUN_GAME:
      config = ReadRecord<GunGameModeConfig>(data);
      break;
    case GameModeType::PICK_WEAPON:
      config = ReadRecord<PickWeaponModeConfig>(data);
      break;
    case GameModeType::CS_TEAM_DEATHMATCH:
      config = ReadRecord<CS_TeamDeathmatchGameModeConfig>(data);
      break;
    case GameModeType::CS_BOMB:
      config = ReadRecord<CS_BombGameModeConfig>(data);
      break;
    case GameModeType::CS_DEATHMATCH:
      config = ReadRecord<CS_DeathmatchGameModeConfig>(data);
      break;
    case GameModeType::CS_BOMB_FAST:
      config = ReadRecord<CS_BombFastGameModeConfig>(data);
      break;
    default:
      Log::Info("[GameModeConfigsController.ParseGameModeData] Unknown game mode '{0}'!", gameMode);
  }
}
