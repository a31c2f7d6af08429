#pragma once

#include "game/profile/items/CCItem.h"
#include "game/profile/items/Duration.h"

// What several kinds of items have in common, for those who treat them alike.

class BaseUpgrade;

// An item that is used up, and that the player owns several of.
class IConsumableCCItem : public CCItem {
 public:
  using CCItem::CCItem;
  std::string ResourceMenuModelPath() const override { return "menu/" + SystemName; }

  void ChangeCount(int newCount, bool isAdd) {
    Count = isAdd ? Count + newCount : newCount;
    IsBuyed = Count > 0;
  }
  int Count = 0;
  // Which offer the shop shows first; BoostersHelper knows its size.
  static constexpr DurationType DefaultCountToBuy = DurationType::DAY;
};

// An item that an upgrade turns into a stronger one of the catalogue.
class IUpgradableCCItem : public CCItem {
 public:
  using CCItem::CCItem;

  bool CanBeUpgradedToNextLevel() const;
  int UpgradeID = 0;                 // of its chain; 0: it has none
  engine::Ref<BaseUpgrade> Upgrade;  // the level that starts from it; null at the top of a chain
  int ArmoryExp = 0;                 // what owning it counts for in the armory
};

// An item that may be owned for a time only.
class CCRentableItem : public IUpgradableCCItem, public IItemWithDuration {
 public:
  using IUpgradableCCItem::IUpgradableCCItem;

  bool IsRentActive() const { return RentDurationLeft && !RentDurationLeft->IsFinished(); }
  void UpdateRentDuration(std::optional<::Duration> durLeft) { RentDurationLeft = durLeft; }
  void ExtendRentDuration(int sec);
  void RentIsOver();
  std::optional<::Duration> RentDurationLeft;  // nothing when it is owned for good, or not at all

  std::optional<::Duration>& Duration() override { return RentDurationLeft; }
  int HashForDurationManager() const override { return ItemID; }
  std::string ToString() const override { return CCItem::ToString(); }
};

// An item that may belong to an equipment set.
struct IPartOfAssemblage {
  engine::Ref<CCItem> AssemblageRel;
};
