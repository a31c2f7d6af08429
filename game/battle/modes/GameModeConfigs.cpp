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
  is.Key<&CS_BombGameModeConfig::InGameShopSwat>(1);
}
ENGINE_DESCRIBE(GameModeConfigs::CS_DeathmatchGameModeConfig) {
  is.Key<&CS_DeathmatchGameModeConfig::InGameShopSwat>(0);
}
ENGINE_DESCRIBE(GameModeConfigs::CS_BombFastGameModeConfig) {
  is.Key<&CS_BombFastGameModeConfig::InGameShopSwat>(2);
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
