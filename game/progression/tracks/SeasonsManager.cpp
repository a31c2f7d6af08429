#include "game/progression/tracks/SeasonsManager.h"

#include <algorithm>
#include <map>

#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/base/Time.h"
#include "game/core/config/TimeUtils.h"
#include "game/core/config/UnixTime.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/platform/Analytic.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/Rewards.h"
#include "game/profile/items/CCItem.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/ProfileParts.h"
#include "game/progression/tracks/GroupedSeasonPass.h"
#include "game/records/ProgressionRecords.h"

using namespace engine;
using RewardItem = SeasonData::RewardItem;

namespace {

SeasonData ReadSeason(const JSON_SeasonData& json) {
  SeasonData season{.ID = json.i,
                    .GroupID = json.gid,
                    .StartDate = TimeUtils::ReadUnixDate(json.sD),
                    .EndDate = TimeUtils::ReadUnixDate(json.eD),
                    .IsEnabled = json.ena,
                    .Cost = ToShopCost(json.sc)};
  for (const JSON_SeasonItem& step : json.il) {
    const auto reward = Reward::Read(RewardSource::Season, step.vT, step.v, step.vC);
    if (!reward)
      Log::Error("[SeasonsManager] Step {0} of season {1} has the unknown reward {2}", step.ind, json.i, step.vT);
    season.RewardItems.push_back({step.ind, step.cV, reward.value_or(Reward())});
  }
  std::ranges::sort(season.RewardItems, {}, &RewardItem::StepIndex);
  return season;
}

const RewardItem* FindStepByIndex(const SeasonData& season, int number) {
  const auto step = std::ranges::find(season.RewardItems, number, &RewardItem::StepIndex);
  return step == season.RewardItems.end() ? nullptr : &*step;
}

const RewardItem* FindStepByReward(const SeasonData& season, const CCItem& item) {
  const auto step = std::ranges::find_if(
      season.RewardItems, [&](const RewardItem& each) { return each.reward.IsItem(item.ItemType(), item.ItemID); });
  return step == season.RewardItems.end() ? nullptr : &*step;
}

}  // namespace

bool SeasonData::IsAccesibleByTime() const {
  const int64_t now = UnixTime::CurrentPHPTime();
  return StartDate < now && now < EndDate;
}

int SeasonData::GetLostRewardIndex() const {
  for (int number = 1; number <= std::ssize(RewardItems); ++number) {
    if (!FindStepByIndex(*this, number)) return number;
  }
  return -1;
}

void SeasonsManager::Init(const JSON_SEASONS& json) {
  _seasons.clear();
  std::ranges::transform(json.d, std::back_inserter(_seasons), &ReadSeason);
}

const SeasonData* SeasonsManager::Get(int seasonID) const {
  const auto season = std::ranges::find(_seasons, seasonID, &SeasonData::ID);
  return season == _seasons.end() ? nullptr : &*season;
}

const SeasonsManager::UserSeason* SeasonsManager::GetUserSeason(int seasonID) {
  const std::vector<UserSeason>& all = ProfileParts::Seasons();
  const auto season = std::ranges::find(all, seasonID, &UserSeason::sid);
  return season == all.end() ? nullptr : &*season;
}

std::vector<GroupedSeasonPass> SeasonsManager::GroupedPasses() const {
  std::map<int, std::vector<const SeasonData*>> groups;
  std::vector<int> order;  // group ids in the order of the document
  for (const SeasonData& season : _seasons) {
    if (season.GroupID < 1 || !season.IsEnabled || !season.IsAccesibleByTime()) continue;
    if (groups[season.GroupID].empty()) order.push_back(season.GroupID);
    groups[season.GroupID].push_back(&season);
  }
  std::vector<GroupedSeasonPass> passes;
  for (const int group : order) {
    const std::vector<const SeasonData*>& lines = groups[group];
    if (lines.size() == 2) {
      passes.emplace_back(*lines[0], *lines[1]);
    } else {
      Log::Error("[SeasonsManager] The season group {0} has not two lines", group);
    }
  }
  return passes;
}

std::optional<GroupedSeasonPass> SeasonsManager::CurrentPass() const {
  std::vector<GroupedSeasonPass> passes = GroupedPasses();
  return passes.empty() ? std::nullopt : std::optional(std::move(passes.front()));
}

// --- the daily bonus

const RewardItem* SeasonsManager::DailyBonus() const {
  const SeasonData* const season = Get(DAILY_REWARD_SEASON_ID);
  const UserSeason* const bonus = GetUserSeason(DAILY_REWARD_SEASON_ID);
  const bool isOpen = season && bonus && ParseNumber<int64_t>(bonus->d).value_or(0) < UnixTime::CurrentPHPTime();
  return isOpen ? FindStepByIndex(*season, bonus->s) : nullptr;
}

