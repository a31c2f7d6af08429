#pragma once

#include <memory>
#include <vector>

#include "game/profile/items/ItemFamilies.h"

class UpgradeChain;
struct JSON_BaseUpgrade;

// One level of an upgrade chain. Buying it replaces the source item by the reward item, a stronger one of the same
// type.
class BaseUpgrade : public engine::Object, public IItemWithDuration {
 public:
  ENGINE_NESTED_ENUM(UpgradeCurrency, int32_t, None, OnlyMoney, BlueprintsAndMoney);

  BaseUpgrade(const JSON_BaseUpgrade& json, IUpgradableCCItem* sourceShopItem, IUpgradableCCItem* rewardShopItem);

  int UpgradeID = 0;  // id of the chain
  int Rank = 0;       // position in the chain; rank 0 is the purchase of the basic item, and has no source item
  int SourceShopItemID = 0, RewardShopItemID = 0;
  engine::Ref<IUpgradableCCItem> SourceShopItem, RewardShopItem;

  // --- Requirements
  bool IsLocked() const;  // whether the player's level is too low
  int NeedLvl = 0;
  bool IsEnabled = false;
  bool IsNewlyAvailable = false;
  UpgradeCurrency Currency = UpgradeCurrency::None;
  std::optional<ShopCost> Cost;
  int BlueprintID = 0, BlueprintCountToUpgrade = 0;

  // --- The chain. The player owns the reward of at most one level.
  BaseUpgrade* PrevLevel() const;  // null for the first level
  BaseUpgrade* NextLevel() const;  // null for the last level
  bool IsPrevLevel(const BaseUpgrade* upg) const { return upg && upg->UpgradeID == UpgradeID && upg->Rank < Rank; }
  const BaseUpgrade& GetLastLevel() const;
  BaseUpgrade* GetLastBuyedLevel() const;  // null if the player has bought none
  bool IsAnyLevelAlreadyBought() const { return GetLastBuyedLevel() != nullptr; }
  bool IsAnyUpLevelAlreadyBought() const;  // whether this level or a higher one is bought
  // Returns the highest rank or, with `onlyEnabled`, the number of enabled levels including rank 0.
  int GetLastRankIndex(bool onlyEnabled) const;
  int NeededBlueprintsToNextNotBuyedUpgrade() const;

  // --- The delay of some upgrades between the payment and the new item
  bool IsDelayedUpgrade() const { return DelaySecNeededToUpgrade > 0; }
  float UpgradeDelaySecLeft() const { return _upgDelayDuration ? _upgDelayDuration->TotalSecLeft() : 0; }
  bool IsInProgress() const { return _upgDelayDuration && !_upgDelayDuration->IsFinished(); }
  bool IsDelayPassed() const { return _upgDelayDuration && _upgDelayDuration->IsFinished(); }
  void UpdateUpgradeDelayDuration(std::optional<::Duration> duration) { _upgDelayDuration = duration; }
  // The price for ending the delay immediately. It depends on the remaining time, or on the whole delay if the delay
  // has not started.
  ShopCost ForceFinishUpgradeCost() const;
  int DelaySecNeededToUpgrade = 0;

  std::optional<::Duration>& Duration() override { return _upgDelayDuration; }
  int HashForDurationManager() const override;
  std::string ToString() const override;

 private:
  friend class UpgradeChain;
  engine::Ref<UpgradeChain> _chain;
  std::optional<::Duration> _upgDelayDuration;
};

// Each item type has its own class, because chain ids are only unique within a type, and DurationManager identifies its
// items by class and id.
class WeaponUpgrade : public BaseUpgrade {
  using BaseUpgrade::BaseUpgrade;
};
class WearUpgrade : public BaseUpgrade {
  using BaseUpgrade::BaseUpgrade;
};
class KillStreakUpgrade : public BaseUpgrade {
  using BaseUpgrade::BaseUpgrade;
};

// The upgrade levels of an item, by rank.
class UpgradeChain : public engine::Object {
 public:
  BaseUpgrade& Add(std::unique_ptr<BaseUpgrade> level);
  BaseUpgrade* Find(int rank) const;  // null if there is none
  const std::vector<std::unique_ptr<BaseUpgrade>>& Levels() const { return _levels; }

 private:
  std::vector<std::unique_ptr<BaseUpgrade>> _levels;
};
