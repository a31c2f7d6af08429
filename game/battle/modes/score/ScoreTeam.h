#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/base/Object.h"
#include "game/battle/contracts/PlayerProfile.h"
#include "game/core/types/BattleTeam.h"
#include "game/net/battle/state/Scores.h"

// One player on the scoreboard. His entry lives as long as the scoreboard, also after he has left.
struct ScorePlayer : engine::Object, battle::ScoreStats {
  ScorePlayer(const PlayerProfile& profile, BattleTeam team);

  float KD() const { return static_cast<float>(Kills) / std::max(Deaths, 1); }
  void Update(const battle::ScoreStats& stats);
  void Reset();  // assists, trophies and the ping stay
  std::string ToString() const;

  ActorId ActorID;
  UserId UserID;
  std::string UserName;  // with his clan's tag
  std::string ClanTag;
  std::string CodeID;  // by which friends find him
  int CardID, LogoID, ClanLogoID, League, Level;
  BattleTeam Team;

  int Position = -1;       // in the team, from 1
  int PrevPointValue = 0;  // the Points before they last changed
  int Ping = 0;
  int GunGameWeaponID = 0;  // that he had reached as a gun game ended
  bool IsDead = true;
  bool Victim = false;   // the local player dominates him
  bool Nemesis = false;  // this player dominates the local one
};

class ScoreTeam {
 public:
  using Entries = std::vector<std::shared_ptr<ScorePlayer>>;

  explicit ScoreTeam(BattleTeam team) : Team(team) {}

  const Entries& Players() const { return _players; }        // the best first; equals keep their order
  const Entries& AllPlayers() const { return _allPlayers; }  // whoever was ever in it
  ScorePlayer* GetPlayer(UserId userID) const;               // or null
  ScorePlayer* GetBestPlayer() const { return _players.empty() ? nullptr : _players.front().get(); }
  std::span<const std::shared_ptr<ScorePlayer>> GetBestPlayers(size_t count) const;
  ScorePlayer* LocalPlayerScore() const;  // the signed-in user's, or null
  int GetLocalPlayerPlaceInTeam() const;  // or -1
  static BattleTeam GetOpositeTeamColor(BattleTeam team) {
    return team == BattleTeam::Swat ? BattleTeam::Terror : BattleTeam::Swat;
  }

  const BattleTeam Team;
  int Point = 0;

 private:
  friend class GameScore;
  void AddPlayer(std::shared_ptr<ScorePlayer> player);
  std::shared_ptr<ScorePlayer> RemovePlayer(UserId userID);  // null: he is not in it
  void SortPlayersList();

  Entries _players, _allPlayers;
};
