#pragma once

#include <map>
#include <vector>

#include "game/profile/items/BaseUpgrade.h"

class KillStreak;
class Weapon;
class Wear;
struct JSON_KillStreakUpgrade;
struct JSON_WeaponUpgrade;
struct JSON_WearUpgrade;

// The upgrade chains of the catalogue, and the upgrade whose delay is running.
class ShopUpgradesManager {
 public:
  using Chains = std::map<int, UpgradeChain>;  // by UpgradeID; none is empty

  // Each ties the levels to the items, and puts a level of rank 0 before every chain. A record whose source is not
  // among the items is reported and left out.
  void LoadWeaponsUpgrades(const std::vector<JSON_WeaponUpgrade>& records, const ItemList<Weapon>& weapons);
  void LoadWearsUpgrades(const std::vector<JSON_WearUpgrade>& records, const ItemList<Wear>& wears);
  void LoadKillStreakUpgrades(const std::vector<JSON_KillStreakUpgrade>& records,
                              const ItemList<KillStreak>& killStreaks);
  void Clean();

  Chains WeaponUpgrades, WearUpgrades, KillStreakUpgrades;

  // Null where there is none.
  BaseUpgrade* GetUpgrade(CCItemType kind, int upgID, int rank) const;
  BaseUpgrade* GetLastUpgradeLevel(CCItemType kind, int upgID) const;
  // 1 for an item as it is bought, and one more with each upgrade; -1 for one without a chain.
  int GetUpgradeRank(const IUpgradableCCItem& item) const;
  // Of a chain's items, only the highest that the player has stays owned.
  static void DisablePassedUpgradeItems(const UpgradeChain& chain);

  // Lists it with DurationManager too; false when that refuses.
  bool CacheActiveDelayedUpgrade(BaseUpgrade& upg);
  bool RemoveActiveDelayedUpgradeFromCache(const BaseUpgrade& upg);
  bool HasActiveDelayedUpgrade() const { return !_activeDelayedUpgrades.empty(); }
  BaseUpgrade* CurrentActiveDelayedUpgrade() const;  // or null

 private:
  const UpgradeChain* FindChain(CCItemType kind, int upgID) const;

  std::vector<engine::Ref<BaseUpgrade>> _activeDelayedUpgrades;
};
