#include "game/progression/events/GameEventsManager.h"

#include <algorithm>

#include "engine/base/Math.h"
#include "engine/json/Json.h"
#include "engine/storage/Preferences.h"
#include "game/core/AccountKey.h"
#include "game/core/config/UnixTime.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/Rewards.h"
#include "game/profile/items/CCItem.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/ProfileParts.h"
#include "game/profile/user/WebQuery.h"
#include "game/records/JsonLocalUser.h"
#include "game/shop/chests/ShopChestsManager.h"

using namespace engine;

namespace {

void TakeSavedEvents(const gamelogic::UserSaveData& save) {
  if (save.GameEvents) GameEventsManager::Instance().UpdateUserEvents(*save.GameEvents);
  if (save.GameEventsCircular) GameEventsCircularManager::Instance().UpdateUserEvents(*save.GameEventsCircular);
}
[[maybe_unused]] const Subscription takesSaves = GMNetworkManager::OnApplySave.Add(&TakeSavedEvents);

// Marks the event records as out of date, so that they are loaded again before their next use. The profile is reloaded
// after a change was lost or refused, and then the event records may be wrong, too.
void MarkEventsOutdated(const Callback<bool>&) {
  GameEventsManager::Instance().MarkOutdated();
  GameEventsCircularManager::Instance().MarkOutdated();
}
[[maybe_unused]] const Subscription catchesUp = GMNetworkManager::OnProfileWanted.Add(&MarkEventsOutdated);

// Parses the counts by event id, which are sent as a text: {"7":3}.
std::map<int, int> ReadEventValues(const std::string& text) {
  if (text.empty()) return {};
  try {
    return FromJson<std::map<int, int>>(text);
  } catch (const JsonError& error) {
    Log::Error("[UserGameEventGroup] The counts of events cannot be read: {0}", error.what());
    return {};
  }
}

// The reply for both kinds of groups. `at` (when the player joined) is set for timed groups, `et` (the end) for
// circular ones.
struct UserEventsReply {
  struct Group {
    int gid = 0, s = 0, v = 0;
    std::string d;
    int64_t at = 0, et = 0;
    static void Describe(ClassBuilder<Group>& is) {
      is.Fields<&Group::gid, &Group::s, &Group::v, &Group::d, &Group::at, &Group::et>();
    }
  };
  bool result = false;
  std::vector<Group> d;
  static void Describe(ClassBuilder<UserEventsReply>& is) {
    is.Fields<&UserEventsReply::result, &UserEventsReply::d>();
  }
};

template <class Group>
const Group* FindById(const std::vector<Group>& groups, int id) {
  const auto found = std::ranges::find(groups, id, &Group::ID);
  return found == groups.end() ? nullptr : &*found;
}

std::string UnclaimedRewardKey(int group) {
  return AccountKey::Of(Format("UnrewrdGe_{0}_{1}", LocalUser::UserID(), group));
}

std::string OpenedGroupKey(int group) {
  return AccountKey::Of(Format("ActivatedEventGroup_{0}_{1}", LocalUser::UserID(), group));
}

}  // namespace

// --- BaseGameEventsManager

BaseGameEventsManager::BaseGameEventsManager(const Addresses& addresses) : _addresses(addresses) {
  ProfileParts::OnClean.Add(this, &BaseGameEventsManager::Clean);
}

void BaseGameEventsManager::InitEventsList(const JSON_GAME_EVENTS& events) {
  if (events.d.empty()) Log::Info("[GameEventsManager] InitEventsList json is null or empty");
  _events = {events.d.begin(), events.d.end()};
}

const GameEventData* BaseGameEventsManager::GetGameEvent(int id) const {
  const GameEventData* const event = FindById(_events, id);
  if (!event) Log::Error("[GameEventsWindow] Events {0} not exist ", id);
  return event;
}

void BaseGameEventsManager::Clean() {
  _isInited = false;
  _userGroups.clear();
}

void BaseGameEventsManager::InitUserGameEvent(Callback<bool> done) {
  const auto onReply = [this, done](const UserEventsReply* reply) {
    if (!reply || !reply->result) {
      Log::Error("[GameEventsManager.OnInitUserGameEventError] The progress has not come");
      return done(false);
    }
    std::vector<UserGameEventGroup> groups;
    for (const UserEventsReply::Group& each : reply->d) {
      if (FindGroup(each.gid)) groups.push_back({each.gid, each.s, each.v, ReadEventValues(each.d), each.at, each.et});
    }
    TakeUserGroups(std::move(groups));
    done(true);
  };
  const auto request = Ajax::GetRequestDelayed(WebUrls::GetUrl(_addresses.read));
  AskWebServer<UserEventsReply>(request, {&LocalUser::Session(), onReply});
}

