#pragma once

#include "backend/battle/modes/ModeFlow.h"
#include "game/net/battle/modes/BuyRoundEvents.h"
#include "game/net/battle/modes/ModeRequests.h"
#include "game/net/battle/modes/ModeResponses.h"

namespace backend {

class RoundsFlow;

struct ShopTuning {
  int FirstRoundMoneyAmount = 0;         // everybody's money at the start of each half
  int AdditionalPurchasingTimeMSec = 0;  // how long players can still buy after the start of the round
  static void Describe(engine::ClassBuilder<ShopTuning>& is);
};

// The shop for weapons and equipment. In modes with respawns, fighters spawn with a weapon and can buy while they are
// invulnerable. In modes with rounds they buy at their base before the fight, and survivors keep what they have.
class Shop : public ModePart {
 public:
  explicit Shop(ModeFlow& flow);

  void OnState(GameModeState state) override;
  void OnReset() override;
  void OnArrival(Fighter& fighter) override;
  void Equip(const Fighter& fighter, Gear& gear) const override;
  void OnSpawn(Fighter& fighter) override;
  void OnDying(Fighter& fighter) override;
  void OnLeaving(Fighter& fighter) override { _customers.erase(fighter.actor); }
  void OnRoundWon(BattleTeam winner) override;
  bool Serve(uint8_t client, const engine::OperationRequest& operation) override;

 private:
  using Result = battle::CS_ModeActionResult;
  using Item = GameModeConfigs::InGameShopConfig::ShopItemData;
  struct Customer {
    bool hasBegun = false;
    // Weapons of a fighter who has survived the last round. He has them again in the next one.
    std::vector<WeaponStats> kept;
    std::vector<int> keptGrenades;       // ids of his grenades; an id is repeated for each one
    int pistol = 0, weapon = 0;          // ids of the last ones that he bought; 0: none
    bool spawnsWithRandomWeapon = true;  // whether he spawns with a random weapon instead of `weapon`
    battle::CS_ArmorType armour{};
    int armourPoints = 0;
  };

  Result ServeBuy(Fighter&, const battle::CS_BuyGameModeShopItemRequest&, battle::CS_BuyGameModeShopItemResponse&,
                  battle::CS_BuyGameModeShopItemEvent&);
  Result MayBuy(const Fighter& fighter) const;
  Result Deliver(Fighter& fighter, battle::CS_ModeShopItemType group, const Item& item);
  Result DeliverGrenade(Fighter& fighter, const Item& item);
  Result DeliverArmour(Fighter& fighter, const Item& item);

  ModeFlow& _flow;
  RoundsFlow* const _rounds;  // null in modes with respawns
  const ShopTuning _tuning;
  const GameModeConfigs::InGameShopConfig _goods;
  std::map<uint8_t, Customer> _customers;  // by actor number
  std::map<BattleTeam, int> _lostInARow;
  int _sellsUntil = 0;
};

}  // namespace backend
