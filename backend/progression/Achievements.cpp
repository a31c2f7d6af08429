/*
 * Keeps the player's count for each achievement and pays its reward once. Counting creates and
 * raises the entries in `account.achievements`, claiming marks a completed entry as paid, and a
 * comparison of two account states yields the entries to report. Catalogue records supply the
 * condition, the needed count and the reward.
 */
#include <algorithm>

#include "backend/accounts/Account.h"
#include "backend/progression/Counting.h"
#include "backend/progression/Progression.h"
#include "backend/rules/Catalogue.h"
#include "game/net/protocol/UserSaveData.h"
#include "game/records/ProgressionRecords.h"

using namespace engine;
using Code = ErrorInfo::CODE;

namespace backend {

namespace {

// Appends an entry with a zero count if there is none yet. The reference points into the vector,
// so it must not be used after another entry is appended.
JSON_BaseDataAchievement& ProgressOf(Account& account, int achievement) {
  const auto known = std::ranges::find(account.achievements, achievement, &JSON_BaseDataAchievement::i);
  return known == account.achievements.end() ? account.achievements.emplace_back(JSON_BaseDataAchievement{achievement})
                                             : *known;
}

}  // namespace

// Adds the actions to the player's achievements. An action counts for all grades of a medal at the same time.
void CountForAchievements(Account& account, const CountedActions& actions, gamelogic::UserSaveData& changes) {
  for (const Json& record : ItemRecords(CRCType::ACHIEVEMENT)) {
    // Actions done below the required level are not made up for later.
    if (!record["ena"].Bool() || account.info.lvl < record["ul"].Int()) continue;
    const std::string condition = record["c"].Text();
    const int times = TimesOf(condition, actions), needed = record["v"].Int();
    // This test comes before ProgressOf, so that untouched achievements get no entry.
    if (times == 0) continue;
    JSON_BaseDataAchievement& progress = ProgressOf(account, record["id"].Int());
    if (progress.c) continue;
    const bool isOfOneBattle = QuestConditions::Read(condition).Has(QuestExecutionRulesMask::WithinOneRound);
    // With a count of 4, 6 new times and 10 needed, a condition for one battle gives 6, the best
    // battle so far. Other conditions give 4 + 6 = 10. The cap at `needed` lets the next line test
    // for equality.
    progress.v = std::min(isOfOneBattle ? std::max(progress.v, times) : progress.v + times, needed);
    progress.c = progress.v == needed;
    if (!changes.Achievement) changes.Achievement.emplace();
    changes.Achievement->push_back({progress.i, progress.v, progress.c});
  }
}

Code ClaimAchievement(const Change& change) {
  Account& account = change.account;
  const int id = change.approval.subject;
  const std::vector<Json>& all = ItemRecords(CRCType::ACHIEVEMENT);
  const auto record = std::ranges::find(all, id, [](const Json& each) { return each["id"].Int(); });
  const auto progress = std::ranges::find(account.achievements, id, &JSON_BaseDataAchievement::i);
  // `c` means completed and `r` means paid, so a repeated claim is refused here.
  if (record == all.end() || progress == account.achievements.end() || !progress->c || progress->r)
    return Code::SYSTEM_ERROR;
  progress->r = true;
  const auto reward = Reward::Read(RewardSource::Achievement, (*record)["rT"].Int(), (*record)["r"].Int(), 1);
  if (reward) account.Give(*reward);
  return Code::NONE;
}

// Compares the counts only, so a claim, which changes just `r`, is not reported. An entry that is
// missing in `before` counts as changed.
std::vector<gamelogic::Achievement> ChangedAchievements(const Account& before, const Account& after) {
  std::vector<gamelogic::Achievement> changed;
  for (const JSON_BaseDataAchievement& each : after.achievements) {
    const auto old = std::ranges::find(before.achievements, each.i, &JSON_BaseDataAchievement::i);
    if (old == before.achievements.end() || old->v != each.v)
      changed.push_back({.ID = each.i, .Value = each.v, .Complete = each.c});
  }
  return changed;
}

}  // namespace backend
