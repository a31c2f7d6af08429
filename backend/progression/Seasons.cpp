#include <algorithm>

#include "backend/accounts/Account.h"
#include "backend/progression/Progression.h"
#include "backend/rules/Catalogue.h"
#include "backend/rules/Documents.h"
#include "engine/base/Parse.h"
#include "engine/base/Time.h"
#include "game/records/ProgressionRecords.h"

using namespace engine;
using Code = ErrorInfo::CODE;

namespace backend {

namespace {

using OwnSeason = JSON_LocalUserTotalInfo::JSON_UserSeason;

std::optional<JSON_SeasonData> FindSeason(int id) {
  return FindItem<JSON_SeasonData>(CRCType::SEASON, id);
}

// `time` is the Unix time of the claim. The game-logic server may receive a claim only after midnight, and the bonus of
// that day must remain available.
Code ClaimDay(OwnSeason& bonus, int64_t time, int days) {
  if (time <= ParseNumber<int64_t>(bonus.d).value_or(0)) return Code::SYSTEM_ERROR;
  bonus = bonus.AfterDailyClaim(time, days);
  return Code::NONE;
}

// Makes the daily bonus available if its next day is more than two days ahead. The computer's clock was wrong then,
// when the player claimed the last one.
bool RepairDailyBonus(OwnSeason& bonus) {
  constexpr int64_t kTwoDays = 2 * 86'400;
  if (ParseNumber<int64_t>(bonus.d).value_or(0) <= Time::UtcMilliseconds() / 1000 + kTwoDays) return false;
  bonus.d = "0";
  return true;
}

bool IsPassValid(const OwnSeason& pass) {
  const auto season = FindSeason(pass.sid);
  return season && season->sD == pass.d && backend::IsRunning(season->sD, season->eD);
}

}  // namespace

bool UpdateSeasons(Account& account) {
  constexpr size_t kMaxEndedSeasons = 8;
  const auto isOver = [](const OwnSeason& own) { return own.sid != kDailyBonus && !IsPassValid(own); };
  Account::EndedSeason ended;
  std::ranges::copy_if(account.seasons, std::back_inserter(ended.passes), isOver);
  std::erase_if(account.seasons, isOver);
  if (!ended.passes.empty()) ended.points = std::exchange(account.info.scur, 0);

  std::vector<Account::EndedSeason>& kept = account.endedSeasons;
  // Migration: older versions kept only one season.
  if (!account.endedSeason.passes.empty()) kept.push_back(std::exchange(account.endedSeason, {}));
  const auto running = std::ranges::find_if(
      kept, [](const Account::EndedSeason& each) { return std::ranges::all_of(each.passes, &IsPassValid); });
  const bool hasChanged = running != kept.end() || !ended.passes.empty();
  if (running != kept.end()) {
    std::ranges::copy(running->passes, std::back_inserter(account.seasons));
    account.Earn({.SCost = static_cast<uint32_t>(running->points)});
    kept.erase(running);
  }
  if (!ended.passes.empty()) kept.push_back(std::move(ended));
  if (kept.size() > kMaxEndedSeasons) kept.erase(kept.begin());

  const auto bonus = std::ranges::find(account.seasons, kDailyBonus, &OwnSeason::sid);
  if (bonus != account.seasons.end()) return RepairDailyBonus(*bonus) || hasChanged;
  account.seasons.push_back({.sid = kDailyBonus, .s = 1, .d = "0"});
  return true;
}

bool HasSeasonPass(const Account& account, int season) {
  return std::ranges::count(account.seasons, season, &OwnSeason::sid) > 0;
}

bool HasAnySeasonPass(const Account& account) {
  return std::ranges::any_of(account.seasons, [](const OwnSeason& own) { return own.sid != kDailyBonus; });
}

Code GiveSeasonPass(Account& account, int id) {
  const auto season = FindSeason(id);
  if (!season || season->gid <= 0 || !season->ena || !IsRunning(season->sD, season->eD)) return Code::SYSTEM_ERROR;
  UpdateSeasons(account);  // the player may have this pass already, see Account::EndedSeason
  if (!HasSeasonPass(account, id)) account.seasons.push_back({.sid = id, .s = 1, .d = season->sD});
  return Code::NONE;
}

Code BuySeasonPass(Account& account, int id) {
  constexpr int kNeededLevel = 3;
  UpdateSeasons(account);  // clears the points of the previous season
  if (HasSeasonPass(account, id)) return Code::NONE;
  if (account.info.lvl < kNeededLevel) return Code::YOUR_LEVEL_IS_NOT_ENOUGH;
  const auto season = FindSeason(id);
  if (season && season->sc && !account.Pay(season->sc->ToShopCost())) return Code::MISSING_MONEY;
  return GiveSeasonPass(account, id);
}

Code ClaimSeasonStep(const Change& change) {
  Account& account = change.account;
  const int number = change.approval.items.at(0);
  const auto own = std::ranges::find(account.seasons, change.approval.subject, &OwnSeason::sid);
  const auto season = FindSeason(change.approval.subject);
  if (!season || own == account.seasons.end() || own->s != number) return Code::SYSTEM_ERROR;
  const auto step = std::ranges::find(season->il, number, &JSON_SeasonItem::ind);
  if (step == season->il.end() || account.info.scur < step->cV) return Code::SYSTEM_ERROR;
  if (own->sid == kDailyBonus) {
    if (const Code refusal = ClaimDay(*own, change.approval.period, static_cast<int>(season->il.size()));
        refusal != Code::NONE)
      return refusal;
  } else {
    ++own->s;
  }
  if (const auto reward = Reward::Read(RewardSource::Season, step->vT, step->v, step->vC)) account.Give(*reward);
  return Code::NONE;
}

}  // namespace backend
