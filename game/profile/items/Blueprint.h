#pragma once

#include <string>

#include "engine/base/Event.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/ShopCost.h"

class BaseUpgrade;
class IUpgradableCCItem;
struct JSON_Blueprint;

// The blueprint of a weapon, a piece of clothing, a killstreak or an ability. A player needs several copies of it to
// craft the item, and more to upgrade it.
class Blueprint : public engine::Object {
 public:
  Blueprint() = default;
  explicit Blueprint(const JSON_Blueprint& json);
  // Links the item and the blueprint to each other.
  void SetContainedItem(IUpgradableCCItem& item);

  int ID = 0;
  int Order = 0;
  int NeededToCraftCount = 0;
  ShopCost BuyCost, SellCost;  // for one copy
  ShopCost CraftCost;
  CCItemType ContainedItemType = CCItemType::NONE;
  int ContainedItemID = 0;
  engine::Ref<IUpgradableCCItem> ContainedItem;  // null for an ability

  // --- The player's copies
  int CurrentCount() const { return _currentCount; }
  void SetCurrentCount(int count);
  engine::Event<> OnCurrentCountUpdatedEvent;  // also raised if the count has not changed

  bool CanBeCrafted() const { return _currentCount >= NeededToCraftCount; }
  bool IsCrafted() const;  // whether the player owns the item, or an upgrade of it
  int BlueprintsNeededCountToNextNotBuyedUpgrade() const;
  // Subtract the copies that crafting or the upgrade costs. No effect if the player has too few.
  void Craft();
  bool CraftUpgrade(const BaseUpgrade& upgrade);

  std::string ToString() const;

 private:
  int _currentCount = 0;
};
