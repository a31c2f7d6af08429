#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "game/battle/contracts/Ids.h"
#include "game/net/battle/config/GameModeConfigs.h"
#include "game/net/battle/modes/ModeProtocol.h"

// This folder has the modes in which weapons are bought, and their shop.

class IBattle;
class IBattlePlayer;
class IFirstLookBattlePlayer;
class IGameMode;
enum class BattleTeam : uint8_t;
namespace battle {
struct BaseGameModeUniqueEvent;
struct GameModeUniqueOperationResponse;
struct SpawnDC;
enum class KillerType : int32_t;
}  // namespace battle

// What a mode that owns one adds to itself. Its operations take the fighter: the local player, or a bot of this client.
// The server decides each purchase and hands the goods over; the money, which counts in this battle alone, is kept
// here.
class InGameShop : public engine::Object {
 public:
  using Config = GameModeConfigs::InGameShopConfig;
  using ItemType = battle::CS_ModeShopItemType;
  struct InGameShopItemData {
    ItemType Group{};
    uint8_t Index = 0;  // by which it is bought, within the group
    int ID = 0;         // in the catalogue
    int Cost = 0;
    Config::EquipmentType Type = Config::EquipmentType::None;
    std::string SystemName, NameTerm;
    std::string ModelName;  // a weapon's
    float Armor = 0;        // that it has when it is whole
  };
  using Group = std::pair<ItemType, std::vector<InGameShopItemData>>;
  enum class Sells { WhileShielded, InBuyArea };

  InGameShop(IBattle& battle, const Config& swat, const Config& terror, Sells sells);

  // --- What there is. Whoever has no team buys where Swat does.
  const std::vector<Group>& GetInGameShopByTeam(BattleTeam team) const;
  const InGameShopItemData* FindItem(BattleTeam team, ItemType group, uint8_t index) const;  // or null

  // --- Buying
  int TimeWhenPurchasingWillFinish = 0;  // of the local player's time for it, or everybody's; the last moment counts
  bool IsOpenFor(const IBattlePlayer& fighter) const;
  // OK: he may ask for it. The server may still refuse.
  battle::CS_ModeActionResult MayBuy(const IBattlePlayer& fighter, const InGameShopItemData& item) const;
  bool SendBuyGameModeShopItemRequest(IBattlePlayer& fighter, ItemType group, uint8_t index);
  // Where each life begins with a weapon: any of the shop's, or the one that he has bought last.
  bool OffersAnyWeapon() const { return _sells == Sells::WhileShielded; }
  bool RandomWeaponState() const { return _randomWeaponState; }
  const InGameShopItemData* WeaponOfNextLife() const;  // null: any
  bool SendToggleRandomWeaponStateRequest(IBattlePlayer& fighter);

  void ResetGameModeMoneyForAllPlayers(std::optional<int> firstRoundMoneyAmount);
  battle::CS_ArmorType ArmorTypeOf(ActorId actorID) const;

  // --- From the mode. These answer whether it was the shop's.
  bool ProcessResponse(const battle::GameModeUniqueOperationResponse& r);
  bool ProcessUniqueEvent(const battle::BaseGameModeUniqueEvent& ev);
  void ProcessPlayerSpawn(IBattlePlayer& player, const battle::SpawnDC& spawnData);
  void ProcessPlayerDeath(IBattlePlayer& victim, battle::KillerType killerType);

  engine::Event<IBattlePlayer&> OnGameModeMoneyAmountHasBeenChangedEvent;
  engine::Event<IBattlePlayer&, const InGameShopItemData&> OnPlayerBoughtGameModeShopItemEvent;
  engine::Event<battle::CS_ModeActionResult> OnRefusedEvent;  // what the local player asked for
  engine::Event<IBattlePlayer&, battle::CS_ArmorType> OnPlayerArmorTypeChangedEvent;

 private:
  static std::vector<Group> PrepareInGameShopItemsData(const Config& config);
  battle::CS_ModeActionResult MayBuyArmor(const IBattlePlayer& fighter, const InGameShopItemData& item) const;
  static battle::CS_ModeActionResult MayBuyGrenade(const IFirstLookBattlePlayer& fighter,
                                                   const InGameShopItemData& item);
  void Pay(IBattlePlayer& buyer, ItemType group, uint8_t index, bool isConfirmed);
  void ChangePlayerArmorType(IBattlePlayer& player, battle::CS_ArmorType type);

  const engine::Ref<IBattle> _battle;
  const std::vector<Group> _swat, _terror;
  const Sells _sells;
  bool _randomWeaponState = true;
  const InGameShopItemData* _boughtWeapon = nullptr;  // no pistol: that he has beside any other
  std::map<ActorId, battle::CS_ArmorType> _armor;
};

// A mode that has one.
class IInGameShopOwner {
 public:
  virtual ~IInGameShopOwner() = default;
  virtual InGameShop& Shop() = 0;
};
