#pragma once

#include "game/core/types/RewardType.h"
#include "game/net/battle/Messages.h"
#include "game/net/battle/state/PlayerRecords.h"

// How the battle stands.
namespace battle {

// One fighter's line of the scoreboard while the battle runs. What is not sent is 0.
struct PlayerScoreDC {
  std::optional<int16_t> Team;  // a BattleTeam; a game state must name it, and below 0 the fighter is not listed
  int16_t Kill = 0, Death = 0, KillAssist = 0;
  int Point = 0, Expirience = 0, Trophies = 0, Domination = 0;
  // In a game state: the fighter is alive, and this is where. Its keys stand among the others, and its team is the one
  // that is sent.
  std::optional<SpawnDC> Spawn;
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<PlayerScoreDC>& is);
};

// What he has in the end.
struct PlayerBattleResultsData {
  int UserID = 0;  // the number under which it is listed
  int16_t Kill = 0, Death = 0;
  float Point = 0;
  int16_t KillAssist = 0;
  float Expirience = 0;
  float Trophies = 0;
  int Domination = 0;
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
