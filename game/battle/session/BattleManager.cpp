#include "game/battle/session/BattleManager.h"

#include "engine/base/Log.h"
#include "game/battle/protocol/state/GameState.h"
#include "game/battle/session/BattleNetworkManager.h"

using namespace engine;
using namespace battle;

BattleManager::BattleManager(std::shared_ptr<const RoomSettingsResponse> roomSettings, BattleNetworkManager& bridge,
                             GameGlobalRoutineHost& routineHost)
    : RoomSettings(std::move(roomSettings)),
      GameMode(std::make_unique<BaseGameMode>(RoomSettings->GameMode)),
      _bridge(&bridge),
      _globalRoutineHost(&routineHost) {}

void BattleManager::Clean() {
  if (_globalRoutineHost) SceneObject::Destroy(&_globalRoutineHost->Owner());
}

void BattleManager::SetGameState(const GameStateForSpectatorRequestDataContract& state) {
  _hasGameState = true;
  WorldState = state.GameModeData.WorldState;
  for (const auto& [actorID, data] : state.JoinRoomActors) AddParticipant(static_cast<uint8_t>(actorID), data);
  const auto own = state.Scores.PlayerScores.find(LocalActorID);
  IsLocalPlayerAlive = own != state.Scores.PlayerScores.end() && own->second.Spawn;
}

void BattleManager::AddParticipant(uint8_t actorID, const PlayerDataDataContract& data) {
  if (!data.ActorInfo) return Log::Error("[BattleManager.AddParticipant] ActorInfo is null! actorID={0}", actorID);
  _participants[data.BotActorID.value_or(actorID)] = {.UserID = data.AuthID,
                                                      .Name = data.UserName,
                                                      .ClanTag = data.ActorInfo->ClanTag,
                                                      .Level = data.ActorInfo->Level,
                                                      .Team = data.ActorInfo->Team,
                                                      .IsBot = data.BotActorID.has_value()};
  OnParticipantsChangedEvent();
}

void BattleManager::RemoveParticipant(uint8_t actorID) {
  if (_participants.erase(actorID) > 0) OnParticipantsChangedEvent();
}

void BattleManager::ProcessEnterBaseRequest(int cheatType) {
  if (IsLocalPlayerAlive) _bridge->SendEnterBaseRequest(cheatType);
}
