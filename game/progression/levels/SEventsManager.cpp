/*
 * Lists the levels that a profile reports as newly reached and confirms them with the server, one
 * request at a time. Confirm() queues a level, ConfirmNext() sends the front of the queue, and
 * OnReply() removes it, grants its rewards if the server accepted, and starts the next. The front
 * stays in the queue while its request is pending.
 */
#include "game/progression/levels/SEventsManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/catalogue/Rewards.h"
#include "game/profile/items/CCItem.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/ProfileParts.h"
#include "game/records/LevelRewards.h"
#include "game/records/ProgressionRecords.h"

using namespace engine;

namespace {

constexpr int kNewLevel = 10, kLevelAdvert = 9;

// Static, because the first profile arrives before any code uses the manager.
[[maybe_unused]] const Subscription levelsSubscription = ProfileParts::OnNewLevelEvent.Add(
    [](const JSON_LocalUserTotalInfo::JSON_SEvent& record) { SEventsManager::Instance().AddToList(record); });

}  // namespace

std::string NewLvlSEvent::ToString() const {
  return Format("[NewUserLevelData] EventID={0}, Level={1}", EventID, Level);
}

SEventsManager::SEventsManager() {
  ProfileParts::OnClean.Add(this, &SEventsManager::Clear);
}

// Keeps _rewards, which Init() fills for all levels and not for one player, and also keeps
// _isProcessing.
void SEventsManager::Clear() {
  _newLevels.clear();
  _queue.clear();
  _confirmedIds.clear();
  _isRequestPending = false;
}

// --- the rewards

void SEventsManager::Init(const JSON_NLVLREWARD& nlvlr) {
  _rewards.clear();
  for (const JSON_NewLvlReward& level : nlvlr.d) _rewards[level.l] = ReadLevelRewards(level);
}

int SEventsManager::GetLvlWithReward(const CCItem& item) const {
  const auto brings = [&](const auto& level) {
    return std::ranges::any_of(level.second,
                               [&](const Reward& reward) { return reward.IsItem(item.ItemType(), item.ItemID); });
  };
  // The map is sorted by level, so for an item that several levels bring, this finds the lowest of
  // them.
  const auto found = std::ranges::find_if(_rewards, brings);
  return found == _rewards.end() ? -1 : found->first;
}

// --- the levels

void SEventsManager::AddToList(const JSON_LocalUserTotalInfo::JSON_SEvent& record) {
  // The same record can arrive with several profiles, so an id that is already listed or confirmed
  // is dropped.
  if (_confirmedIds.contains(record.i) || std::ranges::count(_newLevels, record.i, &NewLvlSEvent::EventID) > 0) return;
  NewLvlSEvent event{.EventID = record.i};
  try {
    event.Level = FromJson<JSON_LocalUserTotalInfo::JSON_SEventNewLvlAdditionalData>(record.d).lvl;
  } catch (const JsonError& error) {
    Log::Error("[SEventsManager] {0} does not name its level: {1}", event, error.what());
    return;
  }
  // Keeps the list sorted by level: 5 goes between 4 and 7, and after another 5.
  _newLevels.insert(std::ranges::upper_bound(_newLevels, event.Level, {}, &NewLvlSEvent::Level), event);
}

void SEventsManager::Confirm(const NewLvlSEvent& event) {
  // This also catches a second call while the request for the same level is pending.
  if (std::ranges::count(_queue, event.EventID, &NewLvlSEvent::EventID) > 0) return;
  // The queue holds a copy, so ShowedAds must be set before the call.
  _queue.push_back(event);
  ConfirmNext();
}

void SEventsManager::StartProcessQueue() {
  _isProcessing = true;
  ConfirmNext();
}

void SEventsManager::ConfirmNext() {
  if (!_isProcessing || _isRequestPending || _queue.empty()) return;
  const NewLvlSEvent& event = _queue.front();
  std::string query = Format("&ei={0}&et={1}", event.EventID, kNewLevel);
  // Event 7 with the advert gives "&ads=9&ei=7&et=10".
  if (event.ShowedAds) query = Format("&ads={0}", kLevelAdvert) + query;
  const SignedChange change{WebUrls::GetUrl(UrlType::S_EVENT_CONFIRM, query), &GMNetworkManager::ConfirmSEvent};
  // If Send() returns false, the level stays in front, and the next Confirm() or
  // StartProcessQueue() tries again.
  _isRequestPending = change.Send({this, &SEventsManager::OnReply});
}

void SEventsManager::OnReply(const SignedChange::Reply& reply) {
  _isRequestPending = false;
  if (_queue.empty()) return;  // signing out clears the queue
  // A copy, because pop_front() destroys the element and the event is needed until the end.
  const NewLvlSEvent event = _queue.front();
  _queue.pop_front();
  std::erase_if(_newLevels, [&](const NewLvlSEvent& each) { return each.EventID == event.EventID; });
  // If the server refused or did not reply, the next profile contains the new level again.
  if (reply.IsAccepted()) {
    _confirmedIds.insert(event.EventID);
    // The player may have reached a higher level in a battle meanwhile.
    if (event.Level > LocalUser::Level()) LocalUser::SetLevel(static_cast<int16_t>(event.Level));
    const auto rewards = _rewards.find(event.Level);
    if (rewards != _rewards.end()) Rewards::Grant(rewards->second, RewardSource::NewLevel);
  } else {
    Log::Error("[GameEvent.OnConfirmationError(...)] result={0}, this={1}", reply.text, event);
  }
  // Receivers run before the next request, so they can still hold it back with StopProcessQueue().
  OnSEventProcessingDoneEvent(reply.IsAccepted(), event);
  ConfirmNext();
}
