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

// Claims the bonus of a day. The next one becomes available when the next day begins.
Code ClaimDay(OwnSeason& bonus, int days) {
  constexpr int64_t kSecondsPerDay = 86'400;
  const int64_t now = Time::UtcMilliseconds() / 1000;
  if (now <= ParseNumber<int64_t>(bonus.d).value_or(0)) return Code::SYSTEM_ERROR;
  bonus.d = ToText((now / kSecondsPerDay + 1) * kSecondsPerDay);
  bonus.s = bonus.s % days + 1;
  return Code::NONE;
}

}  // namespace

bool UpdateSeasons(Account& account) {
  const size_t ended = std::erase_if(account.seasons, [](const OwnSeason& own) {
    if (own.sid == kDailyBonus) return false;
    const auto season = FindSeason(own.sid);
    return !season || season->sD != own.d || !IsRunning(season->sD, season->eD);
  });
  if (ended > 0) account.info.scur = 0;
  if (HasSeasonPass(account, kDailyBonus)) return ended > 0;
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
    if (const Code refusal = ClaimDay(*own, static_cast<int>(season->il.size())); refusal != Code::NONE) return refusal;
  } else {
    ++own->s;
  }
  if (const auto reward = Reward::Read(RewardSource::Season, step->vT, step->v, step->vC)) account.Give(*reward);
  return Code::NONE;
}

}  // namespace backend
