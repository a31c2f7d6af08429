#pragma once

#include <map>
#include <memory>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/contracts/GameGlobalRoutineHost.h"
#include "game/battle/modes/BaseGameMode.h"
#include "game/rooms/settings/RoomSettings.h"

// This folder is one battle from loading its map to leaving it: its managers, its clock, and what is remembered
// afterwards.

class BattleNetworkManager;
namespace battle {
struct GameStateForSpectatorRequestDataContract;
struct PlayerDataDataContract;
}  // namespace battle

// The running battle. BattleServerConnectionController drives it.
class BattleManager : public engine::Object {
 public:
  BattleManager(std::shared_ptr<const RoomSettingsResponse> roomSettings, BattleNetworkManager& bridge,
                GameGlobalRoutineHost& routineHost);

  virtual void CustomFixedUpdate() {}
  virtual void CustomUpdate() {}
  virtual void CustomLateUpdate() {}
  void Clean();

  const std::shared_ptr<const RoomSettingsResponse> RoomSettings;
  const std::unique_ptr<BaseGameMode> GameMode;
  WorldStateType WorldState = WorldStateType::None;

  // --- Who takes part
  struct Participant {
    int UserID = 0;
    std::string Name, ClanTag;
    int Level = 0;
    BattleTeam Team = BattleTeam::None;
    bool IsBot = false;
  };
  const std::map<uint8_t, Participant>& Participants() const { return _participants; }  // by actor number
  engine::Event<> OnParticipantsChangedEvent;
  uint8_t LocalActorID = 0;  // 0 for a spectator
  bool IsLocalPlayerAlive = false;
  // The game state and the map's waypoints have both come.
  bool IsReadyToPlay() const { return _hasGameState && _hasWaypoints; }

  // The local fighter is in the enemy's base. The dead report nothing.
  void ProcessEnterBaseRequest(int cheatType);

  // --- For the bridge
  void SetGameState(const battle::GameStateForSpectatorRequestDataContract& state);
  void OnWaypointsReceived() { _hasWaypoints = true; }
  void AddParticipant(uint8_t actorID, const battle::PlayerDataDataContract& data);
  void RemoveParticipant(uint8_t actorID);

 private:
  engine::Ref<BattleNetworkManager> _bridge;
  engine::Ref<GameGlobalRoutineHost> _globalRoutineHost;
  std::map<uint8_t, Participant> _participants;
  bool _hasGameState = false, _hasWaypoints = false;
};