void BaseGameEventsManager::WhenInited(Callback<> act) {
  if (_isInited) return act();
  InitUserGameEvent({this, [this, act](bool) {
                       if (_isInited) act();
                     }});
}

void BaseGameEventsManager::TakeUserGroups(std::vector<UserGameEventGroup> groups) {
  _userGroups = std::move(groups);
  _isInited = true;
  OnUserEventsChanged();
}

const UserGameEventGroup* BaseGameEventsManager::GetUserGameEventGroup(int groupId) const {
  const auto found = std::ranges::find(_userGroups, groupId, &UserGameEventGroup::GroupID);
  return found == _userGroups.end() ? nullptr : &*found;
}

void BaseGameEventsManager::UpdateUserEvents(const std::vector<gamelogic::GameEvent>& saved) {
  if (!_isInited) return InitUserGameEvent();  // loads all records, which already include `saved`
  for (const gamelogic::GameEvent& event : saved) {
    const auto user = std::ranges::find(_userGroups, event.GroupId, &UserGameEventGroup::GroupID);
    if (user == _userGroups.end() || !event.Data) continue;
    user->Value = event.Value;
    for (const auto& [id, value] : *event.Data) user->EventValues[id] = value;
  }
  OnUserEventsChanged();
}

const GameEventReward* BaseGameEventsManager::CurrentReward(const UserGameEventGroup& user) const {
  const BaseEventGroupData* const group = FindGroup(user.GroupID);
  const bool hasCurrentStep = group && user.Step >= 1 && user.Step <= std::ssize(group->RewardItems);
  return hasCurrentStep ? &group->RewardItems[user.Step - 1] : nullptr;
}

bool BaseGameEventsManager::HasUntakeRewards(const UserGameEventGroup& user) const {
  const GameEventReward* const reward = CurrentReward(user);
  return reward && user.Value >= reward->ConditionValue;
}

int BaseGameEventsManager::GetUntakeRewardGroupId() const {
  const auto hasUnclaimedReward = [this](const UserGameEventGroup& user) {
    return HasUntakeRewards(user) && FindGroup(user.GroupID)->IsEnabled;
  };
  const auto found = std::ranges::find_if(_userGroups, hasUnclaimedReward);
  return found == _userGroups.end() ? -1 : found->GroupID;
}

void BaseGameEventsManager::Replace(const UserGameEventGroup& user) {
  std::erase_if(_userGroups, [&](const UserGameEventGroup& held) { return held.GroupID == user.GroupID; });
  _userGroups.push_back(user);
  OnUserEventsChanged();
}

// Runs in the background: no waiting popup, and a refusal is only logged.
void BaseGameEventsManager::Activate(const std::string& query, const UserGameEventGroup& newRecord,
                                     Callback<bool> done) {
  const auto onReply = [this, newRecord, done](const SignedChange::Reply& reply) {
    if (reply.IsAccepted()) {
      Replace(newRecord);
    } else {
      Log::Info("[GameEventManager] ActivateGameEventGroup error activate GroupID={0}", newRecord.GroupID);
    }
    done(reply.IsAccepted());
  };
  const auto send = [=, this](bool isReady) {
    const SignedChange change{WebUrls::GetUrl(_addresses.activate, query), _addresses.onActivated};
    if (!isReady || !change.Send({&LocalUser::Session(), onReply})) done(false);
  };
  // Wait for the replies to earlier requests, such as claims, because the servers refuse to start a group again while
  // it has an unclaimed reward.
  GMNetworkManager::Instance().WaitForAnswers({&LocalUser::Session(), send});
}

bool BaseGameEventsManager::TakeGameEventStepReward(int groupId, int stepIndex, Callback<bool> done) {
  const UserGameEventGroup* const claimed = GetUserGameEventGroup(groupId);
  const GameEventReward* const step = claimed ? CurrentReward(*claimed) : nullptr;
  if (!step || claimed->Step != stepIndex) return false;
  const auto onReply = [this, groupId, reward = step->Reward, done](const Purchase::Reply& reply) {
    const auto user = std::ranges::find(_userGroups, groupId, &UserGameEventGroup::GroupID);
    if (reply.IsAccepted() && reward) Rewards::Grant(*reward, RewardSource::GameEvent);
    if (reply.IsAccepted() && user != _userGroups.end()) {
      ++user->Step;
      AfterStep(*user);
      OnUserEventsChanged();
    }
    if (!reply.IsAccepted()) InitUserGameEvent();
    done(reply.IsAccepted());
  };
  return Purchase{.url = WebUrls::GetUrl(_addresses.complete, Format("&id={0}&st={1}", groupId, stepIndex)),
                  .operation = _addresses.onCompleted,
                  .waitsForAnswers = true}
      .Start({this, onReply});
}

