/*
 * Caches the statistics of players by user ID and requests those that are not loaded yet. Callers
 * wait in a list per user until a reply arrives, which is stored first and then passed to them.
 * The local player's entry is also changed by battle results, and a flag marks it as outdated
 * until the server's record has been read again. Clearing statistics costs RCur, which is
 * subtracted once the server accepts.
 */
#include "game/profile/user/StatisticManager.h"

#include <algorithm>

#include "engine/scene/Scenes.h"
#include "game/core/config/Configuration.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/SignedChange.h"
#include "game/profile/user/WebQuery.h"

using namespace engine;

namespace {

bool CheckUserId(int userID, const char* errorFormat) {
  // Covers negative IDs, too. The scene name shows where the call came from.
  if (userID <= 0) ExceptionAnalytic::Instance().AddException(errorFormat, Scenes::Active().name);
  return userID > 0;
}

bool CheckReply(const JSON_Response* reply) {
  if (!reply) return false;  // a restart has cancelled the request, or Ajax has already logged the reason
  if (!reply->result)
    ExceptionAnalytic::Instance().AddException("Error! Cant get advanced info about user. ura={0}", *reply);
  return reply->result;
}

}  // namespace

void StatisticManager::Init() {
  _cache.clear();
  // Creates the local player's entry before the first reply, so that battle results can already be
  // added to it. FindLoaded does not return it while its UserID is 0.
  _cache[LocalUser::UserID()] = {};
  Refresh();
}

void StatisticManager::Refresh() {
  if (CheckUserId(LocalUser::UserID(), "[StatisticManager.Refresh()] LocalUser.UserID is 0. curScene={0}")) {
    Request(LocalUser::UserID());
  }
}

// Also returns an entry that is not loaded yet, unlike FindLoaded. Null if Init has not created
// one for the current UserID.
StatisticManager::Advanced* StatisticManager::LocalUserAdvanced() {
  const auto found = _cache.find(LocalUser::UserID());
  return found == _cache.end() ? nullptr : &found->second;
}

// --- viewing players

const StatisticManager::Advanced* StatisticManager::FindLoaded(int userID) const {
  const auto found = _cache.find(userID);
  return found != _cache.end() && found->second.UserID != 0 ? &found->second : nullptr;
}

// Returns true if nothing is left to wait for: either the handler has been called, or the ID is
// invalid and it will not be called. Returns false if the handler waits for a reply.
bool StatisticManager::View(int userID, Callback<const Advanced*> onResponseHandler) {
  if (!CheckUserId(userID, "[StatisticManager.View()] userID is 0. curScene={0}")) return true;
  // After a battle the local player's cached record may differ from the server's, so it is
  // requested again.
  const bool mayBeOutdated = _isLocalOutdated && userID == LocalUser::UserID();
  if (const Advanced* const known = mayBeOutdated ? nullptr : FindLoaded(userID)) {
    OnUserHasBeenUpdatedEvent(*known);
    onResponseHandler(known);
    return true;
  }
  _viewers[userID].push_back(std::move(onResponseHandler));
  Request(userID);
  return false;
}

void StatisticManager::Request(int userID) {
  const auto onReply = [this, userID](const JSON_UserRatingAdvanced* reply) {
    // Takes the list out before calling anyone, so that a handler that calls View again is added
    // to a new list and not to the one being iterated.
    const auto viewers = std::exchange(_viewers[userID], {});
    const Ref<const Advanced> record = Take(userID, reply);
    if (record) OnUserHasBeenUpdatedEvent(*record);
    // The viewers are called after a failure as well, with the older record if there is one,
    // otherwise with null.
    for (const auto& viewer : viewers) viewer(record.Get());
  };
  AskWebServer<JSON_UserRatingAdvanced>(
      Ajax::GetRequest(WebUrls::GetUrl(UrlType::USER_INFO_VIEW_URL, "&ui={0}", userID)), {this, onReply});
}

