/*
 * Combines the quest ids and states of the profile with the quest catalogue and the progress
 * stored on the device, and counts the player's actions for the current quest. InitBaseList() must
 * run before InitTodayQuests(), which looks up each id in the catalogue. The current quest is
 * found anew from the states on each call, so marking a quest as rewarded is enough to move on to
 * the next. Replies from the server can arrive after a new profile has replaced the list, so their
 * handlers keep copies or ids and search the list again.
 */
#include "game/progression/quests/DailyQuestsManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/storage/Preferences.h"
#include "engine/web/Http.h"
#include "game/core/AccountKey.h"
#include "game/core/config/UnixTime.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/platform/ADSManager.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/Rewards.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/ProfileParts.h"
#include "game/records/JsonLocalUser.h"
#include "game/records/ProgressionRecords.h"

using namespace engine;

namespace {

// Static, because the first profile arrives before any code uses the manager.
[[maybe_unused]] const Subscription questsSubscription = ProfileParts::OnQuests.Add(
    [](const JSON_Quests& quests) { DailyQuestsManager::Instance().InitTodayQuests(quests); });

// The key has no date, so the same quest on a later day finds the old value unless it is deleted.
std::string ValueKey(int questID) {
  return AccountKey::Of(Format("QuestValue__{0}_{1}", LocalUser::UserID(), questID));
}

}  // namespace

// --- a quest

Quest::Quest(const JSON_QuestBase& record)
    : QuestConditions(Read(record.c)),
      ID(record.i),
      TargetValue(record.v),
      Reward(::Reward::Read(RewardSource::Quest, record.rT, record.rV, 1)),
      Title(Format("DailyContract/DC{0}_title", record.i)),
      Description(Format("DailyContract/DC{0}", record.i)) {}

std::string Quest::ToString() const {
  return Format("[Quest] ID={0}, QuestType={1}, MaxValue={2}", ID, QuestType, TargetValue);
}

ChestType ActiveQuest::RewardChest() const {
  return Reward && Reward->kind == ::Reward::Kind::Chest ? Reward->Chest() : ChestType::NONE;
}

// --- the quests of the day

void DailyQuestsManager::InitBaseList(const JSON_CONTRACTS& quests) {
  if (quests.d.empty()) Log::Error("[QuestManager.InitBaseList(...)] jsonQuests is null or empty");
  _allQuests = {quests.d.begin(), quests.d.end()};

  const auto countPurchases = [this](auto& onBought) {
    // Removing the receiver first keeps a repeated InitBaseList() from counting each purchase
    // twice.
    onBought.RemoveReceiver(*this);
    onBought.Add(this, [this](CCItem& item, bool isBought) {
      if (isBought) Process({.Type = QuestType::Buy, .ItemType = item.ItemType(), .ItemID = item.ItemID});
    });
  };
  countPurchases(ShopManager::Instance().OnBuyWeaponRequestDone);
  countPurchases(ShopManager::Instance().OnBuyWearRequestDone);
}

const Quest* DailyQuestsManager::FindQuestTemplateByID(int questID) const {
  const auto found = std::ranges::find(_allQuests, questID, &Quest::ID);
  if (found != _allQuests.end()) return &*found;
  Log::Error("Can`t find quest template with id = {0}", questID);
  return nullptr;
}

void DailyQuestsManager::InitTodayQuests(const JSON_Quests& quests) {
  _timeWhenNewQuestWillBeAvailable = quests.nT;
  _timeWhenAllQuestsWillBeUpdated = quests.eT;
  const std::string dayKey = AccountKey::Of(Format("TimeWhenAllQuestsWillBeUpdated_{0}", LocalUser::UserID()));
  const std::string day = ToText(quests.eT);
  // The end time identifies the day. It must be compared before the next line overwrites it. If
  // nothing is stored yet, there is no earlier day to compare with, and the stored progress is
  // kept.
  const bool isNewDay = Preferences::Has(dayKey) && Preferences::GetString(dayKey) != day;
  Preferences::SetString(dayKey, day);

  _todayQuests.clear();
  const std::pair<int, int> slots[] = {{quests.c1, quests.cs1}, {quests.c2, quests.cs2}, {quests.c3, quests.cs3}};
  for (int index = 0; index < std::ssize(slots); ++index) {
    const auto [id, state] = slots[index];
    // Id 0 marks an empty slot. The others keep their slot number: if only the second slot is
    // empty, the list holds the indices 0 and 2. This is why GetQuestByIndex() searches instead of
    // using the index as a position.
    const Quest* const questTemplate = id == 0 ? nullptr : FindQuestTemplateByID(id);
    if (!questTemplate) continue;
    if (isNewDay) Preferences::Delete(ValueKey(id));
    _todayQuests.push_back(
        {*questTemplate, index, Preferences::GetInt(ValueKey(id)), static_cast<ActiveQuest::QuestState>(state)});
  }
  OnTodayQuestDataUpdatedEvent();
}

ActiveQuest* DailyQuestsManager::Current() {
  // The cast is valid because this method is not const, so the quests in _todayQuests are not
  // const either.
  return const_cast<ActiveQuest*>(GetCurrentQuest());
}

