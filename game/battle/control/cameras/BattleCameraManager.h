#pragma once

#include <span>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Curve.h"
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/core/types/GameModeType.h"

// This folder has the camera that shows a battle while the player does not look through the fighter's eyes, and small
// components that move cameras.

namespace engine {
class AudioSource;
class Camera;
class UiRect;
}  // namespace engine
class IBattlePlayer;
class IBattlePlayersList;
class IFirstLookBattlePlayer;
class SmoothFollow;

// Controls the map's camera: the overview of the area before a spawn and at the end, kill cams, watching living
// players, and the flight past the best players.
class BattleCameraManager : public engine::Object {
 public:
  struct Pose {
    engine::Vec3 Position;
    engine::Quat Rotation;
  };
  struct MvpFlight {
    Pose start, destination;
    float time = 0;  // seconds
    engine::Curve curve;
    // Called in every frame towards the end of the flight, with the characters' positions in the coordinates of
    // `containerRect`.
    engine::Callback<std::span<const engine::Vec2>> updateUiPositions;
    engine::Ref<engine::UiRect> containerRect;
    std::vector<engine::Vec3> charactersPositions;
  };

  // The camera's current pose becomes the overview of the area.
  BattleCameraManager(engine::Camera& activeCamera, IFirstLookBattlePlayer& localPlayer, GameModeType gm,
                      const IBattlePlayersList& playersList, engine::Component& globalRoutineHost);
  void Clean();

  engine::Camera* activeCamera() const { return _activeCamera.Get(); }
  engine::AudioSource* areaSource() const;

  void AdjustToArea();
  void AdjustToPlayer(engine::SceneObject& target);
  void AdjustToPlayerImmidiate(engine::SceneObject& target);
  // Places the camera behind `target`. It keeps looking at the object that it already follows.
  void SetTroughTarget(engine::SceneObject& target);
  void Deactivate();  // switches the camera off, because the player's own cameras are used again

  // --- Watching living players after death: teammates, or everybody in modes without teams
  // Call after every spawn and death, and when a player has left. If the player whom the camera shows is dead or gone,
  // shows the next one.
  void UpdatePlayerCount();
  engine::Event<> OnPlayerCountUpdated;
  bool IsSpectating() const;
  bool canSpectate() const { return !_playersForSpectate.empty(); }
  bool IsSpectatingPlayer(const IBattlePlayer& player) const;
  void NextPlayer() { StepPlayer(1); }
  void PrevPlayer() { StepPlayer(-1); }
  IBattlePlayer* GetTeammate() const;  // the first living teammate, or null

  // --- Kill cams. Each ends the previous one.
  // Shows the killer from behind the victim, then follows the killer.
  void KillCamProcess(engine::SceneObject& killer);
  // Like KillCamProcess, but follows a teammate afterwards.
  void GameModeKillCamProcess(engine::SceneObject& target);
  void BombKillCamProcess(engine::SceneObject& target) { GameModeKillCamProcess(target); }
  // Like KillCamProcess, but first shows the player's falling body, if there is one.
  void KillCamAfterScreenProcess(engine::SceneObject& killer);
  // Like BombKillCamProcess, but first shows the player's falling body, if there is one.
  void BombKillCamAfterScreenProcess(engine::SceneObject& killer);

  void StartMvpCameraMovement(MvpFlight flight);

 private:
  // One camera change of a kill cam. A null target stands for a teammate.
  struct Cut {
    float afterSeconds;
    engine::Ref<engine::SceneObject> target;
  };
  void ShowCorpse(engine::SceneObject& corpse);
  void ShowFromBehindVictim(engine::SceneObject& target);
  void StartKillCam(std::vector<Cut> cuts);
  engine::Routine KillCam(std::vector<Cut> cuts);
  engine::Routine FlyMvp(MvpFlight flight);
  void StepPlayer(int step);
  void Activate();

  engine::Ref<engine::Camera> _activeCamera;
  engine::Ref<SmoothFollow> _follower;
  const Pose _area;
  engine::Ref<IFirstLookBattlePlayer> _localPlayer;
  const GameModeType _gameModeType;
  engine::Ref<const IBattlePlayersList> _playersList;
  engine::Ref<engine::Component> _globalRoutineHost;
  std::vector<engine::Ref<IBattlePlayer>> _playersForSpectate;
  int _currentSpectatorCameraIndex = 0;
  engine::Ref<IBattlePlayer> _chosenPlayer;  // the player in `_playersForSpectate` whom the camera shows, or null
  engine::RoutineHandle _mvpRoutine, _killCamProcessRoutine;
};
