#include "game/progression/achievements/AchievementManager.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/storage/Preferences.h"
#include "game/core/AccountKey.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/platform/Analytic.h"
#include "game/profile/catalogue/BaseData.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/Rewards.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/WebQuery.h"
#include "game/progression/achievements/AchievementHelper.h"
#include "game/records/JsonRatings.h"
#include "game/records/ProgressionRecords.h"

using namespace engine;

std::string Achievement::Name() const {
  return Format("Achivements/ach{0}name", CodeID);
}

std::string Achievement::Description() const {
  return Format("Achivements/ach{0}desc", CodeID);
}

std::string Achievement::IconName() const {
  return Format("Achievement/{0}", SystemName);
}

bool Achievement::IsLocked() const {
  return !IsCompleted && LocalUser::Level() < UserLvl;
}

float Achievement::Progress() const {
  return static_cast<float>(Value) / static_cast<float>(std::max(MaxValue, 1));
}

void AchievementManager::InitBaseList(const JSON_ACHIEVEMENTS& json) {
  if (json.d.empty()) throw std::runtime_error("[AchievementManager] InitBaseList json is null or empty");
  _achievements.clear();
  for (const JSON_AchievementBase& record : json.d) {
    Achievement achievement{.ID = record.id,
                            .CodeID = ParseNumber<int64_t>(record.i).value_or(0),
                            .CodeSubID = record.g,
                            .Grade = record.l,
                            .UserLvl = record.ul,
                            .MaxValue = record.v,
                            .Enabled = record.ena,
                            .SystemName = record.sn};
    if (record.g == 0) {
      achievement.CodeSubID = achievement.CodeID / 100;
      achievement.Grade = static_cast<int>(achievement.CodeID % 10);
    }
    if (const auto reward = Reward::Read(RewardSource::Achievement, record.rT, record.r, 1)) {
      achievement.Reward = *reward;
    } else {
      Log::Error("[AchievementManager] Achievement {0} has the unknown reward {1}", record.id, record.rT);
    }
    _achievements.push_back(std::move(achievement));
  }
}

void AchievementManager::MergeUsersAchievementProgressesIntoBaseList(
    const std::vector<JSON_BaseDataAchievement>& progress) {
  for (const JSON_BaseDataAchievement& own : progress) {
    auto found = std::ranges::find(_achievements, own.i, &Achievement::ID);
    if (found == _achievements.end()) found = std::ranges::find(_achievements, own.i, &Achievement::CodeID);
    if (found == _achievements.end()) continue;
    found->Value = own.v;
    found->IsCompleted = own.c;
    found->HasTakenReward = own.r;
  }
}

void AchievementManager::Update(const std::vector<gamelogic::Achievement>& progress) {
  for (const gamelogic::Achievement& own : progress) {
    const auto found = std::ranges::find(_achievements, own.ID, &Achievement::ID);
    if (found == _achievements.end()) continue;
    found->Value = own.Value;
    const bool isNew = own.Complete && !found->IsCompleted;
    found->IsCompleted = own.Complete;
    if (!isNew) continue;
    Analytic::CompleteAchievement(own.ID);
    AchievementHelper::Instance().UnlockPlatformAchievement(own.ID);
  }
}

// --- the lists

const Achievement* AchievementManager::Find(int id) const {
  const auto found = std::ranges::find(_achievements, id, &Achievement::ID);
  return found == _achievements.end() ? nullptr : &*found;
}

std::vector<const Achievement*> AchievementManager::Select(bool (*isWanted)(const Achievement&)) const {
  std::vector<const Achievement*> selected;
  for (const Achievement& each : _achievements) {
    if (isWanted(each)) selected.push_back(&each);
  }
  return selected;
}

std::vector<const Achievement*> AchievementManager::SimpleActiveAchievements() const {
  return Select([](const Achievement& each) { return each.Enabled && !each.IsMedal() && !each.HasTakenReward; });
}

std::vector<const Achievement*> AchievementManager::CompleteSimpleAchievements() const {
  return Select([](const Achievement& each) {
    return each.Enabled && !each.IsMedal() && each.IsCompleted && each.HasTakenReward;
  });
}

