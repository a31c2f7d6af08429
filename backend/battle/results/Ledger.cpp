/*
 * Keeps what one player earns and does in a battle, and turns it into the changes for his account.
 * Each accepted reward is added to the running stats and also remembered in a list, from which the
 * currencies are summed later. Changes builds the result without altering the ledger, so it can be
 * called repeatedly. Close hands the result out only once.
 */
#include "backend/battle/results/Ledger.h"

using gamelogic::UserSaveData;

namespace backend {

namespace {

// Leaves the field unset, instead of sending an empty list, if nothing was used.
std::optional<UserSaveData::UsedItems> ListOfUsed(const std::map<int, int>& counts) {
  if (counts.empty()) return std::nullopt;
  return UserSaveData::UsedItems(counts.begin(), counts.end());
}

}  // namespace

// Returns false and changes nothing if the reward has no entry in `_worth`. Fractions are cut off
// for each reward, not for the total.
bool Ledger::Earn(RewardType reward) {
  const auto worth = _worth.find(reward);
  if (worth == _worth.end()) return false;
  _rewards.push_back(reward);
  stats.Points += static_cast<int>(worth->second.Point);
  stats.Exp += static_cast<int>(worth->second.Exp);
  stats.Trophies += static_cast<int>(worth->second.Trophie);
  return true;
}

// Queues the reward in `_unsent` only if it has been counted, so a reward without a worth is not
// queued.
void Ledger::EarnAtTheEnd(RewardType reward) {
  if (Earn(reward)) _unsent.push_back(reward);
}

// The stats and `_rewards` must be cleared together, because experience comes from the former and
// currencies from the latter. `used` stays, so grenades and boosters already spent are still
// reported, and a closed ledger stays closed.
void Ledger::ResetEarnings() {
  stats = {};
  weapons.clear();
  actions.clear();
  _rewards.clear();
  killstreakPointsSpent = 0;
  _unsent.clear();
}

int Ledger::Sum(float RewardData::*amount) const {
  int sum = 0;
  // `at` finds each reward because Earn lists only those with a worth. Truncating before adding
  // means that two rewards of 1.5 give 2, not 3.
  for (const RewardType reward : _rewards) sum += static_cast<int>(_worth.at(reward).*amount);
  return sum;
}

std::optional<UserSaveData> Ledger::Close(int playedMSec) {
  // The exchange sets the flag and returns its old value: the first call gets the changes, later
  // ones nullopt.
  return std::exchange(_isClosed, true) ? std::nullopt : std::optional(Changes(playedMSec));
}

UserSaveData Ledger::Changes(int playedMSec) const {
  constexpr int kMSecPerMinute = 60'000;
  UserSaveData changes{.UsedGrenades = ListOfUsed(used.grenades), .UsedBoosters = ListOfUsed(used.boosters)};
  changes.MainStat = {.Exp = stats.Exp,
                      .Trop = stats.Trophies,
                      .VCur = Sum(&RewardData::VCur),
                      .RCur = Sum(&RewardData::RCur),
                      .PCur = Sum(&RewardData::PCur),
                      .SCur = Sum(&RewardData::SCur),
                      .TCur = Sum(&RewardData::TCur),
                      .ACur = Sum(&RewardData::ACur),
                      .DCur = Sum(&RewardData::DCur),
                      .FCur = Sum(&RewardData::FCur)};
  int shots = 0, hits = 0;
  // Creates the list even if no weapon was used, so it is then present but empty.
  changes.WeaponStat.emplace();
  for (const auto& [id, weapon] : weapons) {
    changes.WeaponStat->push_back(UserSaveData::Statistics{{"wid", id},
                                                           {"k", weapon.kills},
                                                           {"hs", weapon.headKills},
                                                           {"ns", weapon.nutsKills},
                                                           {"sh", weapon.shots},
                                                           {"hi", weapon.hits}});
    shots += weapon.shots;
    hits += weapon.hits;
  }
  // Shots and hits are the sums over all weapons from the loop above. Playing time is rounded to
  // the nearest minute: 90,000 ms give 2, and 89,999 ms give 1.
  changes.PlayerStat = UserSaveData::Statistics{{"k", stats.Kills},
                                                {"ka", stats.Assists},
                                                {"d", stats.Deaths},
                                                {"s", stats.suicides},
                                                {"hs", stats.headKills},
                                                {"ns", stats.nutsKills},
                                                {"dhs", stats.headDeaths},
                                                {"dns", stats.nutsDeaths},
                                                {"dom", stats.Dominations},
                                                {"re", stats.revenges},
                                                {"w", stats.wins},
                                                {"l", stats.losses},
                                                {"sh", shots},
                                                {"hi", hits},
                                                {"pt", (playedMSec + kMSecPerMinute / 2) / kMSecPerMinute},
                                                {"mki", stats.Kills},
                                                {"mpo", stats.Points},
                                                {"mdo", stats.Dominations},
                                                {"mre", stats.revenges}};
  return changes;
}

}  // namespace backend
