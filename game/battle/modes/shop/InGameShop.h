#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "game/battle/contracts/Ids.h"
#include "game/net/battle/config/GameModeConfigs.h"
#include "game/net/battle/modes/ModeProtocol.h"

// This folder has the shop that is open during a battle, and the deathmatch modes that use it.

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

// The shop of a battle. `fighter` is the local player or a bot of this client. The server decides each purchase and
// delivers the goods. The client only takes the price from the player's money, which exists only in this battle.
class InGameShop : public engine::Object {
 public:
  using Config = GameModeConfigs::InGameShopConfig;
  using ItemType = battle::CS_ModeShopItemType;
  struct InGameShopItemData {
    ItemType Group{};
    uint8_t Index = 0;  // identifies the item within its group
    int ID = 0;         // the catalogue id
    int Cost = 0;
    Config::EquipmentType Type = Config::EquipmentType::None;
    std::string SystemName, NameTerm;
    std::string ModelName;  // only for weapons
    float Armor = 0;        // points of undamaged armour
  };
  using Group = std::pair<ItemType, std::vector<InGameShopItemData>>;
  enum class BuyingCondition { WhileShielded, InBuyArea };

  InGameShop(IBattle& battle, const Config& swat, const Config& terror, BuyingCondition buyingCondition);

  // --- Goods. Players without a team use the shop of Swat.
  const std::vector<Group>& GetInGameShopByTeam(BattleTeam team) const;
  // Null if the shop does not sell this item.
  const InGameShopItemData* FindItem(BattleTeam team, ItemType group, uint8_t index) const;

  // --- Buying
  int TimeWhenPurchasingWillFinish = 0;  // the last moment at which players can buy, in battle time
  bool IsOpenFor(const IBattlePlayer& fighter) const;
  // Returns the first reason against the purchase, or OK. The server may still refuse it.
  battle::CS_ModeActionResult MayBuy(const IBattlePlayer& fighter, const InGameShopItemData& item) const;
  bool SendBuyGameModeShopItemRequest(IBattlePlayer& fighter, ItemType group, uint8_t index);
  // Whether players always spawn with a weapon of the shop: a random one, or the last one that they bought.
  bool OffersAnyWeapon() const { return _buyingCondition == BuyingCondition::WhileShielded; }
  bool RandomWeaponState() const { return _randomWeaponState; }
  const InGameShopItemData* WeaponOfNextLife() const;  // null: the player gets a random weapon
  bool SendToggleRandomWeaponStateRequest(IBattlePlayer& fighter);

  void ResetGameModeMoneyForAllPlayers(std::optional<int> firstRoundMoneyAmount);
  battle::CS_ArmorType ArmorTypeOf(ActorId actorID) const;

  // --- For the game mode. The first two return false if the message does not concern the shop.
  bool ProcessResponse(const battle::GameModeUniqueOperationResponse& r);
  bool ProcessUniqueEvent(const battle::BaseGameModeUniqueEvent& ev);
  void ProcessPlayerSpawn(IBattlePlayer& player, const battle::SpawnDC& spawnData);
  void ProcessPlayerDeath(IBattlePlayer& victim, battle::KillerType killerType);

  engine::Event<IBattlePlayer&> OnGameModeMoneyAmountHasBeenChangedEvent;
  engine::Event<IBattlePlayer&, const InGameShopItemData&> OnPlayerBoughtGameModeShopItemEvent;
  engine::Event<battle::CS_ModeActionResult> OnRefusedEvent;  // the server has refused a purchase of the local player
  engine::Event<IBattlePlayer&, battle::CS_ArmorType> OnPlayerArmorTypeChangedEvent;

 private:
  static std::vector<Group> PrepareInGameShopItemsData(const Config& config);
  bool HasWeapon(const IBattlePlayer& fighter, const InGameShopItemData& item) const;
  battle::CS_ModeActionResult MayBuyArmor(const IBattlePlayer& fighter, const InGameShopItemData& item) const;
  static battle::CS_ModeActionResult MayBuyGrenade(const IFirstLookBattlePlayer& fighter,
                                                   const InGameShopItemData& item);
  void Pay(IBattlePlayer& buyer, ItemType group, uint8_t index, bool isConfirmed);
  void ChangePlayerArmorType(IBattlePlayer& player, battle::CS_ArmorType type);

  const engine::Ref<IBattle> _battle;
  const std::vector<Group> _swat, _terror;
  const BuyingCondition _buyingCondition;
  bool _randomWeaponState = true;
  // The last weapons that the local player has bought. _boughtWeapon is no pistol.
  const InGameShopItemData *_boughtWeapon = nullptr, *_boughtPistol = nullptr;
  std::map<ActorId, battle::CS_ArmorType> _armor;
};

// A game mode with a shop.
class IInGameShopOwner {
 public:
  virtual ~IInGameShopOwner() = default;
  virtual InGameShop& Shop() = 0;
};
