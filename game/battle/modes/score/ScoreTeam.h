#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/base/Object.h"
#include "game/battle/contracts/PlayerProfile.h"
#include "game/core/types/BattleTeam.h"
#include "game/net/battle/state/Scores.h"

// A player's entry on the scoreboard. It exists until the end of the battle, even if the player leaves.
struct ScorePlayer : engine::Object, battle::ScoreStats {
  ScorePlayer(const PlayerProfile& profile, BattleTeam team);

  float KD() const { return static_cast<float>(Kills) / std::max(Deaths, 1); }
  void Update(const battle::ScoreStats& stats);
  void Reset();  // sets the scores to 0, except assists and trophies; keeps the ping
  std::string ToString() const;

  ActorId ActorID;
  UserId UserID;
  std::string UserName;  // with the clan tag
  std::string ClanTag;
  std::string CodeID;  // the code by which friends find the player
  int CardID, LogoID, ClanLogoID, League, Level;
  BattleTeam Team;

  int Position = -1;       // in the team, from 1
  int PrevPointValue = 0;  // `Points` before their last change
  int Ping = 0;
  int GunGameWeaponID = 0;  // the weapon reached at the end of a gun game
  bool IsDead = true;
  bool Victim = false;   // the local player dominates this one
  bool Nemesis = false;  // this player dominates the local one
};

class ScoreTeam {
 public:
  using Entries = std::vector<std::shared_ptr<ScorePlayer>>;

  explicit ScoreTeam(BattleTeam team) : Team(team) {}

  const Entries& Players() const { return _players; }  // sorted by points; players with equal points keep their order
  const Entries& AllPlayers() const { return _allPlayers; }  // including players who have left
  ScorePlayer* GetPlayer(UserId userID) const;               // null if the player is not in this team
  ScorePlayer* GetBestPlayer() const { return _players.empty() ? nullptr : _players.front().get(); }
  std::span<const std::shared_ptr<ScorePlayer>> GetBestPlayers(size_t count) const;
  ScorePlayer* LocalPlayerScore() const;  // null if the local player is not in this team
  int GetLocalPlayerPlaceInTeam() const;  // -1 if the player is not in this team
  static BattleTeam GetOpositeTeamColor(BattleTeam team) {
    return team == BattleTeam::Swat ? BattleTeam::Terror : BattleTeam::Swat;
  }

  const BattleTeam Team;
  int Point = 0;

 private:
  friend class GameScore;
  void AddPlayer(std::shared_ptr<ScorePlayer> player);
  std::shared_ptr<ScorePlayer> RemovePlayer(UserId userID);  // null if the player is not in this team
  void SortPlayersList();

  Entries _players, _allPlayers;
};
