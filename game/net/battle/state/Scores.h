#pragma once

#include "game/core/types/RewardType.h"
#include "game/net/battle/Messages.h"
#include "game/net/battle/state/PlayerRecords.h"

// How the battle stands.
namespace battle {

// The figures of one fighter: the server's ledger counts them, both records below carry them, and the scoreboard shows
// them.
struct ScoreStats {
  int Kills = 0, Deaths = 0, Assists = 0, Dominations = 0;
  int Points = 0, Exp = 0, Trophies = 0;
  static void Describe(engine::ClassBuilder<ScoreStats>& is);
};

// A fighter's line of the scoreboard while the battle runs. What is not sent is 0.
struct PlayerScoreDC : ScoreStats {
  std::optional<int16_t> Team;  // a BattleTeam; a game state must name it, and below 0 the fighter is not listed
  // In a game state: the fighter is alive, and this is where. Its keys stand among the others, and its team is the one
  // that is sent.
  std::optional<SpawnDC> Spawn;
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<PlayerScoreDC>& is);
};

// A player's line in the end.
struct PlayerBattleResultsData : ScoreStats {
  int UserID = 0;  // the number under which the line is listed
  std::vector<RewardType> Rewards;
  static void Describe(engine::ClassBuilder<PlayerBattleResultsData>& is);
};

// The results of a battle that is over.
struct PlayersScoresDataContract {
  std::map<int, PlayerBattleResultsData> Scores;
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<PlayersScoresDataContract>& is);
};

struct TeamScoresDataContract {
  std::map<BattleTeam, int> Scores;
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<TeamScoresDataContract>& is);
};

struct ScoreDataDataContract {
  std::map<int, PlayerScoreDC> PlayerScores;  // by actor number
  std::optional<TeamScoresDataContract> TeamScores;
  static void Describe(engine::ClassBuilder<ScoreDataDataContract>& is);
};

struct UpdateScoreEvent : ScoreDataDataContract {
  static constexpr EventCode Code = EventCode::UpdateScore;
  static constexpr bool TravelsAsData = true;
  static void Describe(engine::ClassBuilder<UpdateScoreEvent>& is);
};

}  // namespace battle
