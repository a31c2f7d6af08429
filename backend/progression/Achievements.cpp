#include <algorithm>

#include "backend/Account.h"
#include "backend/Catalogue.h"
#include "backend/progression/Progression.h"
#include "game/records/ProgressionRecords.h"

using namespace engine;
using Code = ErrorInfo::CODE;

namespace backend {

Code ClaimAchievement(const Change& change) {
  Account& account = change.account;
  const int id = change.approval.subject;
  const std::vector<Json>& all = ItemRecords(CRCType::ACHIEVEMENT);
  const auto record = std::ranges::find(all, id, [](const Json& each) { return each["id"].Int(); });
  const auto progress = std::ranges::find(account.achievements, id, &JSON_BaseDataAchievement::i);
  if (record == all.end() || progress == account.achievements.end() || !progress->c || progress->r)
    return Code::SYSTEM_ERROR;
  progress->r = true;
  const auto reward = Reward::Read(RewardSource::Achievement, (*record)["rT"].Int(), (*record)["r"].Int(), 1);
  if (reward) account.Give(*reward);
  return Code::NONE;
}

}  // namespace backend
