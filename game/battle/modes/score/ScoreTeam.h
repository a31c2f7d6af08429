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
  void Reset();  // keeps assists, trophies and the ping
  std::string ToString() const;

  ActorId ActorID;
  UserId UserID;
  std::string UserName;  // with the clan tag
  std::string ClanTag;
  std::string CodeID;  // the code by which friends find the player
  int CardID, LogoID, ClanLogoID, League, Level;
  BattleTeam Team;

  int Position = -1;       // in the team, from 1
  int PrevPointValue = 0;  // the Points before they last changed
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
  ScorePlayer* GetPlayer(UserId userID) const;               // or null
  ScorePlayer* GetBestPlayer() const { return _players.empty() ? nullptr : _players.front().get(); }
  std::span<const std::shared_ptr<ScorePlayer>> GetBestPlayers(size_t count) const;
  ScorePlayer* LocalPlayerScore() const;  // or null
  int GetLocalPlayerPlaceInTeam() const;  // or -1
  static BattleTeam GetOpositeTeamColor(BattleTeam team) {
    return team == BattleTeam::Swat ? BattleTeam::Terror : BattleTeam::Swat;
  }

  const BattleTeam Team;
  int Point = 0;

 private:
  friend class GameScore;
  void AddPlayer(std::shared_ptr<ScorePlayer> player);
  std::shared_ptr<ScorePlayer> RemovePlayer(UserId userID);  // or null
  void SortPlayersList();

  Entries _players, _allPlayers;
};
