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

// The result of buying an upgrade, or of completing it after its delay.
struct BoughtUpgrade {
  bool success = false;
  BaseUpgrade* level = nullptr;     // the bought level; the player owns its item now, or after its delay
  BaseUpgrade* previous = nullptr;  // the level whose item was replaced; null while a delay runs
  int killStreakSlot = 0;           // the slot in the kits that contains the killstreak; 0: none
  bool forceUnlocked = false;       // the player has paid gold to end the delay
};
using BoughtWeaponUpgrade = BoughtUpgrade;
using BoughtWearUpgrade = BoughtUpgrade;
using BoughtKillStreakUpgrade = BoughtUpgrade;

// The upgrade chains of the catalogue, the purchase of their levels, and the upgrade whose delay is running.
class ShopUpgradesManager : public engine::Object {
 public:
  using Chains = std::map<int, UpgradeChain>;  // by UpgradeID; each chain has at least one level

  // These functions link the levels to the items, and add a level of rank 0 to the start of each chain. A record whose
  // source item does not exist is reported and ignored.
  void LoadWeaponsUpgrades(const std::vector<JSON_WeaponUpgrade>& records, const ItemList<Weapon>& weapons);
  void LoadWearsUpgrades(const std::vector<JSON_WearUpgrade>& records, const ItemList<Wear>& wears);
  void LoadKillStreakUpgrades(const std::vector<JSON_KillStreakUpgrade>& records,
                              const ItemList<KillStreak>& killStreaks);
  void Clean();
  void Init();  // Call this after loading. From then on, upgrades are completed at the end of their delay.

  Chains WeaponUpgrades, WearUpgrades, KillStreakUpgrades;

  // Both functions return null if there is no such level.
  BaseUpgrade* GetUpgrade(CCItemType kind, int upgID, int rank) const;
  BaseUpgrade* GetLastUpgradeLevel(CCItemType kind, int upgID) const;
  // The item's position in its upgrade chain: 1 for the basic item, 2 for its first upgrade. -1 if it has no chain.
  int GetUpgradeRank(const IUpgradableCCItem& item) const;
  // Returns the item that the player owns from the upgrade chain of `item`, or null.
  IUpgradableCCItem* OwnedOfChain(const IUpgradableCCItem& item) const;
  // Whether the player owns the item, or another level of its upgrade chain.
  bool HasItemOrUpgrade(const CCItem& item) const;
  // Replaces an item by its upgrade in the inventory and in all kits. The upgrade keeps the attached parts.
  void ReplaceItem(IUpgradableCCItem& previous, IUpgradableCCItem& next);
  // Whether the player has enough copies of the blueprint that the level takes, or it takes none.
  static bool HasBlueprintsFor(const BaseUpgrade& upg);
  // Marks all items of the chain below the player's highest one as not owned.
  static void DisablePassedUpgradeItems(const UpgradeChain& chain);

  // Remembers that the delay of `upg` is running, and adds it to DurationManager. Returns false if DurationManager does
  // not accept it.
  bool CacheActiveDelayedUpgrade(BaseUpgrade& upg);
  bool RemoveActiveDelayedUpgradeFromCache(const BaseUpgrade& upg);
  void ForgetDelays();  // call this before reading the server's list of running delays
  bool HasActiveDelayedUpgrade() const { return !_activeDelayedUpgrades.empty(); }
  BaseUpgrade* CurrentActiveDelayedUpgrade() const;  // null if there is none

  // --- Buying upgrades without a confirmation, see Purchase.h. Each function returns whether a request was sent. The
  // event for the item's type then reports the result. Returns false if the level is locked, or if the player lacks
  // money or blueprints. Without enough blueprints, also raises OnBlueprintsMissing.
  bool BuyWeaponUpgrade(BaseUpgrade& upg);
  bool BuyWearUpgrade(BaseUpgrade& upg);
  // Only one upgrade with a delay can run at a time. `ksSlot` is the killstreak's slot in the kits, or 0.
  bool BuyKillStreakUpgrade(BaseUpgrade& upg, int ksSlot);
  // These functions complete or shorten a delay, and call `onDone` with whether that succeeded.
  // ApproveKillstreakUpgradingFinishing is for a delay that has expired.
  bool ApproveKillstreakUpgradingFinishing(BaseUpgrade& upg, engine::Callback<bool> onDone = {});
  bool ForceFinishKillstreakUpgrade(BaseUpgrade& upg, int ksSlot, engine::Callback<bool> onDone = {});
  bool ReduceUpgradeDelayByADS(BaseUpgrade& upg, const std::string& adsZone, const std::string& adsType,
                               engine::Callback<bool> onDone = {});

  engine::Event<const BoughtUpgrade&> OnBuyWeaponUpgradeRequestDone;
  engine::Event<const BoughtUpgrade&> OnBuyWearUpgradeRequestDone;
  engine::Event<const BoughtUpgrade&> OnBuyKillStreakUpgradeRequestDone;
  // The server has replied to ReduceUpgradeDelayByADS. The second argument tells whether it accepted.
  engine::Event<BaseUpgrade&, bool> OnUpgradeTimeReductionDone;
  // Raised by the functions above if the player has too few copies of the blueprint that the upgrade takes. The menu
  // then shows the chests, because they contain blueprints.
  static inline engine::Event<const BaseUpgrade&> OnBlueprintsMissing;
  // The purchase of an upgrade has failed: it was not sent, was refused, or got no reply. The argument is always false.
  engine::Event<bool> OnDeclineUpgrade;

 private:
  const UpgradeChain* FindChain(CCItemType kind, int upgID) const;
  bool Decline();  // raises OnDeclineUpgrade, and returns false
  bool MeetsRequirements(const BaseUpgrade& upg);
  struct Trade;
  bool Buy(BaseUpgrade& upg, const Trade& trade);
  void StartDelay(BaseUpgrade& upg, int ksSlot);
  void Finish(BaseUpgrade& upg, const engine::Event<const BoughtUpgrade&>& event, BoughtUpgrade outcome);
  void OnDurationEnd(IItemWithDuration& item);
  void FinishExpiredDelays();  // completes upgrades whose delay ended while the player was offline

  std::vector<engine::Ref<BaseUpgrade>> _activeDelayedUpgrades;
  int _refusedChain = 0;  // id of the chain whose upgrade the server refused to complete; it is not requested again
};