const ActiveQuest* DailyQuestsManager::GetCurrentQuest() const {
  // A completed quest stays InProgress until its reward is claimed, so it remains the current one
  // and the next slot has to wait.
  const auto found = std::ranges::find(_todayQuests, ActiveQuest::QuestState::InProgress, &ActiveQuest::State);
  return found == _todayQuests.end() ? nullptr : &*found;
}

const ActiveQuest* DailyQuestsManager::GetQuestByIndex(int index) const {
  const auto found = std::ranges::find(_todayQuests, index, &ActiveQuest::Index);
  return found == _todayQuests.end() ? nullptr : &*found;
}

bool DailyQuestsManager::CanDoCurrentQuest() const {
  // The comparison is strict: with a start time of 1000, the quest counts actions from 1001.
  return _timeWhenNewQuestWillBeAvailable < UnixTime::CurrentPHPTime();
}

// If slot 1 is current, slot 0 is Rewarded and slot 2 is Locked. Without a current quest, each
// quest in the list is Rewarded. An empty slot is Locked while there is a current quest, and None
// otherwise. Done is tested before the pause, so a completed quest is not shown as Delayed.
QuestViewState DailyQuestsManager::StateOf(int index) const {
  const ActiveQuest* const current = GetCurrentQuest();
  const ActiveQuest* const quest = GetQuestByIndex(index);
  if (!quest) return current ? QuestViewState::Locked : QuestViewState::None;
  if (!current || index < current->Index) return QuestViewState::Rewarded;
  if (index > current->Index) return QuestViewState::Locked;
  if (quest->IsCompleted()) return QuestViewState::Done;
  return CanDoCurrentQuest() ? QuestViewState::InProgress : QuestViewState::Delayed;
}

// Two seconds are added, because the client's clock may be ahead of the server's.
int64_t DailyQuestsManager::SecLeftToNextQuest() const {
  return _timeWhenNewQuestWillBeAvailable - UnixTime::CurrentPHPTime() + 2;
}

int64_t DailyQuestsManager::SecLeftToAllQuestsUpdating() const {
  return _timeWhenAllQuestsWillBeUpdated - UnixTime::CurrentPHPTime() + 2;
}

void DailyQuestsManager::UpdateIfOver() {
  // A completed quest can still be claimed after its day, but only until the new quests replace it.
  if (const ActiveQuest* const current = GetCurrentQuest(); current && current->IsCompleted()) return;
  // With an end time of 1000, the first request leaves at 1003, when the remaining time is -1. The
  // stored end time prevents another request every second; a profile with a new end time allows
  // the next one.
  if (SecLeftToAllQuestsUpdating() >= 0 || _requestedUpdateTime == _timeWhenAllQuestsWillBeUpdated) return;
  _requestedUpdateTime = _timeWhenAllQuestsWillBeUpdated;
  GMNetworkManager::Instance().ReloadProfile();
}

// --- counting

void DailyQuestsManager::SetValue(ActiveQuest& quest, int value) {
  // Changes the quest and the stored value together. The quest may be a copy outside _todayQuests,
  // because the key depends only on its id and the user.
  quest.CurrentValue = value;
  if (value == 0) {
    Preferences::Delete(ValueKey(quest.ID));
  } else {
    Preferences::SetInt(ValueKey(quest.ID), value);
  }
}

void DailyQuestsManager::Process(const PlayerAction& action, int valueToAdd) {
  ActiveQuest* const quest = Current();
  if (!quest || !CanDoCurrentQuest() || quest->IsCompleted() || !quest->Accepts(action)) return;
  // The sum is not limited to the target: 9 of 10 plus 3 gives 12. After that, IsCompleted() stops
  // the counting.
  SetValue(*quest, quest->CurrentValue + valueToAdd);
  OnQuestProgressChangedEvent(*quest);
}

void DailyQuestsManager::OnBattleEnd(const PlayerAction& result) {
  ActiveQuest* const quest = Current();
  // A quest that reached its target during the battle is left alone here, so the resets below
  // cannot take a finished quest away.
  if (!quest || !CanDoCurrentQuest() || quest->IsCompleted()) return;
  // Example: a Straight quest for Win stands at 2. A Lose sets it to 0, while a Win keeps the 2
  // for Process() to build on. With GameType None, no result breaks the series.
  const bool isRowBroken = quest->QuestType == QuestType::GameMode && quest->Has(QuestExecutionRulesMask::Straight) &&
                           quest->GameType != QuestGameType::None && quest->GameType != result.GameType;
  // The reset comes before Process(), so that this battle's own result can still count, starting
  // from 0.
  if (isRowBroken || quest->Has(QuestExecutionRulesMask::WithinOneRound)) SetValue(*quest, 0);
  Process(result);
}

void DailyQuestsManager::OnUserLeftBattle() {
  ActiveQuest* const quest = Current();
  if (!quest || !CanDoCurrentQuest() || quest->IsCompleted()) return;
  // Leaving does not break a Straight series; only progress that must be made within one battle is
  // lost.
  if (quest->Has(QuestExecutionRulesMask::WithinOneRound)) SetValue(*quest, 0);
}

