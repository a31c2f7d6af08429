#pragma once

#include "game/core/types/RewardType.h"
#include "game/net/battle/Messages.h"
#include "game/net/battle/state/PlayerRecords.h"

// Scores and results.
namespace battle {

// The score of one fighter. Shared by the server's ledger, the two records for clients, and the scoreboard.
struct ScoreStats {
  int Kills = 0, Deaths = 0, Assists = 0, Dominations = 0;
  int Points = 0, Exp = 0, Trophies = 0;
  static void Describe(engine::ClassBuilder<ScoreStats>& is);
};

// A fighter's line on the scoreboard during the battle. Fields that are not sent are 0.
struct PlayerScoreDC : ScoreStats {
  std::optional<int16_t> Team;  // a BattleTeam; required in a game state; below 0: the fighter is not listed
  // Position and health of a living fighter; only sent in a game state. Sent without a table of its own, among the
  // other fields. Its team replaces `Team`.
  std::optional<SpawnDC> Spawn;
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<PlayerScoreDC>& is);
};

// A player's line in the results.
struct PlayerBattleResultsData : ScoreStats {
  int UserID = 0;  // the key under which this record is sent
  std::vector<RewardType> Rewards;
  static void Describe(engine::ClassBuilder<PlayerBattleResultsData>& is);
};

// The results at the end of a battle.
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
