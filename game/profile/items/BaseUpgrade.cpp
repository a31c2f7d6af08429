#include "game/profile/items/BaseUpgrade.h"

#include <algorithm>
#include <limits>

#include "engine/base/Format.h"
#include "game/records/CatalogueRecords.h"

using namespace engine;

BaseUpgrade::BaseUpgrade(const JSON_BaseUpgrade& json, IUpgradableCCItem* sourceShopItem,
                         IUpgradableCCItem* rewardShopItem)
    : UpgradeID(json.u_id),
      Rank(json.lvl),
      SourceShopItemID(json.sid),
      RewardShopItemID(json.rid),
      SourceShopItem(sourceShopItem),
      RewardShopItem(rewardShopItem),
      NeedLvl(json.nlvl),
      IsEnabled(json.ena),
      Currency(json.bid != 0 || json.bcn != 0 ? UpgradeCurrency::BlueprintsAndMoney : UpgradeCurrency::OnlyMoney),
      Cost(ToShopCost(json.sc)),
      BlueprintID(json.bid),
      BlueprintCountToUpgrade(json.bcn),
      DelaySecNeededToUpgrade(std::clamp(json.tm, 0, std::numeric_limits<int>::max() / 60) * 60) {}

BaseUpgrade* BaseUpgrade::PrevLevel() const {
  return _chain ? _chain->Find(Rank - 1) : nullptr;
}

BaseUpgrade* BaseUpgrade::NextLevel() const {
  return _chain ? _chain->Find(Rank + 1) : nullptr;
}

const BaseUpgrade& BaseUpgrade::GetLastLevel() const {
  return _chain ? *_chain->Levels().back() : *this;
}

BaseUpgrade* BaseUpgrade::GetLastBuyedLevel() const {
  if (!_chain) return nullptr;
  BaseUpgrade* last = nullptr;
  for (const auto& level : _chain->Levels()) {
    if (level->RewardShopItem && level->RewardShopItem->IsBuyed) last = level.get();
  }
  return last;
}

bool BaseUpgrade::IsAnyUpLevelAlreadyBought() const {
  const BaseUpgrade* bought = GetLastBuyedLevel();
  return bought && bought->Rank >= Rank;
}

int BaseUpgrade::GetLastRankIndex(bool onlyEnabled) const {
  if (!_chain) return 0;
  if (!onlyEnabled) return GetLastLevel().Rank;
  return static_cast<int>(std::ranges::count_if(_chain->Levels(), [](const auto& level) { return level->IsEnabled; }));
}

int BaseUpgrade::NeededBlueprintsToNextNotBuyedUpgrade() const {
  if (const BaseUpgrade* bought = GetLastBuyedLevel()) {
    const BaseUpgrade* next = bought->NextLevel();
    return next ? next->BlueprintCountToUpgrade : 0;
  }
  return SourceShopItem && SourceShopItem->IsBuyed ? 0 : BlueprintCountToUpgrade;
}

ShopCost BaseUpgrade::ForceFinishUpgradeCost() const {
  if (!IsDelayedUpgrade() || IsDelayPassed()) return {};
  return {.RCost = GoldToSkip(IsInProgress() ? static_cast<double>(UpgradeDelaySecLeft()) : DelaySecNeededToUpgrade)};
}

int BaseUpgrade::HashForDurationManager() const {
  return static_cast<int>(static_cast<uint32_t>(UpgradeID) * 255 + static_cast<uint32_t>(Rank));
}

std::string BaseUpgrade::ToString() const {
  const CCItem* item = SourceShopItem ? SourceShopItem.Get() : RewardShopItem.Get();
  return Format(
      "[BaseUpgrade] UpgradeID={0}, UpgradeLevelValue={1}, SourceShopItemID={2}, NeedLvl={3}, IsEnabled={4}, Item "
      "type={5}. ShopItem={6}",
      UpgradeID, Rank, SourceShopItemID, NeedLvl, IsEnabled, item ? EnumText(item->ItemType()) : "null",
      item ? item->SystemName : "null");
}

BaseUpgrade& UpgradeChain::Add(std::unique_ptr<BaseUpgrade> level) {
  level->_chain = this;
  const auto place = std::ranges::upper_bound(_levels, level->Rank, {}, [](const auto& other) { return other->Rank; });
  return **_levels.insert(place, std::move(level));
}

BaseUpgrade* UpgradeChain::Find(int rank) const {
  const auto found = std::ranges::find(_levels, rank, [](const auto& level) { return level->Rank; });
  return found == _levels.end() ? nullptr : found->get();
}
