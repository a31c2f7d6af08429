#pragma once

#include <map>
#include <vector>

#include "backend/battle/kits/Gear.h"
#include "backend/battle/results/BattleReport.h"
#include "game/net/battle/state/Scores.h"

// This folder transfers a player's results of a battle to his account, exactly once.
namespace backend {

// What a fighter has earned, done and used up in one battle.
class Ledger {
 public:
  // The scoreboard's stats, and some that only the account gets.
  struct FighterStats : battle::ScoreStats {
    int suicides = 0;
    int headKills = 0, nutsKills = 0, headDeaths = 0, nutsDeaths = 0;
    int revenges = 0, wins = 0, losses = 0;
  };
  struct WeaponUse {
    int kills = 0, headKills = 0, nutsKills = 0;
    int shots = 0, hits = 0;  // a shot counts as one hit at most
  };
  explicit Ledger(const RewardTable& worth) : _worth(worth) {}
  int64_t id = BattleReport::NewId();  // id of its report
  FighterStats stats;
  std::map<int, WeaponUse> weapons;  // by weapon id
  ActionCounts actions;              // for quests and achievements; see Fight::CountAction
  UsedItems used;
  int killstreakPointsSpent = 0;  // negative if he was given more points than he has spent

  // --- Rewards. Each must be sent to the fighter's client exactly once, because the client's results screen adds them.
  // Adds a reward. The caller notifies the client. Returns false without effect if the mode's table lacks the reward.
  bool Earn(RewardType reward);
  void EarnAtTheEnd(RewardType reward);
  // Marks all rewards to be sent again, for a client that joins or rejoins and knows none of them.
  void MarkAllAsUnsent() { _unsent = _rewards; }
  // Clears rewards and stats. Used items stay used.
  void ResetEarnings();
  const std::vector<RewardType>& UnsentRewards() const { return _unsent; }
  // Sums up one amount over all rewards, each rounded down as the client does it. Example: Sum(&RewardData::VCur).
  int Sum(float RewardData::*amount) const;

  // The remaining points, as the fighter's client calculates them.
  int KillstreakPoints() const { return Sum(&RewardData::Killstreak) - killstreakPointsSpent; }
  // All changes to the account. The bonus for premium players is not included.
  gamelogic::UserSaveData Changes(int playedMSec) const;
  // Closes the ledger, and returns its Changes. Later calls return nothing.
  std::optional<gamelogic::UserSaveData> Close(int playedMSec);

 private:
  const RewardTable& _worth;
  std::vector<RewardType> _rewards, _unsent;
  bool _isClosed = false;
};

}  // namespace backend