// --- GameEventsManager: timed events

GameEventsManager& GameEventsManager::Instance() {
  static GameEventsManager& instance = *new GameEventsManager;
  return instance;
}

// Uses CompleteSeasonItem to claim event steps, because the servers expect the same operation as for season steps.
GameEventsManager::GameEventsManager()
    : BaseGameEventsManager({UrlType::GET_USER_GAME_EVENT, UrlType::ACTIVATE_GAME_EVENT_GROUP,
                             UrlType::COMPLETE_USER_GAME_EVENT_GROUP_STEP, &GMNetworkManager::ActivateEventGroup,
                             &GMNetworkManager::CompleteSeasonItem}) {
  // Store in the preferences which groups have an unclaimed reward, because GetUntakeRewardGroupId() may be called
  // before the records are loaded.
  OnUserEventsChanged.Add(this, [this] {
    for (const UserGameEventGroup& user : UserGroups()) {
      if (HasUntakeRewards(user)) {
        Preferences::SetInt(UnclaimedRewardKey(user.GroupID), user.GroupID);
      } else {
        Preferences::Delete(UnclaimedRewardKey(user.GroupID));
      }
    }
  });
  // Bought chests count for events, but the servers do not notify the client of the progress, so request the records
  // again.
  ShopChestsManager::Instance().OnChestBoughtEvent.Add(this, [this](ShopChest&, const ChestResult* result) {
    if (result) GMNetworkManager::Instance().WaitForAnswers({this, [this](bool) { InitUserGameEvent(); }});
  });
}

void GameEventsManager::InitEventGroupsList(const JSON_GAME_EVENTS_GROUP& groups) {
  if (groups.d.empty()) Log::Info("[GameEventsManager] InitEventGroupsList json is null or empty");
  _groups = {groups.d.begin(), groups.d.end()};
}

const GameEventGroupData* GameEventsManager::GetGameEventGroup(int groupId) const {
  return FindById(_groups, groupId);
}

bool GameEventsManager::IsGroupAlreadyActive(const UserGameEventGroup& user) const {
  const GameEventGroupData* const group = GetGameEventGroup(user.GroupID);
  return group && group->StartDate < user.ActivatedTime && user.ActivatedTime < group->EndDate;
}

bool GameEventsManager::IsBlackMarketEvents(const GameEventGroupData& group) const {
  return std::ranges::none_of(group.EventIDs, [this](int id) {
    const GameEventData* const event = GetGameEvent(id);
    return event && event->FakeChestType == ChestType::NONE;
  });
}

int GameEventsManager::GetUntakeRewardGroupId() const {
  if (IsInited()) return BaseGameEventsManager::GetUntakeRewardGroupId();
  // The records are not loaded yet, so use the preferences, which have the groups with an unclaimed reward.
  const auto found = std::ranges::find_if(_groups, [](const GameEventGroupData& group) {
    return group.IsEnabled && Preferences::Has(UnclaimedRewardKey(group.ID));
  });
  return found == _groups.end() ? -1 : found->ID;
}

int GameEventsManager::GetGroupIdWithReward(const CCItem& reward) const {
  const auto containsReward = [&](const GameEventReward& step) {
    return step.Reward && step.Reward->kind == Reward::Kind::Item && step.Reward->itemType == reward.ItemType() &&
           step.Reward->id == reward.ItemID;
  };
  const auto found = std::ranges::find_if(_groups, [&](const GameEventGroupData& group) {
    return group.IsOpen() && std::ranges::any_of(group.RewardItems, containsReward);
  });
  return found == _groups.end() ? -1 : found->ID;
}

void GameEventsManager::CheckAndActivateGroupsIfNeeded() {
  for (const GameEventGroupData& group : _groups) {
    if (group.IsOpen()) ActivateGameEventGroup(group.ID);
  }
}

void GameEventsManager::ActivateGameEventGroup(int groupId, Callback<bool> done) {
  const UserGameEventGroup* const user = GetUserGameEventGroup(groupId);
  if (user && IsGroupAlreadyActive(*user)) return done(true);
  if (user && HasUntakeRewards(*user)) return done(false);  // a new run would delete the unclaimed rewards
  Activate(Format("&id={0}", groupId), {.GroupID = groupId, .ActivatedTime = UnixTime::CurrentPHPTime()}, done);
}

// Joins the current run of the event at once if the player has just claimed the last reward of an earlier run.
void GameEventsManager::AfterStep(UserGameEventGroup& user) {
  const GameEventGroupData* const group = GetGameEventGroup(user.GroupID);
  if (group && group->IsOpen()) ActivateGameEventGroup(user.GroupID);
}

