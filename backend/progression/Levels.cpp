/*
 * Confirms the level at the front of `account.events` and pays the rewards that the catalogue
 * lists for it.
 */
#include <algorithm>

#include "backend/accounts/Account.h"
#include "backend/progression/Progression.h"
#include "backend/rules/Catalogue.h"
#include "game/records/LevelRewards.h"
#include "game/records/ProgressionRecords.h"

using namespace engine;
using Code = ErrorInfo::CODE;

namespace backend {

// Pays the reward for a new level. Levels must be confirmed in ascending order.
Code ConfirmLevel(const Change& change) {
  Account& account = change.account;
  // Only the front entry can be confirmed. Once it is removed, a repeated request no longer
  // matches it.
  if (account.events.empty() || account.events.front().i != change.approval.subject) return Code::SYSTEM_ERROR;
  const int level = account.events.front().i;
  // Removed before the lookup, so that a level without a reward record does not block the levels
  // behind it.
  account.events.erase(account.events.begin());
  const std::vector<Json>& levels = ItemRecords(CRCType::NLVLREWARD);
  const auto record = std::ranges::find(levels, level, [](const Json& each) { return each["l"].Int(); });
  if (record == levels.end()) return Code::NONE;
  for (const Reward& reward : ReadLevelRewards({.l = level, .i = (*record)["i"].Text()})) account.Give(reward);
  return Code::NONE;
}

}  // namespace backend
