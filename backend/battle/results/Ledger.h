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
  // The stats on the scoreboard, and some others that are only stored in the account.
  struct FighterStats : battle::ScoreStats {
    int suicides = 0;
    int headKills = 0, nutsKills = 0, headDeaths = 0, nutsDeaths = 0;
    int revenges = 0, wins = 0, losses = 0;
  };
  struct WeaponUse {
    int kills = 0, headKills = 0, nutsKills = 0;
    int shots = 0, hits = 0;  // a shot counts as one hit, even if it has hit several targets
  };
  explicit Ledger(const RewardTable& worth) : _worth(worth) {}
  int64_t id = BattleReport::NewId();  // id of the BattleReport with these results
  FighterStats stats;
  std::map<int, WeaponUse> weapons;  // by weapon id
  ActionCounts actions;              // for quests and achievements; see Fight::CountAction
  UsedItems used;
  // Points spent on killstreaks, minus those that he got in addition to his rewards.
  int killstreakPointsSpent = 0;

  // --- Rewards. Each must be sent to the fighter's client exactly once, because its results screen adds them.
  // Adds a reward. The caller must notify the client. Returns false if the mode does not have this reward.
  bool Earn(RewardType reward);
  void EarnAtTheEnd(RewardType reward);
  // Marks all rewards as not sent. Call it when the fighter's client joins or rejoins, because it does not know them.
  void MarkAllAsUnsent() { _unsent = _rewards; }
  // Clears the rewards and the stats, but not the used items.
  void ResetEarnings();
  const std::vector<RewardType>& UnsentRewards() const { return _unsent; }
  // Sums up one amount over all rewards, each rounded down as the client does it. Example: Sum(&RewardData::VCur).
  int Sum(float RewardData::*amount) const;

  // The killstreak points that the fighter still has. His client calculates the same number.
  int KillstreakPoints() const { return Sum(&RewardData::Killstreak) - killstreakPointsSpent; }
  // All changes to the account. The bonus for premium players is not included.
  gamelogic::UserSaveData Changes(int playedMSec) const;
  // Returns all changes to the account, and closes the ledger. Later calls return nothing.
  std::optional<gamelogic::UserSaveData> Close(int playedMSec);

 private:
  const RewardTable& _worth;
  std::vector<RewardType> _rewards, _unsent;
  bool _isClosed = false;
};

}  // namespace backend
