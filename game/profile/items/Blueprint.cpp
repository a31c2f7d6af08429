#include "game/profile/items/Blueprint.h"

#include "engine/base/Format.h"
#include "game/profile/items/BaseUpgrade.h"
#include "game/records/CatalogueRecords.h"

Blueprint::Blueprint(const JSON_Blueprint& json)
    : ID(json.i),
      Order(json.ord),
      NeededToCraftCount(json.cnt),
      BuyCost(json.sc.ToShopCost()),
      SellCost(json.ssc.ToShopCost()),
      CraftCost(json.csc.ToShopCost()),
      ContainedItemType(static_cast<CCItemType>(json.it)),
      ContainedItemID(json.iid) {}

void Blueprint::SetContainedItem(IUpgradableCCItem& item) {
  ContainedItem = &item;
  item.BlueprintRel = this;
}

void Blueprint::SetCurrentCount(int count) {
  _currentCount = count;
  OnCurrentCountUpdatedEvent();
}

bool Blueprint::IsCrafted() const {
  if (!ContainedItem) return false;
  return ContainedItem->IsBuyed || (ContainedItem->Upgrade && ContainedItem->Upgrade->IsAnyUpLevelAlreadyBought());
}

int Blueprint::BlueprintsNeededCountToNextNotBuyedUpgrade() const {
  if (!ContainedItem) return 0;
  const BaseUpgrade* upgrade = ContainedItem->Upgrade.Get();
  if (upgrade && upgrade->IsAnyLevelAlreadyBought()) return upgrade->NeededBlueprintsToNextNotBuyedUpgrade();
  return ContainedItem->IsBuyed ? 0 : NeededToCraftCount;
}

void Blueprint::Craft() {
  if (CanBeCrafted()) SetCurrentCount(_currentCount - NeededToCraftCount);
}

bool Blueprint::CraftUpgrade(const BaseUpgrade& upgrade) {
  if (upgrade.BlueprintID != ID || _currentCount < upgrade.BlueprintCountToUpgrade) return false;
  SetCurrentCount(_currentCount - upgrade.BlueprintCountToUpgrade);
  return true;
}

std::string Blueprint::ToString() const {
  return engine::Format(
      "ID={0}, NeededCount={1}, CurrentCount={2}, ContainedItemID={3}, ContainedItemType={4}, Order={5}", ID,
      NeededToCraftCount, _currentCount, ContainedItemID, ContainedItemType, Order);
}
