// Selects the set packs that are on offer to this player.

#include "engine/base/Log.h"
#include "game/profile/catalogue/BaseData.h"
#include "game/shop/BankManager.h"

using namespace engine;
using PackType = BankSetPack::PackType;

namespace {

// The sort key of packs with the same `Order`: short offers come first.
int GetPackTypeOrder(PackType type) {
  // The lowest rank comes first, so the type with value 2 leads, followed by 1, 3 and 0. The index
  // is not checked: a new PackType needs a rank here.
  constexpr int kRanks[] = {3, 1, 0, 2};  // index: PackType
  return kRanks[static_cast<int>(type)];
}

// The time left decides only between packs with the same Order and type rank. With equal Order, a
// pack of rank 0 precedes one of rank 3 even if the latter ends sooner.
void SortBankSetPacks(std::vector<BankSetPack*>& packs) {
  std::ranges::stable_sort(packs, {}, [](const BankSetPack* pack) {
    return std::tuple(pack->Order, GetPackTypeOrder(pack->Type), pack->AvailabilitySecLeft());
  });
}

// Both limits are included: a pack is still on offer in the millisecond of its EndDate.
bool IsWithinItsDates(const BankSetPack& pack) {
  const int64_t now = Time::LocalNow().ToUnixMilliseconds();
  return pack.StartDate.ToUnixMilliseconds() <= now && now <= pack.EndDate.ToUnixMilliseconds();
}

}  // namespace

const std::vector<int>& BankManager::BoughtSetPacksIDs() const {
  return BaseData::Instance().BoughtBankPacksIDs;
}

bool BankManager::IsPackBuyied(const BankSetPack& pack) const {
  return std::ranges::find(BoughtSetPacksIDs(), pack.ItemID) != BoughtSetPacksIDs().end();
}

void BankManager::AddToExcludedIds(const std::vector<int>& ids) {
  for (const int id : ids) {
    // insert reports whether the id is new, so repeated selections log each id once.
    if (_excludedBankSetIds.insert(id).second)
      Log::Info("[BankManager.AddToExcludedIds] Added ID {0} to ExcludedIds", id);
  }
}

// The cache is invalidated before the event is raised, so a listener that asks for the packs gets
// a new selection. Exclusions are not touched here.
void BankManager::UpdateUniquePacksList() {
  _uniqueSetPacks.clear();
  for (const auto& pack : AllSetPacks) {
    if (pack->Enabled && !IsPackBuyied(*pack)) _uniqueSetPacks.push_back(pack.get());
  }
  InvalidateCache();
  OnUniqueSetPacksListChangedEvent();
}

// Triggered packs are rejected because CollectAvailablePacks takes them from TriggersManager
// instead.
bool BankManager::IsOffered(const BankSetPack& pack) const {
  const bool isTriggered = pack.Type == PackType::TriggerTemporary || pack.Type == PackType::TriggerPermanent;
  if (isTriggered || !pack.IsAvailableById || !pack.IsAccessibleForLocalUserByLevel()) return false;
  // Group 0 means that the pack is for players of every group.
  if (pack.UserIapGroup != 0 && pack.UserIapGroup != BaseData::Instance().UserIapGroup) return false;
  if (!pack.IsAvailableByDuration() || (pack.Type == PackType::Temporary && !IsWithinItsDates(pack))) return false;
  // A pack forced by a tester skips only these last two conditions; level, group and dates still
  // apply.
  return pack.DebugForceAdded || (!IsExcluded(pack) && !pack.SkipIfAnyItemBought());
}

