#pragma once

#include "game/net/battle/state/BattleUnitDataContract.h"
#include "game/net/battle/state/BotRecords.h"
#include "game/net/battle/state/Scores.h"

// All that a client needs to build a battle that is under way, and the steps from one world state to the next. Times
// are the battle server's, in milliseconds.
namespace battle {

struct BaseGameModeData {
  WorldStateType WorldState = WorldStateType::None;
  int StartTime = 0;                                         // of the play
  engine::Dictionary GameModeCommonData, GameModeStateData;  // read by the game mode
  int WeaponSpreadRandomSeed = 0;                            // every client draws the same spread from it

  // With a fresh seed.
  static BaseGameModeData CreateOffline(WorldStateType worldState, int startTime);
  static BaseGameModeData CreateForTutorial(int startTime) { return CreateOffline(WorldStateType::Play, startTime); }
  static void Describe(engine::ClassBuilder<BaseGameModeData>& is);
};

// What everybody sees.
struct GameStateForSpectatorRequestDataContract {
  std::map<int, PlayerDataDataContract> JoinRoomActors;  // the others, by actor number
  ScoreDataDataContract Scores;
  engine::Dictionary PlayersActivatedKillstreaksData;  // read by the killstreaks
  BaseGameModeData GameModeData;
  std::vector<BattleUnitDataContract> BattleUnits;  // without those that came damaged
  std::optional<AIDataContract> AIData;
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<GameStateForSpectatorRequestDataContract>& is);
};

// The same for one who fights.
struct GameStateRequestDataContract : GameStateForSpectatorRequestDataContract {
  PlayerDataDataContract ActorData;
  uint8_t ActorID = 0;
  ShotAssistConfigDataContract ShotAssistConfig;
  std::optional<int16_t> KillstreakScores;
  // How many of each he has used in this battle, by item id, for one who comes back.
  std::optional<std::map<int, int>> UsedGrenades, UsedBoosters;

  static GameStateRequestDataContract CreateForTutorial(uint8_t actorID, PlayerDataDataContract actorData,
                                                        ScoreDataDataContract playerScores,
                                                        const ShotAssistConfigDataContract& shotAssistConfigData,
                                                        BaseGameModeData gameModeData);
  static void Describe(engine::ClassBuilder<GameStateRequestDataContract>& is);
};

struct GameStateRequestEvent : GameStateRequestDataContract {
  static constexpr EventCode Code = EventCode::GameStateRequest;
  static constexpr bool TravelsAsData = true;
  static void Describe(engine::ClassBuilder<GameStateRequestEvent>& is);
};

struct GameStateRequestForSpectatorEvent : GameStateForSpectatorRequestDataContract {
  static constexpr EventCode Code = EventCode::GameStateRequestForSpectator;
  static constexpr bool TravelsAsData = true;
  static void Describe(engine::ClassBuilder<GameStateRequestForSpectatorEvent>& is);
};

struct WorldStateDataContract {
  std::optional<int> StartTime;
  std::optional<WorldStateType> WorldState;
  std::string GameMap;
  // With the end of the battle.
  std::optional<PlayersScoresDataContract> PlayerScores;
  std::optional<TeamScoresDataContract> TeamScores;
  static void Describe(engine::ClassBuilder<WorldStateDataContract>& is);
};

struct WorldStateEvent : WorldStateDataContract {
  static constexpr EventCode Code = EventCode::WorldState;
  static constexpr bool TravelsAsData = true;
  // Without its table it is refused.
  static WorldStateEvent Deserialize(const engine::Dictionary& parameters);
  static void Describe(engine::ClassBuilder<WorldStateEvent>& is);
};

}  // namespace battle
