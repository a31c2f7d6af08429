#include "game/shop/PigInfo.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/TaskQueue.h"
#include "engine/device/Store.h"
#include "engine/storage/Preferences.h"
#include "game/core/AccountKey.h"
#include "game/core/config/UnixTime.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/catalogue/BaseData.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/ProfileParts.h"
#include "game/profile/user/SignedChange.h"
#include "game/shop/BankManager.h"
#include "game/shop/store/InAppPurchasesManager.h"

using namespace engine;

namespace {

std::string DefaultPigStartTimeKey() {
  return AccountKey::Of(Format("DEFAULT_PIG_TIMEOUT_USER_ID={0}", LocalUser::UserID()));
}
std::string LastPigNameKey() {
  return AccountKey::Of(Format("LAST_PIG_NAME_USER_ID={0}", LocalUser::UserID()));
}
std::string LastPigTimeKey() {
  return AccountKey::Of(Format("LAST_PIG_TIME_USER_ID={0}", LocalUser::UserID()));
}

// Preferences key for the name of the money box that was filled last on this device. Another device may have filled
// another box.
std::string RunningPigKey() {
  return AccountKey::Of(Format("RUNNING_PIG_USER_ID={0}", LocalUser::UserID()));
}

// Preferences key for the contents of the money box when this device last stored them. If the contents differ now, the
// player has earned the difference on another device.
std::string StoredContentsKey() {
  return AccountKey::Of(Format("SEEN_PIG_VALUE_USER_ID={0}", LocalUser::UserID()));
}

int PigNow() {
  return static_cast<int>(UnixTime::GetLocalUnixSeconds());
}

const BankPigPack* GetFirstPigPack() {
  const auto& packs = BankManager::Instance().PigPacks;  // sorted by `Order`
  return packs.empty() ? nullptr : packs.front().get();
}

const BankPigPack* FindBankPigPackByName(const std::string& name) {
  const auto& packs = BankManager::Instance().PigPacks;
  const auto found = std::ranges::find(packs, name, [](const auto& pack) { return pack->SystemName; });
  return found == packs.end() ? nullptr : found->get();
}

int64_t SecondsOf(const BankPigPack& pack) {
  return int64_t{pack.Pig().Duration} * 60;
}

bool IsAvailableByDuration(const BankPigPack& pack, int64_t startTime) {
  return pack.Pig().Duration == 0 || startTime + SecondsOf(pack) > PigNow();
}

}  // namespace

PigInfo::CurrentPigInfo::CurrentPigInfo(const BankPigPack* pack, int64_t startTime)
    : StartTime(startTime), _pack(pack) {
  if (!pack || pack->Pig().Duration < 1) return;
  constexpr bool kBeginsWhenListed = true;
  const int64_t left = startTime + SecondsOf(*pack) - PigNow() + 1;
  _availabilityDuration.emplace(static_cast<float>(left), kBeginsWhenListed);
}

int PigInfo::CurrentPigInfo::HashForDurationManager() const {
  return _pack ? _pack->ItemID : 0;
}

std::string PigInfo::CurrentPigInfo::ToString() const {
  return Format("[CurrentPigInfo] {0}, StartTime={1}", _pack ? _pack->SystemName : "", StartTime);
}

void PigInfo::Init() {
  DurationManager::Instance().OnEnd.Remove(this, &PigInfo::DurationManager_OnEnd);
  DurationManager::Instance().OnEnd.Add(this, &PigInfo::DurationManager_OnEnd);
  auto& completed = InAppPurchasesManager::Instance().OnPurchaseCompletedEvent;
  completed.Remove(this, &PigInfo::PurchaseManager_OnPurchasedComplete);
  completed.Add(this, &PigInfo::PurchaseManager_OnPurchasedComplete);
  auto& opened = InAppPurchasesManager::Instance().OnInitializationCompletedEvent;
  opened.Remove(this, &PigInfo::EmptyUnlessOrdered);
  opened.Add(this, &PigInfo::EmptyUnlessOrdered);
  _isEmptyingDue = false;
  const BankPigPack* const first = GetFirstPigPack();
  _oldPig = first && first->Pig().OldPigSystem;
  CheckCurrentPigPack();
  const auto storeContents = [] { Preferences::SetInt(StoredContentsKey(), LocalUser::TCur()); };
  LocalUser::OnTCurAmountChangedEvent.Add(_contentsSubscriptions, storeContents);
  LocalUser::OnInfoRefreshChangedEvent.Add(_contentsSubscriptions, storeContents);
  storeContents();
  ProfileParts::OnClean.Remove(this, &PigInfo::StopStoringContents);
  ProfileParts::OnClean.Add(this, &PigInfo::StopStoringContents);
}

void PigInfo::CheckCurrentPigPack() {
  StopPigTimer();
  _current.reset();
  const auto& bought = BaseData::Instance().Pig;
  if (_oldPig) {
    SetCurrent(GetFirstPigPack(), 0);
  } else if (!bought || bought->lpig.empty()) {
    CreateDeafalutPig();
  } else {
    HandleBoughtPig();
  }
  if (_current && !_oldPig) DurationManager::Instance().Add(&*_current);
  OnPigPackChangedEvent();
}