// Returns the packs on offer. Each selected pack excludes the packs in its `ExcludeIds`, so the order of the loop
// matters.
BankManager::PacksByType BankManager::CollectAvailablePacks() {
  // Lower Order goes first, then lower ItemID, which fixes who excludes whom. If pack 10 with
  // Order 1 excludes pack 11 with Order 2, 10 is selected and IsOffered then rejects 11.
  std::ranges::stable_sort(_uniqueSetPacks, {},
                           [](const BankSetPack* pack) { return std::pair(pack->Order, pack->ItemID); });
  PacksByType available;
  for (BankSetPack* pack : _uniqueSetPacks) {
    if (!IsOffered(*pack)) continue;
    available[pack->Type].push_back(pack);
    // In DebugMode a selection records no new exclusions, but those already recorded still count.
    if (!DebugMode) AddToExcludedIds(pack->ExcludeIds);
  }
  available[PackType::TriggerTemporary] = TriggersManager.LevelTriggered();
  available[PackType::TriggerPermanent] = TriggersManager.IdTriggered();
  for (auto& [type, packs] : available) SortBankSetPacks(packs);
  return available;
}

void BankManager::RefreshAvailablePacksCache() {
  // Has to come first: CollectAvailablePacks reads the triggered packs from TriggersManager.
  TriggersManager.ProcessTriggers(_uniqueSetPacks);
  _cachedAvailablePacks = CollectAvailablePacks();
  _cachedAllAvailablePacks.clear();
  for (const auto& [type, packs] : _cachedAvailablePacks)
    _cachedAllAvailablePacks.insert(_cachedAllAvailablePacks.end(), packs.begin(), packs.end());
  // The packs were joined type by type, so the whole list needs its own sort.
  SortBankSetPacks(_cachedAllAvailablePacks);
  _isCacheValid = true;
}

std::vector<BankSetPack*> BankManager::GetAvailableBankSetPack() {
  if (!_isCacheValid) RefreshAvailablePacksCache();
  return _cachedAllAvailablePacks;
}

bool BankManager::IsOnOffer(const BankSetPack& pack) {
  const std::vector<BankSetPack*> packs = GetAvailableBankSetPack();
  // Compares addresses, so the argument has to be the object from AllSetPacks; a copy is not
  // found.
  return std::ranges::find(packs, &pack) != packs.end();
}

std::vector<BankSetPack*> BankManager::GetAvailableBankSetPack(PackType type) {
  if (!_isCacheValid) RefreshAvailablePacksCache();
  // A type without packs gets an empty list from operator[].
  return _cachedAvailablePacks[type];
}

// The result follows the order of the given types and is not sorted across them. A type given
// twice is added twice.
std::vector<BankSetPack*> BankManager::GetAvailableBankSetPack(const std::vector<PackType>& types) {
  std::vector<BankSetPack*> all;
  for (const PackType type : types) {
    const std::vector<BankSetPack*> packs = GetAvailableBankSetPack(type);
    all.insert(all.end(), packs.begin(), packs.end());
  }
  return all;
}

std::vector<BankSetPack*> BankManager::GetAvailableBankSetPackDebug(const std::vector<PackType>& types) {
  // Works on the triggers as last processed, since ProcessTriggers is not called here.
  PacksByType fresh = CollectAvailablePacks();
  std::vector<BankSetPack*> all;
  for (const PackType type : types) all.insert(all.end(), fresh[type].begin(), fresh[type].end());
  return all;
}

void BankManager::OnSetPackBuyed(BankSetPack& pack) {
  // Keeps the id from being stored twice. The event below is raised in either case, after the
  // lists are up to date.
  if (!IsPackBuyied(pack)) {
    BaseData::Instance().BoughtBankPacksIDs.push_back(pack.ItemID);
    UpdateUniquePacksList();
  }
  OnBankSetPackHasBeenBoughtEvent(pack);
}

void BankManager::DurationManager_OnEnd(IItemWithDuration& sender) {
  // Other kinds of items with a duration also end here; they do not affect the set packs.
  if (dynamic_cast<BankSetPack*>(&sender)) UpdateUniquePacksList();
}

void BankManager::ForceAddBankSetDebug(BankSetPack& bank) {
  // Without this, UpdateUniquePacksList would leave out a pack that the player has already bought.
  // DebugMode is set before that call too, because its listeners may start a selection.
  std::erase(BaseData::Instance().BoughtBankPacksIDs, bank.ItemID);
  DebugMode = true;
  bank.SetForceAvailableDebug();
  UpdateUniquePacksList();
  OnDebugUniqueSetPacksListChangedEvent();
}
