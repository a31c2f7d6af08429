#include "backend/Account.h"
#include "backend/Catalogue.h"
#include "backend/progression/Progression.h"
#include "game/records/ProgressionRecords.h"

using Code = ErrorInfo::CODE;

namespace backend {

Code ClaimGloryStep(const Change& change) {
  Account& account = change.account;
  const int number = change.approval.items.at(0);
  const auto step = FindItem<JSON_GloryItem>(CRCType::GLORY, number);
  if (!step || number != account.glorySteps + 1 || account.info.trop < step->cV) return Code::SYSTEM_ERROR;
  ++account.glorySteps;
  if (const auto reward = Reward::Read(RewardSource::Glory, step->vT, step->v, step->vC)) account.Give(*reward);
  return Code::NONE;
}

}  // namespace backend
