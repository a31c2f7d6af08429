#include "game/shop/BankSetTriggersManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/storage/Preferences.h"
#include "game/core/AccountKey.h"
#include "game/core/config/UnixTime.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/user/LocalUser.h"
#include "game/shop/BankManager.h"

using namespace engine;

namespace {

struct ActiveBankSetPackListWrapper {
  std::vector<BankSetTriggersManager::ActiveBankSetPack> Items;
  static void Describe(ClassBuilder<ActiveBankSetPackListWrapper>& is);
};
ENGINE_DESCRIBE(ActiveBankSetPackListWrapper) {
  is.Field("Items", &ActiveBankSetPackListWrapper::Items);
}

// Returns the preferences key of the running offers. Packs that testers force have a key of their own, so that the
// player's offers do not change.
std::string GetTriggeredSetsPrefsKey() {
  return AccountKey::Of(
      Format("TriggeresBankSetPacks_{0}{1}", LocalUser::UserID(), BankManager::Instance().DebugMode ? "_DEBUG" : ""));
}

// Checks the conditions that do not depend on the trigger.
bool MayBeOffered(const BankSetPack& pack) {
  return pack.IsAvailableById && pack.IsAccessibleForLocalUserByLevel() && !BankManager::Instance().IsExcluded(pack);
}

BankSetPack* FindIn(const std::vector<BankSetPack*>& packs, int id) {
  const auto found = std::ranges::find(packs, id, &BankSetPack::ItemID);
  return found == packs.end() ? nullptr : *found;
}

}  // namespace

ENGINE_DESCRIBE(BankSetTriggersManager::ActiveBankSetPack) {
  using Pack = BankSetTriggersManager::ActiveBankSetPack;
  is.Field("Id", &Pack::Id);
  is.Field("TriggeredLevel", &Pack::TriggeredLevel);
  is.Field("EndTimeUnix", &Pack::EndTimeUnix);
}

bool BankSetTriggersManager::ActiveBankSetPack::IsExpired() const {
  return UnixTime::CurrentPHPTime() > EndTimeUnix;
}

void BankSetTriggersManager::Clear() {
  _currentLvlTriggered.clear();
  _currentIdTriggered.clear();
}

void BankSetTriggersManager::ProcessTriggers(std::vector<BankSetPack*>& packs) {
  if (BankManager::Instance().DebugMode) Preferences::Delete(GetTriggeredSetsPrefsKey());
  std::ranges::stable_sort(packs, {}, &BankSetPack::Order);
  LoadActivePacks();
  CollectAlreadyTriggeredExcludedIds(packs);
  ProcessTriggerTemporarySetPack(packs);
  ProcessTriggerPermanentSetPack(packs);
  SaveActivePacks();
}

void BankSetTriggersManager::LoadActivePacks() {
  _triggeredInPrefsPacks.clear();
  try {
    _triggeredInPrefsPacks =
        FromJson<ActiveBankSetPackListWrapper>(Preferences::GetString(GetTriggeredSetsPrefsKey())).Items;
  } catch (const JsonError& error) {
    Log::Error("[BankSetTriggersManager] The offers that have begun cannot be read: {0}", error.what());
  }
}

void BankSetTriggersManager::SaveActivePacks() const {
  Preferences::SetString(GetTriggeredSetsPrefsKey(), ToJson(ActiveBankSetPackListWrapper{_triggeredInPrefsPacks}));
  Preferences::Save();
}

void BankSetTriggersManager::CollectAlreadyTriggeredExcludedIds(const std::vector<BankSetPack*>& packs) const {
  for (const ActiveBankSetPack& active : _triggeredInPrefsPacks) {
    const BankSetPack* const pack = active.IsExpired() ? nullptr : FindIn(packs, active.Id);
    if (pack) BankManager::Instance().AddToExcludedIds(pack->ExcludeIds);
  }
}

void BankSetTriggersManager::ProcessTriggerTemporarySetPack(const std::vector<BankSetPack*>& packs) {
  _currentLvlTriggered.clear();
  for (const BankSetPack* pack : packs) {
    if (pack->Type != BankSetPack::PackType::TriggerTemporary || !pack->IsTriggered() || !MayBeOffered(*pack)) continue;
    if (pack->DebugForceAdded || !pack->SkipIfAnyItemBought()) AddOrUpdatePack(*pack);
  }
  // A started offer stays until its end, even if the player has reached another level.
  for (const ActiveBankSetPack& active : _triggeredInPrefsPacks) {
    BankSetPack* const pack = active.IsExpired() ? nullptr : FindIn(packs, active.Id);
    if (!pack || FindIn(_currentLvlTriggered, active.Id)) continue;
    pack->UpdateAvailabilityDuration(Duration::Until(active.EndTimeUnix));
    DurationManager::Instance().Add(pack);
    _currentLvlTriggered.push_back(pack);
  }
}

void BankSetTriggersManager::AddOrUpdatePack(const BankSetPack& triggeredPack) {
  const int level = LocalUser::Level();
  const auto known = std::ranges::find(_triggeredInPrefsPacks, triggeredPack.ItemID, &ActiveBankSetPack::Id);
  const bool isKnown = known != _triggeredInPrefsPacks.end();
  // A running offer is not extended. An expired offer starts again only at another level.
  if (isKnown && (!known->IsExpired() || known->TriggeredLevel == level)) return;
  const int64_t length = triggeredPack.EndDate.ToUnixMilliseconds() / 1000;
  const ActiveBankSetPack begun{triggeredPack.ItemID, level, static_cast<int>(UnixTime::CurrentPHPTime() + length)};
  if (isKnown) {
    *known = begun;
  } else {
    _triggeredInPrefsPacks.push_back(begun);
  }
  BankManager::Instance().AddToExcludedIds(triggeredPack.ExcludeIds);
}

void BankSetTriggersManager::ProcessTriggerPermanentSetPack(const std::vector<BankSetPack*>& packs) {
  _currentIdTriggered.clear();
  for (BankSetPack* pack : packs) {
    if (pack->Type != BankSetPack::PackType::TriggerPermanent || !pack->IsTriggered() || !MayBeOffered(*pack)) continue;
    _currentIdTriggered.push_back(pack);
    BankManager::Instance().AddToExcludedIds(pack->ExcludeIds);
  }
}
