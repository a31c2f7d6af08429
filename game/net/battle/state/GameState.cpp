/*
 * Describes the snapshot of a running battle that a joining client receives, and the smaller
 * message for a change of world state. The spectator's record is the base, and the player's record
 * adds the player's own data to it. The event types add no fields; they only give these records an
 * event code. Battle units are read and written by hand so that one bad entry does not spoil the
 * snapshot.
 */
#include "game/net/battle/state/GameState.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(BaseGameModeData) {
  using Self = BaseGameModeData;
  is.Table();
  is.OptionalKey<&Self::WorldState>(76);
  is.OptionalKey<&Self::StartTime>(95).TakesAnyNumber();
  is.OptionalKey<&Self::GameModeCommonData>(27);
  is.OptionalKey<&Self::GameModeStateData>(28);
  is.Key<&Self::WeaponSpreadRandomSeed>(26);
}

BaseGameModeData BaseGameModeData::CreateOffline(WorldStateType worldState, int startTime) {
  // Adding 1 makes 1 the lowest possible seed, so the field's default of 0 is not drawn. This
  // relies on Range not returning its upper bound, since adding 1 to the largest int would
  // overflow.
  return {.WorldState = worldState,
          .StartTime = startTime,
          .WeaponSpreadRandomSeed = Random::Range(0, std::numeric_limits<int>::max()) + 1};
}

ENGINE_DESCRIBE(GameStateForSpectatorRequestDataContract) {
  using Self = GameStateForSpectatorRequestDataContract;
  is.Table();
  is.OptionalKey<&Self::JoinRoomActors>(99).TravelsAs<Table>();
  is.Key<&Self::Scores>(88);
  is.OptionalKey<&Self::PlayersActivatedKillstreaksData>(18);
  is.Key<&Self::GameModeData>(22);
  // Has no key here because ReadRest and WriteRest handle it under key 13, which must therefore
  // stay free in this record and in those that derive from it.
  is.Fields<&Self::BattleUnits>();
  is.OptionalKey<&Self::AIData>(12);
}

constexpr uint8_t kBattleUnitsKey = 13;

void GameStateForSpectatorRequestDataContract::ReadRest(const Dictionary& table) {
  const std::optional<Array> units = table.GetOptional<Array>(kBattleUnitsKey);
  if (!units) return;
  // Units that are received replace the old list instead of adding to it. If the key is absent,
  // the list is left as it was.
  BattleUnits.clear();
  for (const Value& entry : *units) {
    // An entry that cannot be decoded yields nothing and the loop goes on: of three entries with a
    // damaged second one, the first and third are kept in order.
    if (auto unit = ReadOrSkip<BattleUnitDataContract>(entry)) BattleUnits.push_back(std::move(*unit));
  }
}
void GameStateForSpectatorRequestDataContract::WriteRest(Dictionary& table) const {
  if (!BattleUnits.empty()) table.Set(kBattleUnitsKey, BattleUnits);
}

ENGINE_DESCRIBE(GameStateRequestDataContract) {
  using Self = GameStateRequestDataContract;
  is.Base<GameStateForSpectatorRequestDataContract>();
  is.Key<&Self::ActorData>(98);
  // Held as one byte in memory but sent as an int.
  is.Key<&Self::ActorID>(97).TravelsAs<int>();
  is.Key<&Self::ShotAssistConfig>(25);
  is.OptionalKey<&Self::KillstreakScores>(11);
  is.OptionalKey<&Self::UsedGrenades>(103);
  is.OptionalKey<&Self::UsedBoosters>(104);
  is.OptionalKey<&Self::KillstreakCooldowns>(105);
}

GameStateRequestDataContract GameStateRequestDataContract::CreateForTutorial(
    uint8_t actorID, PlayerDataDataContract actorData, ScoreDataDataContract playerScores,
    const ShotAssistConfigDataContract& shotAssistConfigData, BaseGameModeData gameModeData) {
  // The inner braces fill the base record. The values after them go to ActorData, ActorID and
  // ShotAssistConfig by position, so this must follow the order of declaration. The optional
  // fields stay empty.
  return {{.Scores = std::move(playerScores), .GameModeData = std::move(gameModeData)},
          std::move(actorData),
          actorID,
          shotAssistConfigData};
}

ENGINE_DESCRIBE(GameStateRequestEvent) {
  is.Base<GameStateRequestDataContract>();
}

ENGINE_DESCRIBE(GameStateRequestForSpectatorEvent) {
  is.Base<GameStateForSpectatorRequestDataContract>();
}

ENGINE_DESCRIBE(WorldStateDataContract) {
  is.Table();
  is.OptionalKey<&WorldStateDataContract::StartTime>(95).TakesAnyNumber();
  is.OptionalKey<&WorldStateDataContract::WorldState>(76);
  is.OptionalKey<&WorldStateDataContract::GameMap>(20);
  is.OptionalKey<&WorldStateDataContract::PlayerScores>(88);
  is.OptionalKey<&WorldStateDataContract::TeamScores>(87);
}

ENGINE_DESCRIBE(WorldStateEvent) {
  is.Base<WorldStateDataContract>();
}

WorldStateEvent WorldStateEvent::Deserialize(const Dictionary& parameters) {
  return parameters.Get<WorldStateEvent>(ParameterKey::Data);
}

}  // namespace battle
