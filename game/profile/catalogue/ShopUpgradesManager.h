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

// How the purchase of an upgrade has ended, or its delay.
struct BoughtUpgrade {
  bool success = false;
  BaseUpgrade* level = nullptr;     // whose reward is owned now, or soon if it takes time
  BaseUpgrade* previous = nullptr;  // whose reward is gone; null while a delay runs
  int killStreakSlot = 0;           // of the kits, in which it was changed; 0: in none
  bool forceUnlocked = false;       // for gold, before its time
};
using BoughtWeaponUpgrade = BoughtUpgrade;
using BoughtWearUpgrade = BoughtUpgrade;
using BoughtKillStreakUpgrade = BoughtUpgrade;

// The upgrade chains of the catalogue, how their levels are bought, and the upgrade whose delay is running.
class ShopUpgradesManager : public engine::Object {
 public:
  using Chains = std::map<int, UpgradeChain>;  // by UpgradeID; none is empty

  // Loading ties the levels to the items, and puts a level of rank 0 before every chain. A record whose source is not
  // among the items is reported and left out.
  void LoadWeaponsUpgrades(const std::vector<JSON_WeaponUpgrade>& records, const ItemList<Weapon>& weapons);
  void LoadWearsUpgrades(const std::vector<JSON_WearUpgrade>& records, const ItemList<Wear>& wears);
  void LoadKillStreakUpgrades(const std::vector<JSON_KillStreakUpgrade>& records,
                              const ItemList<KillStreak>& killStreaks);
  void Clean();
  void Init();  // from then on a delay that is over ends its upgrade

  Chains WeaponUpgrades, WearUpgrades, KillStreakUpgrades;

  // Null where there is none.
  BaseUpgrade* GetUpgrade(CCItemType kind, int upgID, int rank) const;
  BaseUpgrade* GetLastUpgradeLevel(CCItemType kind, int upgID) const;
  // 1 for an item as it is bought, and one more with each upgrade; -1 for one without a chain.
  int GetUpgradeRank(const IUpgradableCCItem& item) const;
  // The item of its chain that the player owns: itself, one below or above it, or null.
  IUpgradableCCItem* OwnedOfChain(const IUpgradableCCItem& item) const;
  // The next one takes the place of the one it was made of, in the inventory and in every kit, with its parts.
  void ReplaceItem(IUpgradableCCItem& previous, IUpgradableCCItem& next);
  // Of a chain's items, only the highest that the player has stays owned.
  static void DisablePassedUpgradeItems(const UpgradeChain& chain);

  // Lists it with DurationManager too; false when that refuses.
  bool CacheActiveDelayedUpgrade(BaseUpgrade& upg);
  bool RemoveActiveDelayedUpgradeFromCache(const BaseUpgrade& upg);
  void ForgetDelays();  // the server is about to tell which of them run
  bool HasActiveDelayedUpgrade() const { return !_activeDelayedUpgrades.empty(); }
  BaseUpgrade* CurrentActiveDelayedUpgrade() const;  // or null

  // --- Buying, by Purchase.h; nobody is asked first. Each answers whether something was sent, and its event tells how
  // it has ended. False for a level that is still locked, or that the player cannot pay; one who lacks blueprints is
  // led to the chests.
  bool BuyWeaponUpgrade(BaseUpgrade& upg);
  bool BuyWearUpgrade(BaseUpgrade& upg);
  // Of levels that take time, one runs at once. `ksSlot` is the kits' slot from which it was bought; 0: none.
  bool BuyKillStreakUpgrade(BaseUpgrade& upg, int ksSlot);
  // These end or shorten a delay, and the handler hears whether they did.
  bool ApproveKillstreakUpgradingFinishing(BaseUpgrade& upg, engine::Callback<bool> onDone = {});  // the time is over
  bool ForceFinishKillstreakUpgrade(BaseUpgrade& upg, int ksSlot, engine::Callback<bool> onDone = {});
  bool ReduceUpgradeDelayByADS(BaseUpgrade& upg, const std::string& adsZone, const std::string& adsType,
                               engine::Callback<bool> onDone = {});

  engine::Event<const BoughtUpgrade&> OnBuyWeaponUpgradeRequestDone;
  engine::Event<const BoughtUpgrade&> OnBuyWearUpgradeRequestDone;
  engine::Event<const BoughtUpgrade&> OnBuyKillStreakUpgradeRequestDone;
  engine::Event<BaseUpgrade&, bool> OnUpgradeTimeReductionDone;
  // The player lacks blueprints, which chests hold.
  static inline engine::Event<const BaseUpgrade&> OnBlueprintsMissing;
  // An upgrade that a window has offered does not come: it was not sent, refused or not answered.
  engine::Event<bool> OnDeclineUpgrade;

 private:
  const UpgradeChain* FindChain(CCItemType kind, int upgID) const;
  bool Decline();  // answers false
  bool HasWhatItTakes(const BaseUpgrade& upg);
  struct Trade;
  bool Buy(BaseUpgrade& upg, const Trade& trade);
  void StartDelay(BaseUpgrade& upg, int ksSlot);
  void Finish(BaseUpgrade& upg, const engine::Event<const BoughtUpgrade&>& event, BoughtUpgrade told);
  void OnDurationEnd(IItemWithDuration& item);
  void FinishPassed();  // whose time ended while nobody was there

  std::vector<engine::Ref<BaseUpgrade>> _activeDelayedUpgrades;
  int _refusedChain = 0;  // the server will not finish it: it is not asked again and again
};
