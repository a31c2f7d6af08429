/*
 * Turns the rewards that the local player earned in one battle into a list of medals and one sum.
 * The constructor of BattleRewards counts how often each type occurs, looks the type up in the
 * reward table, and adds the resulting medal to the total. The arithmetic on amounts runs over a
 * single table of member pointers, so that sums, factors and the check for emptiness treat the
 * same seven amounts. Premium is not applied during the summing; callers ask for it afterwards
 * with WithPremium, which leaves the original total unchanged.
 */
#include "game/ui/battle/popups/results/BattleRewards.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/net/battle/state/Scores.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/tracks/GroupedSeasonPass.h"

using namespace engine;

namespace {

using Totals = TotalRewardsValues;
// Pairs each total with the field of RewardData that feeds it. An amount that is missing here
// would stay 0 in medals and totals and would not be scaled. ToString lists the amounts
// separately.
constexpr std::pair<float Totals::*, float RewardData::*> kRewardAmounts[] = {
    {&Totals::TotalVCur, &RewardData::VCur}, {&Totals::TotalRCur, &RewardData::RCur},
    {&Totals::TotalPCur, &RewardData::PCur}, {&Totals::TotalExp, &RewardData::Exp},
    {&Totals::TotalSCur, &RewardData::SCur}, {&Totals::TotalTCur, &RewardData::TCur},
    {&Totals::TotalACur, &RewardData::ACur}};

using RewardCounts = std::vector<std::pair<RewardType, int>>;

// Adds to counts that may already have entries, so that a second call merges another source. New
// types go to the end, which keeps the order of first earning: A, B, A gives A twice, then B once.
void CountRewards(RewardCounts& counts, std::span<const RewardType> rewards) {
  for (const RewardType type : rewards) {
    const auto counted = std::ranges::find(counts, type, &RewardCounts::value_type::first);
    // A new type starts at 0, so the same increment serves both cases.
    ++(counted != counts.end() ? *counted : counts.emplace_back(type, 0)).second;
  }
}

}  // namespace

bool Totals::IsEmpty() const {
  return std::ranges::all_of(kRewardAmounts, [this](const auto& amount) { return this->*amount.first == 0; });
}

Totals Totals::Times(float factor) const {
  Totals result = *this;
  for (const auto& [total, each] : kRewardAmounts) result.*total *= factor;
  return result;
}

Totals Totals::WithPremium(const RewardData& premiumKoefs) const {
  Totals result = *this;
  for (const auto& [total, factor] : kRewardAmounts) {
    // A factor of 0 means that the table has none; multiplying by it would wipe out the amount.
    // With a factor of 1.5, 100 becomes 150; with 0 it stays 100.
    if (premiumKoefs.*factor > 0) result.*total *= premiumKoefs.*factor;
  }
  return result;
}

std::string Totals::ToString() const {
  return Format(
      "[TotalRewardsValues] IsEmpty={0}, TotalVCur={1}, TotalRCur={2}, TotalPCur={3}, TotalExp={4}, TotalSCur={5}, "
      "TotalTCur={6}, TotalACur={7}",
      IsEmpty(), TotalVCur, TotalRCur, TotalPCur, TotalExp, TotalSCur, TotalTCur, TotalACur);
}

MedalRewardData::MedalRewardData(RewardType type, const RewardData& each, int count) : Type(type), Count(count) {
  for (const auto& [total, amount] : kRewardAmounts) this->*total = each.*amount * count;
}

bool MedalRewardData::IsTakenPlaceReward() const {
  using enum RewardType;
  // Both ranges include their ends and depend on the order of the enumerators. A type that is
  // inserted between them would count as a reward for the final place.
  return (Type >= End1stDM && Type <= End8stDM) || (Type >= End1stTeamWin && Type <= End5stTeamDraw);
}

bool MedalRewardData::operator<(const MedalRewardData& other) const {
  // If just one of the two is for the final place, that one goes first. Otherwise both are of the
  // same kind and the next line compares them.
  if (IsTakenPlaceReward() != other.IsTakenPlaceReward()) return IsTakenPlaceReward();
  return IsTakenPlaceReward() ? Type > other.Type : TotalVCur > other.TotalVCur;
}

BattleRewards::BattleRewards(std::span<const RewardType> allReceivedRewards, const GameScore& gameScore) {
  RewardCounts counts;
  CountRewards(counts, allReceivedRewards);
  // Without results from the server, only the rewards received during the battle count.
  if (gameScore.HaveBattleResultsData(LocalUser::UserID()))
    CountRewards(counts, gameScore.GetBattleResultsData(LocalUser::UserID())->Rewards);

  for (const auto& [type, count] : counts) {
    const RewardData* const each = BattleServerConfigsController::RewardsConfig().GetReward(type);
    if (!each) continue;
    if (!each->Enable()) {
      Log::Info("[BattleResultPopup] PrepareMedalRewardDataList DISABLE reward:{0} r:{1}", type, *each);
      continue;
    }
    // The reference holds only until the next emplace_back, which may move the medals, so it is
    // used within this pass alone.
    const MedalRewardData& medal = Medals.emplace_back(type, *each, count);
    for (const auto& [total, amount] : kRewardAmounts) Total.*total += medal.*total;
  }
  // Only players who take part in the season get season points.
  const auto season = SeasonsManager::Instance().CurrentPass();
  // Clears the sum only; the medals keep their own TotalSCur.
  if (!season || !season->IsOpened()) Total.TotalSCur = 0;
}