std::vector<const Achievement*> AchievementManager::MedalsToTake() const {
  return Select([](const Achievement& each) { return each.IsMedal() && each.CanTakeReward(); });
}

std::vector<const Achievement*> AchievementManager::MedalsByGroups() const {
  std::vector<const Achievement*> medals = Select([](const Achievement& each) { return each.IsMedal(); });
  std::ranges::stable_sort(medals, {}, [](const Achievement* each) { return std::pair(each->CodeSubID, each->Grade); });
  std::vector<const Achievement*> shown;
  for (const Achievement* each : medals) {
    const bool isBehindOpenOne =
        !shown.empty() && shown.back()->CodeSubID == each->CodeSubID && !shown.back()->IsCompleted;
    if (!isBehindOpenOne) shown.push_back(each);
  }
  return shown;
}

void AchievementManager::GetUserMedals(int userID, Callback<const std::vector<const Achievement*>*> done) {
  const auto onReply = [this, done](const JSON_UserMedals* reply) {
    if (!reply || !reply->result) return done(nullptr);
    std::vector<const Achievement*> medals;
    for (const int id : reply->d) {
      const Achievement* const medal = Find(id);
      if (medal && medal->IsMedal()) medals.push_back(medal);
    }
    done(&medals);
  };
  const std::string url = WebUrls::GetUrl(UrlType::GET_USER_MEDALS, "&id={0}", userID);
  AskWebServer<JSON_UserMedals>(Ajax::GetRequest(url), {this, onReply});
}

int AchievementManager::RewardsCount() const {
  return static_cast<int>(
      Select([](const Achievement& each) { return !each.IsMedal() && each.CanTakeReward(); }).size());
}

namespace {

std::string SeenLevelKey() {
  return AccountKey::Of(Format("AchivmentsLevel_USER_ID={0}", LocalUser::UserID()));
}

}  // namespace

int AchievementManager::GetNewSimpleAchievementsCount() const {
  if (Preferences::GetInt(SeenLevelKey()) >= LocalUser::Level()) return 0;
  return static_cast<int>(std::ranges::count(SimpleActiveAchievements(), LocalUser::Level(), &Achievement::UserLvl));
}

void AchievementManager::SetInspectedNewSimpleAchievments() {
  if (Preferences::GetInt(SeenLevelKey()) < LocalUser::Level()) Preferences::SetInt(SeenLevelKey(), LocalUser::Level());
}

// --- the rewards

bool AchievementManager::GetAchievementReward(int id, Callback<bool> done) {
  const Achievement* const achievement = Find(id);
  if (!achievement || !achievement->CanTakeReward()) return false;
  const Purchase claim{.url = WebUrls::GetUrl(UrlType::GET_ACHIEVEMENT_REWARD_URL, "&id={0}", id),
                       .operation = &GMNetworkManager::CompleteAchievement};
  return claim.Start({this, [this, id, done](const Purchase::Reply& reply) {
                        const auto taken = std::ranges::find(_achievements, id, &Achievement::ID);
                        if (reply.IsAccepted() && taken != _achievements.end()) {
                          taken->HasTakenReward = true;
                          Rewards::Grant(taken->Reward, RewardSource::Achievement);
                          OnAchievementRewardTaken(*taken);
                        }
                        done(reply.IsAccepted());
                      }});
}

// --- subscriptions to changes of the player's progress

namespace {

void ReadProgress() {
  AchievementManager::Instance().MergeUsersAchievementProgressesIntoBaseList(BaseData::Instance().UserAchievements);
}
[[maybe_unused]] const bool readsProgress = (BaseData::Instance().OnBaseDataInited.Add(&ReadProgress), true);

[[maybe_unused]] const Subscription battlesSubscription =
    GMNetworkManager::OnApplySave.Add([](const gamelogic::UserSaveData& data) {
      if (data.Achievement) AchievementManager::Instance().Update(*data.Achievement);
    });

}  // namespace
