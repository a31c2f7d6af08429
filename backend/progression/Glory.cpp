/*
 * Pays the steps of two reward tracks, one for the experience of the owned armory and one for
 * `trop`. The account stores only how many steps were claimed on each track, so steps must be
 * claimed in order. Claiming does not use up the experience or `trop`.
 */
#include "backend/accounts/Account.h"
#include "backend/progression/Progression.h"
#include "backend/rules/Catalogue.h"
#include "game/records/ProgressionRecords.h"

using Code = ErrorInfo::CODE;

namespace backend {

// Sums up the experience of all weapons, wears and killstreaks that the player owns.
static int ArmoryExperience(const Account& account) {
  // Pairs each catalogue document with the item type under which the account stores ownership. The
  // sum is computed anew for each claim.
  constexpr std::pair<CRCType, CCItemType> kKinds[] = {{CRCType::WEAPONS, CCItemType::WEAPON},
                                                       {CRCType::WEARS, CCItemType::WEAR},
                                                       {CRCType::KILLSTREAK, CCItemType::KILLSTREAK}};
  int sum = 0;
  for (const auto& [document, type] : kKinds) {
    for (const engine::Json& item : ItemRecords(document)) {
      if (account.Owns(type, item["i"].Int())) sum += item["aXp"].Int();
    }
  }
  return sum;
}

Code ClaimArmoryStep(const Change& change) {
  Account& account = change.account;
  const int number = change.approval.items.at(0);
  const auto step = FindItem<JSON_ArmoryItem>(CRCType::ARMORY, number);
  // With 2 steps claimed, only number 3 is accepted, so a repeated claim for step 2 is refused.
  if (!step || number != account.armorySteps + 1 || ArmoryExperience(account) < step->cV) return Code::SYSTEM_ERROR;
  ++account.armorySteps;
  if (const auto reward = Reward::Read(RewardSource::Armory, step->vT, step->v, step->vC)) account.Give(*reward);
  return Code::NONE;
}

Code ClaimGloryStep(const Change& change) {
  Account& account = change.account;
  const int number = change.approval.items.at(0);
  const auto step = FindItem<JSON_GloryItem>(CRCType::GLORY, number);
  // Works like the armory, but compares the value stored in the account with the step.
  if (!step || number != account.glorySteps + 1 || account.info.trop < step->cV) return Code::SYSTEM_ERROR;
  ++account.glorySteps;
  if (const auto reward = Reward::Read(RewardSource::Glory, step->vT, step->v, step->vC)) account.Give(*reward);
  return Code::NONE;
}

}  // namespace backend