bool SeasonsManager::TakeDailyBonusStepReward(Callback<bool> done) {
  const RewardItem* const step = DailyBonus();
  if (!step) return false;
  const UserSeason bonus = *GetUserSeason(DAILY_REWARD_SEASON_ID);
  const int days = static_cast<int>(Get(DAILY_REWARD_SEASON_ID)->RewardItems.size());
  const Purchase claim{.url = WebUrls::GetUrl(UrlType::DAILY_BONUS_COMPLETE),
                       .operation = &GMNetworkManager::CompleteSeasonItem};
  return claim.Start({this, [=, reward = step->reward](const Purchase::Reply& reply) {
                        if (reply.IsAccepted()) {
                          // The reply to a claim just before midnight may arrive on the next day.
                          const int64_t time = reply.As<JSON_StepReward>().t;
                          ProfileParts::SetUserSeason(
                              bonus.AfterDailyClaim(time > 0 ? time : UnixTime::CurrentPHPTime(), days));
                          Rewards::Grant(reward, RewardSource::Season);
                        }
                        done(reply.IsAccepted());
                      }});
}

int SeasonsManager::GetDailyStepWithReward(const CCItem& item) const {
  const SeasonData* const season = Get(DAILY_REWARD_SEASON_ID);
  const RewardItem* const step = season ? FindStepByReward(*season, item) : nullptr;
  return step ? step->StepIndex : -1;
}

// --- passes

bool SeasonsManager::ActivateSeasonPass(const SeasonData& season, Callback<bool> done) {
  if (season.GroupID < 1) {
    Log::Error("[SeasonsManager.ActivateSeasonPass] This is not a group season pass! ID={0}, GroupID={1}", season.ID,
               season.GroupID);
    return false;
  }
  const bool isPaid = season.Cost && *season.Cost != ShopCost();
  const Purchase purchase{.url = WebUrls::GetUrl(UrlType::ACTIVATE_SEASON_PASS, "&id={0}", season.ID),
                          .price = season.Cost.value_or(ShopCost()),
                          .name = isPaid ? Format("Seasons/name_{0}", season.ID) : "",
                          .rarity = ItemRarityType::EPIC,  // a season has no rarity; this one shows the name in gold
                          .isQuiet = !isPaid,
                          .showsWaitingPopup = isPaid};
  return purchase.Start({this, [=, id = season.ID](const Purchase::Reply& reply) {
                           if (reply.IsAccepted()) {
                             // Opening a season deletes the points of the previous one. The reply contains the new
                             // number of points.
                             LocalUser::UpdateSeasonsPointAfterSeasonActivation(reply.As<JSON_ActivateSeasonData>());
                             ProfileParts::SetUserSeason({.sid = id, .s = 1});
                             GMNetworkManager::Instance().ReloadProfile();
                             if (isPaid) Analytic::BuyBattlePass();
                           }
                           done(reply.IsAccepted());
                         }});
}

void SeasonsManager::JoinSeason() {
  const auto pass = CurrentPass();
  if (!pass || pass->IsOpened() || LocalUser::Level() < AccessLimiter::kSeasonPassLevel) {
    _joinPauseSeconds = 1;
    return;
  }
  if (Time::Now() < _nextJoinTime) return;
  // The server refuses if the season has not begun on its clock, which may be behind the client's. Double the pause
  // after each refusal, because the client then also reloads the profile.
  _nextJoinTime = Time::Now() + _joinPauseSeconds;
  _joinPauseSeconds *= 2;
  ActivateSeasonPass(*pass->Common);
}

bool SeasonsManager::TakeSeasonPassStepReward(const SeasonData& season, Callback<std::optional<Reward>> done) {
  const UserSeason* const own = GetUserSeason(season.ID);
  const RewardItem* const step = own ? FindStepByIndex(season, own->s) : nullptr;
  if (!step || LocalUser::SeasonPoints() < step->NeededSeasonPointsCount) return false;
  UserSeason next = *own;
  ++next.s;
  const Purchase claim{.url = WebUrls::GetUrl(UrlType::COMPLETE_SEASON_PASS_STEP, "&sid={0}&st={1}", season.ID, own->s),
                       .operation = &GMNetworkManager::CompleteSeasonItem};
  return claim.Start({this, [=, reward = step->reward](const Purchase::Reply& reply) {
                        if (!reply.IsAccepted()) return done(std::nullopt);
                        ProfileParts::SetUserSeason(next);
                        done(Rewards::GrantStep(reward, RewardSource::Season, reply));
                      }});
}

bool SeasonsManager::IsRewardExistInUserSeasonPass(const CCItem& item) const {
  const auto pass = CurrentPass();
  return pass && (FindStepByReward(*pass->Common, item) || FindStepByReward(*pass->Legendary, item));
}
