#pragma once

#include <memory>
#include <vector>

#include "game/profile/items/ItemFamilies.h"

class UpgradeChain;
struct JSON_BaseUpgrade;

// One level of an upgrade chain: it turns one item of the catalogue into a stronger one of the same kind.
class BaseUpgrade : public engine::Object, public IItemWithDuration {
 public:
  ENGINE_NESTED_ENUM(UpgradeCurrency, int32_t, None, OnlyMoney, BlueprintsAndMoney);

  BaseUpgrade(const JSON_BaseUpgrade& json, IUpgradableCCItem* sourceShopItem, IUpgradableCCItem* rewardShopItem);

  int UpgradeID = 0;  // of the chain
  int Rank = 0;       // 0 is the item as it is bought, and has no source
  int SourceShopItemID = 0, RewardShopItemID = 0;
  engine::Ref<IUpgradableCCItem> SourceShopItem, RewardShopItem;

  // --- What it takes
  bool IsLocked() const;  // by the player's level
  int NeedLvl = 0;
  bool IsEnabled = false;
  bool IsNewlyAvailable = false;
  UpgradeCurrency Currency = UpgradeCurrency::None;
  std::optional<ShopCost> Cost;
  int BlueprintID = 0, BlueprintCountToUpgrade = 0;

  // --- Its chain. The player owns the reward of one level at most.
  BaseUpgrade* PrevLevel() const;  // null at the ends
  BaseUpgrade* NextLevel() const;
  bool IsPrevLevel(const BaseUpgrade* upg) const { return upg && upg->UpgradeID == UpgradeID && upg->Rank < Rank; }
  const BaseUpgrade& GetLastLevel() const;
  BaseUpgrade* GetLastBuyedLevel() const;  // or null
  bool IsAnyLevelAlreadyBought() const { return GetLastBuyedLevel() != nullptr; }
  bool IsAnyUpLevelAlreadyBought() const;  // this level or a higher one
  // The highest rank; or how many levels are enabled, rank 0 included.
  int GetLastRankIndex(bool onlyEnabled) const;
  int NeededBlueprintsToNextNotBuyedUpgrade() const;

  // --- A level that takes time, once it is paid
  bool IsDelayedUpgrade() const { return DelaySecNeededToUpgrade > 0; }
  float UpgradeDelaySecLeft() const { return _upgDelayDuration ? _upgDelayDuration->TotalSecLeft() : 0; }
  bool IsInProgress() const { return _upgDelayDuration && !_upgDelayDuration->IsFinished(); }
  bool IsDelayPassed() const { return _upgDelayDuration && _upgDelayDuration->IsFinished(); }
  void UpdateUpgradeDelayDuration(std::optional<::Duration> duration) { _upgDelayDuration = duration; }
  ShopCost ForceFinishUpgradeCost() const;  // for what is left; for the whole delay when none runs
  int DelaySecNeededToUpgrade = 0;

  std::optional<::Duration>& Duration() override { return _upgDelayDuration; }
  int HashForDurationManager() const override;
  std::string ToString() const override;

 private:
  friend class UpgradeChain;
  engine::Ref<UpgradeChain> _chain;
  std::optional<::Duration> _upgDelayDuration;
};

// The kinds number their chains each on their own, so DurationManager must tell them apart.
class WeaponUpgrade : public BaseUpgrade {
  using BaseUpgrade::BaseUpgrade;
};
class WearUpgrade : public BaseUpgrade {
  using BaseUpgrade::BaseUpgrade;
};
class KillStreakUpgrade : public BaseUpgrade {
  using BaseUpgrade::BaseUpgrade;
};

// The levels of one item, by rank.
class UpgradeChain : public engine::Object {
 public:
  BaseUpgrade& Add(std::unique_ptr<BaseUpgrade> level);
  BaseUpgrade* Find(int rank) const;  // or null
  const std::vector<std::unique_ptr<BaseUpgrade>>& Levels() const { return _levels; }

 private:
  std::vector<std::unique_ptr<BaseUpgrade>> _levels;
};
