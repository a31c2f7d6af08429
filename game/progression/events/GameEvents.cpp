#include "game/progression/events/GameEvents.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/core/config/TimeUtils.h"
#include "game/core/config/UnixTime.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/BankGoods.h"

using namespace engine;

namespace {

template <class Record>
BaseEventGroupData ReadGroup(const Record& record) {
  BaseEventGroupData group{.ID = record.i, .IsEnabled = record.ena, .Level = record.l, .LevelMax = record.lM};
  for (const auto& step : record.il) group.RewardItems.emplace_back(step);
  std::ranges::stable_sort(group.RewardItems, {}, &GameEventReward::ConditionValue);
  return group;
}

}  // namespace

GameEventData::GameEventData(const JSON_GameEventItem& record)
    : ID(record.i),
      Value(record.v),
      Reward(record.r),
      Order(record.o),
      Term(Format("GameEvents/{0}", record.sn)),
      FakeChestType(ChestType{record.sCt}) {}

std::string GameEventData::ToString() const {
  return Format("[GameEventData] ID={0}, Value={1}, Reward={2}, Term={3}", ID, Value, Reward, Term);
}

GameEventReward::GameEventReward(const JSON_GameEventReward& record)
    : Index(record.ind),
      ConditionValue(record.cV),
      Reward(::Reward::Read(RewardSource::GameEvent, record.vT, record.v, record.vC)) {}

GameEventReward::GameEventReward(const JSON_GameEventCircularReward& record)
    : Index(record.ind),
      ConditionValue(record.cV),
      Reward(::Reward::Read(RewardSource::GameEvent, record.vT, record.v, record.vC)),
      EventIDs(ReadIdList(record.eids)) {}

bool BaseEventGroupData::IsAccessibleByLevel() const {
  return Level <= LocalUser::Level() && LocalUser::Level() <= LevelMax;
}

GameEventGroupData::GameEventGroupData(const JSON_GameEventGroupItem& record)
    : BaseEventGroupData(ReadGroup(record)),
      StartDate(TimeUtils::ReadUnixDate(record.sD)),
      EndDate(TimeUtils::ReadUnixDate(record.eD)),
      EventIDs(ReadIdList(record.eids)) {}

int64_t GameEventGroupData::TimeToEnd() const {
  return EndDate - UnixTime::CurrentPHPTime();
}

bool GameEventGroupData::IsAccesibleByTime() const {
  const int64_t now = UnixTime::CurrentPHPTime();
  return StartDate < now && now < EndDate;
}

GameEventCircularGroupData::GameEventCircularGroupData(const JSON_GameEventCircularGroupItem& record)
    : BaseEventGroupData(ReadGroup(record)), SubID(record.gi), Duration(record.d) {
  constexpr int kLastKillerChest = 100;
  if (ID > kLastKillerChest) Type = GroupType::ChainsQuest;
}

int UserGameEventGroup::ValueOf(int eventID) const {
  const auto value = EventValues.find(eventID);
  return value == EventValues.end() ? 0 : value->second;
}

std::string UserGameEventGroup::ToString() const {
  return Format("[UserGameEventGroup] GroupID={0}, Step={1}, Value={2}, EventValues.Count={3}", GroupID, Step, Value,
                EventValues.size());
}