const StatisticManager::Advanced* StatisticManager::Take(int userID, const JSON_UserRatingAdvanced* reply) {
  // A failed request does not discard a record that was loaded earlier.
  if (!CheckReply(reply)) return FindLoaded(userID);
  const bool isLocal = userID == LocalUser::UserID();
  try {
    _cache[userID].Update(*reply, isLocal);
    // Reached only if Update has not thrown, so an unreadable reply leaves the record marked as
    // outdated.
    if (isLocal) _isLocalOutdated = false;
  } catch (const JsonError& error) {
    ExceptionAnalytic::Instance().AddException(error);
  }
  return FindLoaded(userID);
}

bool StatisticManager::ViewShortInfo(int userID, Callback<const Short&> onResponseHandler) {
  if (!CheckUserId(userID, "[StatisticManager.ViewShortInfo()] userID is 0. curScene={0}")) return true;
  // The local player's card is built from LocalUser, so it needs neither the cache nor a request.
  if (userID == LocalUser::UserID()) {
    onResponseHandler(Short::OfLocalUser());
    return true;
  }
  // A full record serves as a short one. The reverse does not hold, so short replies are not put
  // in the cache.
  if (const Advanced* const known = FindLoaded(userID)) {
    onResponseHandler(*known);
    return true;
  }
  _shortViewers[userID].push_back(std::move(onResponseHandler));
  AskWebServer<JSON_UserRatingShort>(
      Ajax::GetRequest(WebUrls::GetUrl(UrlType::USER_SHORT_INFO_VIEW_URL, "&i={0}", userID)),
      {this, [this, userID](const JSON_UserRatingShort* reply) { OnShortInfo(userID, reply); }});
  return false;
}

void StatisticManager::OnShortInfo(int userID, const JSON_UserRatingShort* reply) {
  const auto viewers = std::exchange(_shortViewers[userID], {});
  // The list has already been emptied, so after a failure these handlers are not called, and the
  // next ViewShortInfo starts afresh.
  if (!CheckReply(reply)) return;
  const Short card(*reply);
  for (const auto& viewer : viewers) viewer(card);
}

// --- the local player

bool StatisticManager::CanClear(Kind type) {
  const Advanced* const own = LocalUserAdvanced();
  if (!own) return false;
  if (type == Kind::Player) return own->Kill > 0 || own->Death > 0 || own->Shot > 0 || own->PlayedTime > 0;
  return std::ranges::any_of(own->WeaponStat, [](const auto& weapon) { return weapon.Accuracy > 0; });
}

void StatisticManager::ClearStatistic(Kind type) {
  const int price = Configuration::CLEAR_STATS_COST;
  // Checked before CanClear, so a player without enough RCur sees the popup even if there is
  // nothing to clear.
  if (LocalUser::RCur() < price) return ShopCostHelper::OnShowNoMoneyPopup(ShopCost::Currency::RCur);
  if (!CanClear(type)) return;
  // Captures the price, so that the amount subtracted later is the one compared with the balance
  // here.
  const auto onReply = [this, price](const SignedChange::Reply& reply) {
    if (!reply.IsAccepted()) return Log::Error("[StatisticManager.ClearStatistic] {0}", reply.Refusal());
    LocalUser::SetRCur(LocalUser::RCur() - price);
    // Loads the cleared values from the server instead of resetting the cached entry here.
    Refresh();
  };
  const SignedChange change{WebUrls::GetUrl(UrlType::STATISTIC_CLEAR_URL, "&t={0}", static_cast<int>(type))};
  // If the same request is still in transit, onReply is not called for this one, so the price is
  // not subtracted twice.
  if (!change.Send({&LocalUser::Session(), onReply})) Log::Info("[StatisticManager] They are being cleared already");
}

void StatisticManager::UpdateWeaponLocal(const std::vector<std::optional<Ratings::BattleCounters>>& data) {
  if (Advanced* const own = LocalUserAdvanced()) own->AddWeaponStat(data);
}

void StatisticManager::UpdatePlayerLocal(const Ratings::BattleCounters& data) {
  if (Advanced* const own = LocalUserAdvanced()) own->AddPlayerStat(data);
  // The added counters are a local estimate, so the next View of the local player asks the server.
  MarkLocalOutdated();
}