// Selects the first box. Until the player buys one, the first box restarts each time it expires.
void PigInfo::CreateDeafalutPig() {
  const BankPigPack* const first = GetFirstPigPack();
  if (!first) return;
  const std::string key = DefaultPigStartTimeKey();
  const bool hasBegun = Preferences::Has(key);
  if (!hasBegun || !IsAvailableByDuration(*first, Preferences::GetInt(key))) {
    Preferences::SetInt(key, PigNow());
    if (hasBegun) ClearUserTCur();
  }
  SetCurrent(first, Preferences::GetInt(key));
}

void PigInfo::HandleBoughtPig() {
  const int boughtAt = BaseData::Instance().Pig->lpigD;
  const BankPigPack* const bought = FindBankPigPackByName(BaseData::Instance().Pig->lpig);
  if (!bought) return CreateDeafalutPig();
  const BankPigPack* const next = FindBankPigPackByName(bought->Pig().NextAfterBuy);
  if (!next || IsAvailableByDuration(*next, boughtAt)) {
    Preferences::SetString(RunningPigKey(), next ? next->SystemName : "");
    return SetCurrent(next, boughtAt);
  }

  // `next` has expired. The preferences contain the last expired box that this device has noticed, and the time. If
  // there is none since the purchase, the device notices the expiry of `next` only now.
  const std::string lastName = Preferences::GetString(LastPigNameKey());
  const int lastTime = Preferences::GetInt(LastPigTimeKey());
  if (lastName.empty() || boughtAt >= lastTime) {
    EndPig(*next);
    if (Preferences::GetString(RunningPigKey()) == next->SystemName) ClearUserTCur();
    return;
  }
  const BankPigPack* const last = FindBankPigPackByName(lastName);
  if (!last) return CreateDeafalutPig();
  const BankPigPack* const after = FindBankPigPackByName(last->Pig().NextAfterTimeout);
  if (IsAvailableByDuration(*last, lastTime)) return SetCurrent(after, lastTime);
  if (!after) return SetCurrent(nullptr, 0);
  EndPig(*after);
  ClearUserTCur();
}

void PigInfo::EndPig(const BankPigPack& pack) {
  const int now = PigNow();
  Preferences::SetString(LastPigNameKey(), pack.SystemName);
  Preferences::SetInt(LastPigTimeKey(), now);
  SetCurrent(FindBankPigPackByName(pack.Pig().NextAfterTimeout), now);
}

void PigInfo::ClearUserTCur() {
  if (Preferences::GetInt(StoredContentsKey(), LocalUser::TCur()) != LocalUser::TCur()) return;
  _isEmptyingDue = true;
  EmptyUnlessOrdered();
}

// Does not empty the box while the store has an order for it. The payout depends on the contents, and may be granted
// long after the box has expired.
void PigInfo::EmptyUnlessOrdered() {
  if (!Store::Get().IsConnected() || !std::exchange(_isEmptyingDue, false)) return;
  const auto onReply = [](const SignedChange::Reply& reply) {
    if (!reply.IsAccepted()) return;
    Log::Info("Clear TCUR on timeout");
    LocalUser::SetTCur(0);
  };
  const auto onOrders = [onReply](const Outcome& outcome, const std::vector<StorePurchase>& orders) {
    const bool isOrdered = std::ranges::any_of(
        orders, [](const StorePurchase& order) { return std::ranges::any_of(order.products, &FindBankPigPackByName); });
    if (!outcome || isOrdered) return;
    const SignedChange change{WebUrls::GetUrl(UrlType::USER_CLEAR_PIG)};
    if (!change.Send({&LocalUser::Session(), onReply})) Log::Info("[PigInfo] It is being emptied already");
  };
  Store::Get().QueryPurchases({&LocalUser::Session(), onOrders});
}

void PigInfo::StopPigTimer() {
  if (_current) DurationManager::Instance().Remove(&*_current);
}

void PigInfo::StartPigTimer() {
  if (!_current) return;
  StopPigTimer();
  const BankPigPack* const pack = _current->CurrentPigPack();
  if (!pack || !IsAvailableByDuration(*pack, _current->StartTime)) return CheckCurrentPigPack();
  DurationManager::Instance().Add(&*_current);
}

void PigInfo::PurchaseManager_OnPurchasedComplete(const std::string& productID) {
  if (!FindBankPigPackByName(productID)) return;
  BaseData::Instance().Pig = {.lpig = productID, .lpigD = PigNow()};
  CheckCurrentPigPack();
}

void PigInfo::DurationManager_OnEnd(IItemWithDuration& sender) {
  // Replace the current box in the next frame, because other handlers of this event still use it.
  if (&sender == CurrentInfo()) TaskQueue::Post({this, &PigInfo::CheckCurrentPigPack});
}
