/*
 * Runs two kinds of events: timed groups with fixed dates, and circular groups whose time starts
 * when the player joins. Both keep their EventProgress entries in the account, in separate lists,
 * and share the templates for counting, claiming and showing. Joining adds an entry, counted tasks
 * give it points, and claiming pays the current step and moves on to the next. The groups, steps
 * and tasks are looked up in the catalogue for each operation, so an entry stores only ids,
 * numbers and times.
 */
#include <algorithm>
#include <optional>

#include "backend/accounts/Account.h"
#include "backend/progression/Counting.h"
#include "backend/progression/EventRules.h"
#include "backend/rules/Catalogue.h"
#include "backend/rules/Documents.h"
#include "engine/base/Time.h"
#include "game/core/config/TimeUtils.h"
#include "game/records/BankGoods.h"
#include "game/records/EventRecords.h"

using namespace engine;
using Code = ErrorInfo::CODE;

namespace backend {

ENGINE_DESCRIBE(EventProgress) {
  using Self = EventProgress;
  is.Fields<&Self::group, &Self::step, &Self::value, &Self::counts, &Self::begun, &Self::ends>();
}

namespace {

using Progress = std::vector<EventProgress>;
using TimedGroup = JSON_GameEventGroupItem;
using CircularGroup = JSON_GameEventCircularGroupItem;

int64_t EventTime() {
  return Time::UtcMilliseconds() / 1000;
}

std::optional<TimedGroup> FindTimed(int id) {
  return FindItem<TimedGroup>(CRCType::GAME_EVENT_GROUP, id);
}

std::optional<CircularGroup> FindCircular(int id) {
  return FindItem<CircularGroup>(CRCType::GAME_EVENT_GROUP_CIRCULAR, id);
}

// The pointer leads into the vector and is valid only until entries are added or removed.
EventProgress* FindProgress(Progress& events, int group) {
  const auto found = std::ranges::find(events, group, &EventProgress::group);
  return found == events.end() ? nullptr : &*found;
}

// Returns the player's current step, or nothing after the last one.
template <class Group>
auto CurrentStep(const Group& group, const EventProgress& progress) {
  // Sorts a copy, so that step numbers follow the needed points whatever the order in the
  // catalogue. With steps for 50, 10 and 30 points, step 2 is the one for 30.
  auto steps = group.il;
  std::ranges::stable_sort(steps, {}, [](const auto& step) { return step.cV; });
  const bool isThere = progress.step >= 1 && progress.step <= std::ssize(steps);
  return isThere ? std::optional(steps[progress.step - 1]) : std::nullopt;
}

// Whether the player has enough points for a step that he has not claimed yet. This does not
// depend on whether the event is still running.
template <class Group>
bool HasRewardWaiting(const Group& group, const EventProgress& progress) {
  const auto step = CurrentStep(group, progress);
  return step && progress.value >= step->cV;
}

template <class Group>
bool IsFor(const Group& group, const Account& account) {
  return group.ena && group.l <= account.info.lvl && account.info.lvl <= group.lM;
}

bool IsRunning(const TimedGroup& group, int64_t time) {
  return TimeUtils::ReadUnixDate(group.sD) < time && time < TimeUtils::ReadUnixDate(group.eD);
}

// Whether the player takes part in the group's current run. If the group runs again later, he must join again.
bool IsLive(const TimedGroup& group, const EventProgress& progress) {
  // When the dates move on to a later run, `begun` lies before the new start, so the second test
  // fails for an entry of the former run.
  return IsRunning(group, EventTime()) && IsRunning(group, progress.begun);
}

// Uses the end that was stored on joining, so a new duration in the catalogue does not affect a
// run that has begun. The unused group gives both kinds the same call in the templates.
bool IsLive(const CircularGroup&, const EventProgress& progress) {
  return EventTime() < progress.ends;
}

// Pays the current step if the approval names exactly this step and this run. It does not ask
// whether the event is still running, so a reward that was reached can be claimed after the end.
template <class Group>
Code Claim(const Change& change, const std::optional<Group>& group, Progress& events, bool beginsAnew) {
  EventProgress* const progress = FindProgress(events, change.approval.subject);
  const bool isNext = progress && change.approval.items == std::vector{progress->step};
  // `period` must equal the time of joining. Otherwise a claim approved for a former run could pay
  // the same step number in a new one.
  if (!group || !isNext || progress->begun != change.approval.period) return Code::SYSTEM_ERROR;
  const auto step = CurrentStep(*group, *progress);
  if (!step || progress->value < step->cV) return Code::SYSTEM_ERROR;
  const auto reward = Reward::Read(RewardSource::GameEvent, step->vT, step->v, step->vC);
  if (reward) change.account.Give(*reward);
  // After this, the same approval no longer matches the current step, so it cannot pay twice.
  ++progress->step;
  // In circular groups, each step starts from zero. With 25 points and a step for 20, the 5 left
  // over are lost. In timed groups the points stay, so 260 points are enough for steps at 100 and
  // 250.
  if (beginsAnew) {
    progress->value = 0;
    progress->counts.clear();
  }
  return Code::NONE;
}

// --- counting

void Add(EventProgress& progress, const JSON_GameEventItem& task, int times) {
  int& count = progress.counts[task.i];
  if (count >= task.v) return;
  count = std::min(count + times, task.v);
  if (count == task.v) progress.value += task.r;
}

// Adds the player's actions to the progress of his running events. `timesOf` returns how often he has just done a task.
// `told` is the message to the client; each event whose progress has changed is added to it.
template <class Group>
void CountInEvents(Progress& events, const auto& find, const auto& tasksOf, const auto& timesOf,
                   std::optional<std::vector<gamelogic::GameEvent>>& told) {
  for (EventProgress& progress : events) {
    const std::optional<Group> group = find(progress.group);
    if (!group || !IsLive(*group, progress)) continue;
    bool isChanged = false;
    for (const int id : ReadIdList(tasksOf(*group, progress))) {
      const auto task = FindItem<JSON_GameEventItem>(CRCType::GAME_EVENT, id);
      const int times = task ? timesOf(*task) : 0;
      if (times > 0) Add(progress, *task, times);
      isChanged |= times > 0;
    }
    if (!isChanged) continue;
    // The list is created only when there is something to tell, so the field stays unset
    // otherwise.
    if (!told) told.emplace();
    told->push_back({.GroupId = progress.group, .Value = progress.value, .Data = progress.counts});
  }
}

// In a timed group, the tasks of the whole group count at any step. In a circular group, only
// those of the player's current step do.
void CountEvents(Account& account, const auto& timesOf, gamelogic::UserSaveData& changes) {
  CountInEvents<TimedGroup>(
      account.timedEvents, &FindTimed, [](const TimedGroup& group, const EventProgress&) { return group.eids; },
      timesOf, changes.GameEvents);
  const auto tasksOfStep = [](const CircularGroup& group, const EventProgress& progress) {
    const auto step = CurrentStep(group, progress);
    return step ? step->eids : std::string();
  };
  CountInEvents<CircularGroup>(account.circularEvents, &FindCircular, tasksOfStep, timesOf, changes.GameEventsCircular);
}

// Builds the reply for either kind. `addTime` fills in the one field that differs: the time of
// joining for timed groups, the end for circular ones.
template <class Reply>
Reply Shown(const Progress& events, const auto& addTime) {
  Reply reply;
  reply.result = true;
  for (const EventProgress& each : events) {
    auto& shown = reply.d.emplace_back();
    shown.gid = each.group;
    shown.s = each.step;
    shown.v = each.value;
    if (!each.counts.empty()) shown.d = ToJson(each.counts);
    addTime(each, shown);
  }
  return reply;
}

}  // namespace

// --- taking part

Code BeginEvent(const Change& change) {
  Progress& events = change.account.timedEvents;
  const auto group = FindTimed(change.approval.subject);
  if (!group || !IsFor(*group, change.account) || !IsRunning(*group, EventTime())) return Code::SYSTEM_ERROR;
  const EventProgress* const before = FindProgress(events, group->i);
  // Joining again would erase the old entry, so it is refused while the run is live or a reward is
  // still unclaimed.
  if (before && (IsLive(*group, *before) || HasRewardWaiting(*group, *before))) return Code::SYSTEM_ERROR;
  std::erase_if(events, [&](const EventProgress& each) { return each.group == group->i; });
  events.push_back({.group = group->i, .begun = EventTime()});
  return Code::NONE;
}

Code BeginCircularEvent(const Change& change) {
  Progress& events = change.account.circularEvents;
  const auto group = FindCircular(change.approval.subject);
  if (!group || !IsFor(*group, change.account)) return Code::SYSTEM_ERROR;
  // Groups with the same `gi` exclude one another. An entry whose group has left the catalogue
  // also matches, so that it is removed below. It does not block joining, because the loop skips
  // it.
  const auto isAlternative = [&](const EventProgress& each) {
    const auto other = FindCircular(each.group);
    return !other || other->gi == group->gi;
  };
  for (const EventProgress& each : events) {
    const auto other = FindCircular(each.group);
    if (other && isAlternative(each) && (IsLive(*other, each) || HasRewardWaiting(*other, each)))
      return Code::SYSTEM_ERROR;
  }
  // Runs only after the loop has found nothing to lose. Entries of groups with another `gi` stay.
  std::erase_if(events, isAlternative);
  events.push_back({.group = group->i, .begun = EventTime(), .ends = EventTime() + group->d});
  return Code::NONE;
}

Code ClaimEventStep(const Change& change) {
  return Claim(change, FindTimed(change.approval.subject), change.account.timedEvents, false);
}

Code ClaimCircularStep(const Change& change) {
  return Claim(change, FindCircular(change.approval.subject), change.account.circularEvents, true);
}

JSON_LocalUserTotalInfo::JSON_UserGameEventGroups EventsOf(const Account& account) {
  return Shown<JSON_LocalUserTotalInfo::JSON_UserGameEventGroups>(
      account.timedEvents, [](const EventProgress& each, auto& shown) { shown.at = each.begun; });
}

JSON_LocalUserTotalInfo::JSON_UserGameEventCircularGroups CircularEventsOf(const Account& account) {
  return Shown<JSON_LocalUserTotalInfo::JSON_UserGameEventCircularGroups>(
      account.circularEvents, [](const EventProgress& each, auto& shown) { shown.et = each.ends; });
}

// --- sources of progress

void CountForEvents(Account& account, const CountedActions& actions, gamelogic::UserSaveData& changes) {
  // The condition is read from the raw catalogue record of the task.
  const auto timesOf = [&](const JSON_GameEventItem& task) {
    return TimesOf(ItemRecord(CRCType::GAME_EVENT, task.i)["c"].Text(), actions);
  };
  CountEvents(account, timesOf, changes);
}

// One opened chest counts once for each task that asks for its type.
void CountChest(Account& account, ChestType type) {
  gamelogic::UserSaveData unsent;  // not sent, because the client loads its events again after opening a chest
  CountEvents(
      account, [type](const JSON_GameEventItem& task) { return task.sCt == static_cast<int>(type) ? 1 : 0; }, unsent);
}

}  // namespace backend
