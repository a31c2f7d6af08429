#pragma once

#include <map>
#include <vector>

#include "backend/battle/kits/Gear.h"
#include "backend/battle/results/BattleReport.h"
#include "game/net/battle/state/Scores.h"

// This folder takes what a player has done in a battle to his account, once.
namespace backend {

// What one fighter has earned, done and used up in a battle.
class Ledger {
 public:
  // The scoreboard's stats, and those that only his account hears of.
  struct FighterStats : battle::ScoreStats {
    int suicides = 0;
    int headKills = 0, nutsKills = 0, headDeaths = 0, nutsDeaths = 0;
    int revenges = 0, wins = 0, losses = 0;
  };
  struct WeaponUse {
    int kills = 0, headKills = 0, nutsKills = 0;
    int shots = 0, hits = 0;  // a shot is one hit at most
  };
  explicit Ledger(const RewardTable& worth) : _worth(worth) {}
  int64_t id = BattleReport::NewId();  // of its report
  FighterStats stats;
  std::map<int, WeaponUse> weapons;  // by id
  ActionCounts actions;              // for quests and their like; Fight::CountAction adds to it
  UsedItems used;
  int killstreakPointsSpent = 0;  // less than none: he has been given some

  // --- Rewards. His client keeps a list of those that it hears of, and its results show the sum of that list and of
  // those that come with the end of the battle. So each one must be told exactly once.
  // False, and nothing is booked, for one that the table does not list. The caller tells his client.
  bool Earn(RewardType reward);
  void EarnAtTheEnd(RewardType reward);
  // A client that comes, or comes back, has heard of none.
  void MarkAllAsUnsent() { _unsent = _rewards; }
  // With his stats. What he has used stays used.
  void ResetEarnings();
  const std::vector<RewardType>& UnsentRewards() const { return _unsent; }
  // Of one amount over all of them, each cut to a whole number as the client does it: Sum(&RewardData::VCur).
  int Sum(float RewardData::*amount) const;

  // What his client has left of the points that it adds up.
  int KillstreakPoints() const { return Sum(&RewardData::Killstreak) - killstreakPointsSpent; }
  // All that his account gets and loses, before premium.
  gamelogic::UserSaveData Changes(int playedMSec) const;
  // The same for good: only the first call answers.
  std::optional<gamelogic::UserSaveData> Close(int playedMSec);

 private:
  const RewardTable& _worth;
  std::vector<RewardType> _rewards, _unsent;
  bool _isClosed = false;
};

}  // namespace backend
