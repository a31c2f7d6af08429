#pragma once

#include <string>

#include "engine/base/Event.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/ShopCost.h"

class BaseUpgrade;
class IUpgradableCCItem;
struct JSON_Blueprint;

// The plan of a weapon, a wear, a killstreak or an ability. Enough copies of it make the thing, and more upgrade it.
class Blueprint : public engine::Object {
 public:
  Blueprint() = default;
  explicit Blueprint(const JSON_Blueprint& json);
  // Ties the two to each other.
  void SetContainedItem(IUpgradableCCItem& item);

  int ID = 0;
  int Order = 0;
  int NeededToCraftCount = 0;
  ShopCost BuyCost, SellCost;  // of one copy
  ShopCost CraftCost;
  CCItemType ContainedItemType = CCItemType::NONE;
  int ContainedItemID = 0;
  engine::Ref<IUpgradableCCItem> ContainedItem;  // null for an ability

  // --- The copies that the player holds
  int CurrentCount() const { return _currentCount; }
  void SetCurrentCount(int count);
  engine::Event<> OnCurrentCountUpdatedEvent;  // also when it is set to what it was

  bool CanBeCrafted() const { return _currentCount >= NeededToCraftCount; }
  bool IsCrafted() const;  // the player owns the item, or an upgrade of it
  int BlueprintsNeededCountToNextNotBuyedUpgrade() const;
  // These take the copies away, if there are enough.
  void Craft();
  bool CraftUpgrade(const BaseUpgrade& upgrade);

  std::string ToString() const;

 private:
  int _currentCount = 0;
};
