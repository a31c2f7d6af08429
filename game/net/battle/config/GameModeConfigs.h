#pragma once

#include <map>
#include <variant>
#include <vector>

#include "engine/wire/Record.h"
#include "game/core/types/GameModeType.h"
#include "game/net/battle/modes/ModeProtocol.h"

// The rules that the battle server sets for some of the modes. Each of these modes has a record class of its own.
class GameModeConfigs {
 public:
  // The items that a team may buy in a battle.
  struct InGameShopConfig {
    ENGINE_NESTED_ENUM(EquipmentType, uint8_t, None, Grenade, Armor, DefuseKit);
    struct ShopItemData {
      uint8_t Index = 0;  // position within the shop's category
      int ID = 0;
      int16_t Cost = 0;
      EquipmentType Type = EquipmentType::None;  // only for the category EQUIPMENT
      static void Describe(engine::ClassBuilder<ShopItemData>& is);
    };
    std::vector<std::pair<battle::CS_ModeShopItemType, std::vector<ShopItemData>>> Shop;
    void ReadRest(const engine::Dictionary& table);
    void WriteRest(engine::Dictionary& table) const;
    static void Describe(engine::ClassBuilder<InGameShopConfig>& is);
  };

  struct KnivesDMModeConfig {
    bool AllowedToUseFirstSlotGrenades = true, AllowedToUseSecondSlotGrenades = true;
    void ReadRest(const engine::Dictionary& table);
    void WriteRest(engine::Dictionary& table) const;
    static void Describe(engine::ClassBuilder<KnivesDMModeConfig>& is);
  };
  struct GunGameModeConfig {
    std::vector<int16_t> WeaponsIDs;           // in the order in which a player gets them
    std::vector<uint8_t> KillsToChangeWeapon;  // kills needed with each weapon to get the next one
    void ReadRest(const engine::Dictionary& table);
    static void Describe(engine::ClassBuilder<GunGameModeConfig>& is);
  };
  struct PickWeaponModeConfig {
    std::vector<int> WeaponsIDs;
    int ModeStateDurMSec_EquipmentChoosing = 0;
    void ReadRest(const engine::Dictionary& table);
    void WriteRest(engine::Dictionary& table) const;
    static void Describe(engine::ClassBuilder<PickWeaponModeConfig>& is);
  };
  struct BombModeConfig {
    uint8_t HalfRoundsCount = 0;
    float DistToPickDroppedBomb = 0;
    int DelayBeforePickBombAfterDropMSec = 0;
    float MinDefusingDistance = 0;
    int PlantingDurationMSec = 0;
    int DefusingDurationMSec = 0;
    static void Describe(engine::ClassBuilder<BombModeConfig>& is);
  };
  struct CS_TeamDeathmatchGameModeConfig {
    InGameShopConfig InGameShopSwat;
    InGameShopConfig InGameShopTerror;
    int ModeStateDurMSec_EquipmentChoosing = 0;
    static void Describe(engine::ClassBuilder<CS_TeamDeathmatchGameModeConfig>& is);
  };
  struct CS_BombGameModeConfig {
    uint8_t HalfRoundsCount = 0;
    InGameShopConfig InGameShopSwat;
    InGameShopConfig InGameShopTerror;
    int FirstRoundMoneyAmount = 0;
    float DistToPickDroppedBomb = 0;
    int DelayBeforePickBombAfterDropMSec = 0;
    float MinDefusingDistance = 0;
    int PlantingDurationMSec = 0;
    int DefusingDurationMSec = 0;
    int ModeStateDurMSec_EquipmentChoosing = 0;
    int AdditionalPurchasingTimeMSec = 0;
    float MinDistToPickDroppedDefuseKit = 0;
    static void Describe(engine::ClassBuilder<CS_BombGameModeConfig>& is);
  };
  struct CS_BombFastGameModeConfig {
    uint8_t OnePhaseRoundCount = 0;
    uint8_t MaxPhasesCount = 0;
    InGameShopConfig InGameShopSwat;
    InGameShopConfig InGameShopTerror;
    float MinDefusingDistance = 0;
    int DefusingDurationMSec = 0;
    int ModeStateDurMSec_EquipmentChoosing = 0;
    int AdditionalPurchasingTimeMSec = 0;
    static void Describe(engine::ClassBuilder<CS_BombFastGameModeConfig>& is);
  };
  using CS_DeathmatchGameModeConfig = CS_TeamDeathmatchGameModeConfig;
  struct MoneyBagConfig {
    float CoinPickupRadius = 0, CoinDropOnDeathRadius = 0;
    uint8_t TargetCoinsCount = 0;
    int CoinSpawnIntervalMSec = 0, CoinSpawnWarningOffsetMsec = 0;
    uint8_t MaxCoinsCountToSpawn = 0;
    float BotScanCoinsDist = 0;
    void ReadRest(const engine::Dictionary& table);
    static void Describe(engine::ClassBuilder<MoneyBagConfig>& is);
  };
  using Config =
      std::variant<KnivesDMModeConfig, GunGameModeConfig, PickWeaponModeConfig, BombModeConfig,
                   CS_TeamDeathmatchGameModeConfig, CS_BombGameModeConfig, CS_BombFastGameModeConfig, MoneyBagConfig>;

  // Reads the mode's table. Ignores modes without a record class. Throws WireError if the table is damaged.
  void Initialize(GameModeType gameMode, const engine::Dictionary& data);
  void Set(GameModeType gameMode, Config config);
  engine::Dictionary Serialize() const;

  // Returns null if the server has not configured the mode.
  template <class T>
  const T* GetConfig(GameModeType gameMode) const {
    const auto found = _configs.find(gameMode);
    return found != _configs.end() ? std::get_if<T>(&found->second) : nullptr;
  }
  // The weapons that the mode itself provides or sells. Nullopt if players use the weapons of their kits.
  std::optional<std::vector<int>> WeaponsIDs(GameModeType gameMode) const;

 private:
  std::map<GameModeType, Config> _configs;
};
