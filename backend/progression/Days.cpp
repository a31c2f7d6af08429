/*
 * Sums up battle results per day in `account.days`, with the newest day last. It adds to the sums,
 * so a battle must be passed only once.
 */
#include "backend/accounts/Account.h"
#include "backend/progression/Progression.h"
#include "backend/rules/Documents.h"

namespace backend {

void CountDay(Account& account, const gamelogic::UserSaveData& battle) {
  constexpr size_t kMaxDays = 2;
  const int today = Today();
  if (account.days.empty() || account.days.back().day != today) account.days.push_back({.day = today});
  // Keeps the last two days with battles, which need not be consecutive. The reference below is
  // taken after this, because changing the vector would invalidate it.
  if (account.days.size() > kMaxDays) account.days.erase(account.days.begin());
  Account::Day& day = account.days.back();
  if (battle.MainStat) day.experience += battle.MainStat->Exp;
  if (!battle.PlayerStat) return;
  const auto add = [&](int& sum, const char* key) {
    if (const auto found = battle.PlayerStat->find(key); found != battle.PlayerStat->end())
      sum += found->second.Number<int>();
  };
  add(day.kills, "k");
  add(day.headShots, "hs");
  add(day.dominations, "dom");
  add(day.assists, "ka");
}

}  // namespace backend