// --- requests to the servers

void DailyQuestsManager::CompleteAndTakeReward(const ActiveQuest& quest) {
  // The quest is copied, because the reference may point into _todayQuests, which a new profile
  // can replace before the reply. The lambda is mutable because it updates this copy.
  const auto onReply = [this, claimed = quest](const Purchase::Reply& reply) mutable {
    if (!reply.IsAccepted()) {
      Log::Error("[DailyQuestsManager.CompleteAndTakeReward] Response is null or false! response={0}", reply.text);
      return OnQuestCompleted(claimed, false);
    }
    const auto questReply = reply.As<JSON_CompleteQuestResponse>();
    // The reward named in the reply replaces the catalogue's, so the receivers of OnQuestCompleted
    // see what was granted.
    claimed.Reward = ::Reward::Read(RewardSource::Quest, questReply.rT, questReply.rV, 1);
    if (claimed.Reward) {
      Rewards::Grant(*claimed.Reward, RewardSource::Quest);
    } else {
      Log::Error("[QuestsManager.AddContractReward] Unknown reward RewardType={0}, RewardValue={1}", questReply.rT,
                 questReply.rV);
    }
    SetValue(claimed, 0);
    claimed.State = ActiveQuest::QuestState::Rewarded;
    _timeWhenNewQuestWillBeAvailable = questReply.nT;
    // If the quest is no longer in the list, the reward is still granted and only the list stays
    // as it is.
    const auto ownQuest = std::ranges::find(_todayQuests, claimed.ID, &ActiveQuest::ID);
    if (ownQuest != _todayQuests.end()) *ownQuest = claimed;
    OnTodayQuestDataUpdatedEvent();
    OnQuestCompleted(claimed, true);
  };
  // Slots count from 0 here and from 1 in the request: slot 0 is sent as ind=1.
  Purchase{.url = WebUrls::GetUrl(UrlType::QUEST_COMPLETE_URL, Format("&ind={0}", quest.Index + 1))}.Start(
      {this, onReply});
}

void DailyQuestsManager::ChangeQuest() {
  ADSManager::Show(ADSType::ChangeContract,
                   {this, [this](ShowResult result, const std::string& zone, const std::string& source) {
                      if (result == ShowResult::Finished) RequestAnother(zone, source);
                    }});
}

void DailyQuestsManager::RequestAnother(const std::string& zone, const std::string& source) {
  // Looked up only now, because the list may have changed while the advert was running.
  const ActiveQuest* const current = GetCurrentQuest();
  if (!current) return;
  const auto onReply = [this, old = *current](const Purchase::Reply& reply) {
    const auto ownQuest = std::ranges::find(_todayQuests, old.ID, &ActiveQuest::ID);
    // A refusal and an id that the catalogue does not contain both give null, and the old quest
    // then stays.
    const Quest* const other =
        reply.IsAccepted() ? FindQuestTemplateByID(reply.As<JSON_ChangeQuestResponse>().id) : nullptr;
    if (!other || ownQuest == _todayQuests.end()) {
      Log::Error("[DailyQuestsManager.ChangeQuest] error={0}", reply.text);
      return OnQuestChanged(old, false);
    }
    // The key depends on the quest's id, which the assignment below changes. This call deletes the
    // value of the old quest, and the call after it deletes any value left from an earlier day
    // with the new one.
    SetValue(*ownQuest, 0);
    *ownQuest = {*other, old.Index, 0, ActiveQuest::QuestState::InProgress};
    SetValue(*ownQuest, 0);
    OnQuestChanged(*ownQuest, true);
  };
  const std::string query =
      Format("&ind={0}&ads={1}&adsT={2}", current->Index + 1, Http::Encode(zone), Http::Encode(source));
  Purchase{.url = WebUrls::GetUrl(UrlType::QUEST_CHANGE_URL, query)}.Start({this, onReply});
}

void DailyQuestsManager::SendAddQuestProgress() {
  const ActiveQuest* const current = GetCurrentQuest();
  if (!current) return;
  const auto onReply = [this, id = current->ID](const Purchase::Reply& reply) {
    ActiveQuest* const quest = Current();
    // The point belongs to the quest for which the advert was started. If another quest is current
    // by now, it is not counted.
    if (!quest || quest->ID != id || !reply.IsAccepted()) return;
    // Adds the point directly, because Process() would need an action that meets the quest's
    // conditions.
    SetValue(*quest, quest->CurrentValue + 1);
    OnQuestProgressChangedEvent(*quest);
  };
  ADSManager::Show(
      ADSType::T15,
      {this, [=, this](ShowResult result, const std::string&, const std::string& source) {
         // The point is requested only if the advert was watched to its end.
         if (result != ShowResult::Finished) return;
         const std::string query = Format("&adsT={0}", Http::Encode(source));
         Purchase{.url = WebUrls::GetUrl(UrlType::ADS_ADD_DAILY_QUEST_PROGRESS, query)}.Start({this, onReply});
       }});
}
