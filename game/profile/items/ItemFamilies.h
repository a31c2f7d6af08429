#pragma once

#include "game/profile/items/CCItem.h"
#include "game/profile/items/Duration.h"

// Common base classes for several types of items, for code that handles them in the same way.

class BaseUpgrade;

// A consumable item. The player can own several of it.
class IConsumableCCItem : public CCItem {
 public:
  using CCItem::CCItem;
  std::string ResourceMenuModelPath() const override { return "menu/" + SystemName; }

  void ChangeCount(int newCount, bool isAdd) {
    Count = isAdd ? Count + newCount : newCount;
    IsBuyed = Count > 0;
  }
  int Count = 0;
  // The pack size that the shop offers first. BoostersHelper::GetBoosterOfferCount converts it to a number of items.
  static constexpr DurationType DefaultCountToBuy = DurationType::DAY;
};

// An item that can be upgraded to a stronger one of the catalogue.
class IUpgradableCCItem : public CCItem {
 public:
  using CCItem::CCItem;

  bool CanBeUpgradedToNextLevel() const;
  int UpgradeID = 0;                 // id of the item's upgrade chain; 0: none
  engine::Ref<BaseUpgrade> Upgrade;  // the level that upgrades this item; null at the end of a chain
  int ArmoryExp = 0;                 // armory experience for owning the item
};

// An item that can be rented.
class CCRentableItem : public IUpgradableCCItem, public IItemWithDuration {
 public:
  using IUpgradableCCItem::IUpgradableCCItem;

  bool IsRentActive() const { return RentDurationLeft && !RentDurationLeft->IsFinished(); }
  void UpdateRentDuration(std::optional<::Duration> durLeft) { RentDurationLeft = durLeft; }
  void ExtendRentDuration(int sec);
  void RentIsOver();
  std::optional<::Duration> RentDurationLeft;  // empty if the item is owned permanently, or not at all

  std::optional<::Duration>& Duration() override { return RentDurationLeft; }
  int HashForDurationManager() const override { return ItemID; }
  std::string ToString() const override { return CCItem::ToString(); }
};

// An item that can belong to an equipment set.
struct IPartOfAssemblage {
  engine::Ref<CCItem> AssemblageRel;
};