bool GameEventsManager::IsCounting(const GameEventGroupData& group) const {
  const UserGameEventGroup* const user = GetUserGameEventGroup(group.ID);
  return group.IsAccesibleByTime() && user && IsGroupAlreadyActive(*user);
}

bool GameEventsManager::IsNewGroup(const GameEventGroupData& group) {
  const std::string key = OpenedGroupKey(group.ID);
  return group.IsOpen() &&
         (!Preferences::Has(key) || Preferences::GetInt(key) != static_cast<int32_t>(group.StartDate));
}

void GameEventsManager::SaveActiveGroupToPrefs(const GameEventGroupData& group) {
  Preferences::SetInt(OpenedGroupKey(group.ID), static_cast<int32_t>(group.StartDate));
}

int GameEventsManager::NewEventGroupId() const {
  const auto found = std::ranges::find_if(_groups, &GameEventsManager::IsNewGroup);
  return found == _groups.end() ? -1 : found->ID;
}

// --- GameEventsCircularManager

GameEventsCircularManager& GameEventsCircularManager::Instance() {
  static GameEventsCircularManager& instance = *new GameEventsCircularManager;
  return instance;
}

GameEventsCircularManager::GameEventsCircularManager()
    : BaseGameEventsManager({UrlType::GET_USER_GAME_EVENT_CIRCULAR, UrlType::ACTIVATE_GAME_EVENT_CIRCULAR_GROUP,
                             UrlType::COMPLETE_USER_GAME_EVENT_CIRCULAR_GROUP_STEP,
                             &GMNetworkManager::ActivateEventCircularGroup,
                             &GMNetworkManager::CompleteEventCircularStep}) {}

void GameEventsCircularManager::InitEventGroupsList(const JSON_GAME_EVENTS_CIRCULAR_GROUP& groups) {
  if (groups.d.empty()) return Log::Info("[GameEventsCircularManager] InitEventGroupsList json is null or empty");
  _groups = {groups.d.begin(), groups.d.end()};
}

const GameEventCircularGroupData* GameEventsCircularManager::GetGroupData(int id) const {
  return FindById(_groups, id);
}

bool GameEventsCircularManager::IsGroupAlreadyActive(const UserGameEventGroup& user) const {
  return GetGroupData(user.GroupID) && user.EndTime > UnixTime::CurrentPHPTime();
}

const UserGameEventGroup* GameEventsCircularManager::CurrentUserGroup(GroupType type) const {
  const auto found = std::ranges::find_if(UserGroups(), [&](const UserGameEventGroup& user) {
    return GetGroupData(user.GroupID)->Type == type && (HasUntakeRewards(user) || IsGroupAlreadyActive(user));
  });
  return found == UserGroups().end() ? nullptr : &*found;
}

bool GameEventsCircularManager::RandomActivateGroup(GroupType type, Callback<bool> done) {
  std::vector<const GameEventCircularGroupData*> open;
  for (const GameEventCircularGroupData& group : _groups) {
    if (group.Type == type && group.IsEnabled && group.IsAccessibleByLevel()) open.push_back(&group);
  }
  if (open.empty()) {
    Log::Info("No accessible groups UserLevel{0}", LocalUser::Level());
    return false;
  }
  const GameEventCircularGroupData& chosen = *open[Random::Range(0, static_cast<int>(open.size()))];
  ActivateGameEventGroup(chosen.ID, chosen.SubID, done);
  return true;
}

void GameEventsCircularManager::ActivateGameEventGroup(int id, int subId, Callback<bool> done) {
  const GameEventCircularGroupData* const group = GetGroupData(id);
  const auto isActive = [&](const UserGameEventGroup& user) {
    return GetGroupData(user.GroupID)->SubID == subId && IsGroupAlreadyActive(user);
  };
  const char* const refusal = !group                                        ? "Group {0} in null "
                              : std::ranges::any_of(UserGroups(), isActive) ? "Sub Group of {0} already active "
                              : !group->IsEnabled                           ? "Group {0} is disabled "
                              : !group->IsAccessibleByLevel()               ? "Group {0} not acceseble by lvl "
                                                                            : nullptr;
  if (refusal) {
    Log::Info(refusal, id);
    return done(false);
  }
  const int64_t now = UnixTime::CurrentPHPTime();
  Activate(Format("&id={0}&gid={1}", id, subId),
           {.GroupID = id, .ActivatedTime = now, .EndTime = now + group->Duration}, done);
}

// Resets the points, because each step of a circular group counts from 0.
void GameEventsCircularManager::AfterStep(UserGameEventGroup& user) {
  user.Value = 0;
  user.EventValues.clear();
}
