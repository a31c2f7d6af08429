#pragma once

#include "game/battle/protocol/Messages.h"
#include "game/battle/protocol/state/PlayerRecords.h"
#include "game/core/types/RewardType.h"

// How the battle stands.
namespace battle {

struct PlayerBattleResultsData {
  int UserID = 0;  // the actor number under which it is listed
  int16_t Kill = 0, Death = 0;
  float Point = 0;
  int16_t KillAssist = 0;
  float Expirience = 0;
  float Trophies = 0;
  int Domination = 0;
  std::vector<RewardType> Rewards;
  // In a game state: the fighter is alive, and this is where. Its keys stand among the others.
  std::optional<SpawnDC> Spawn;
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<PlayerBattleResultsData>& is);
};

struct PlayersScoresDataContract {
  std::map<int, PlayerBattleResultsData> Scores;  // by actor number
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
  std::optional<PlayersScoresDataContract> PlayerScores;
  std::optional<TeamScoresDataContract> TeamScores;
  static void Describe(engine::ClassBuilder<ScoreDataDataContract>& is);
};

struct UpdateScoreEvent : ScoreDataDataContract {
  static constexpr EventCode Code = EventCode::UpdateScore;
  static constexpr bool TravelsAsData = true;
  static void Describe(engine::ClassBuilder<UpdateScoreEvent>& is);
};

}  // namespace battle
