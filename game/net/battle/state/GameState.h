#pragma once

#include "game/net/battle/state/BattleUnitDataContract.h"
#include "game/net/battle/state/BotRecords.h"
#include "game/net/battle/state/Scores.h"

// The state of a battle in progress, sent to clients that join, and the changes of its world state. Times are
// battle-server time in milliseconds.
namespace battle {

struct BaseGameModeData {
  WorldStateType WorldState = WorldStateType::None;
  int StartTime = 0;                                         // when the world state became Play
  engine::Dictionary GameModeCommonData, GameModeStateData;  // decoded by the game mode
  int WeaponSpreadRandomSeed = 0;                            // the same for all clients

  // Creates the data of a battle without a server. The seed for weapon spread is random.
  static BaseGameModeData CreateOffline(WorldStateType worldState, int startTime);
  static BaseGameModeData CreateForTutorial(int startTime) { return CreateOffline(WorldStateType::Play, startTime); }
  static void Describe(engine::ClassBuilder<BaseGameModeData>& is);
};

// The part of the game state that both players and spectators receive.
struct GameStateForSpectatorRequestDataContract {
  std::map<int, PlayerDataDataContract> JoinRoomActors;  // the other fighters, by actor number
  ScoreDataDataContract Scores;
  engine::Dictionary PlayersActivatedKillstreaksData;  // decoded by BattleKillstreaksManager
  BaseGameModeData GameModeData;
  std::vector<BattleUnitDataContract> BattleUnits;  // damaged entries are skipped
  std::optional<AIDataContract> AIData;
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<GameStateForSpectatorRequestDataContract>& is);
};

// The state of the battle, as the server sends it to a player.
struct GameStateRequestDataContract : GameStateForSpectatorRequestDataContract {
  PlayerDataDataContract ActorData;
  uint8_t ActorID = 0;
  ShotAssistConfigDataContract ShotAssistConfig;
  std::optional<int16_t> KillstreakScores;
  // For a player who rejoins: how many of each item were used in this battle, by item id.
  std::optional<std::map<int, int>> UsedGrenades, UsedBoosters;
  // When the cooldowns of the player's killstreaks end, by item id: server time in milliseconds.
  std::optional<std::map<int, int>> KillstreakCooldowns;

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
  // Only sent at the end of the battle.
  std::optional<PlayersScoresDataContract> PlayerScores;
  std::optional<TeamScoresDataContract> TeamScores;
  static void Describe(engine::ClassBuilder<WorldStateDataContract>& is);
};

struct WorldStateEvent : WorldStateDataContract {
  static constexpr EventCode Code = EventCode::WorldState;
  static constexpr bool TravelsAsData = true;
  // Throws WireError if `parameters` has no table under ParameterKey::Data.
  static WorldStateEvent Deserialize(const engine::Dictionary& parameters);
  static void Describe(engine::ClassBuilder<WorldStateEvent>& is);
};

}  // namespace battle
