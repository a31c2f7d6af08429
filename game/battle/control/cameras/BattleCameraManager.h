#pragma once

#include <span>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Curve.h"
#include "engine/scene/SceneObject.h"
#include "game/core/types/GameModeType.h"

// This folder has the camera that shows a battle while the player does not look through his fighter's eyes, and small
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

// Leads the map's camera: over the area before a spawn and at the end, to the killer after a death, behind the living,
// and through the flight past the best players.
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
    // Towards its end, in every frame: where the characters are seen, within the rectangle.
    engine::Callback<std::span<const engine::Vec2>> updateUiPositions;
    engine::Ref<engine::UiRect> containerRect;
    std::vector<engine::Vec3> charactersPositions;
  };

  // Where the camera stands now is the view over the area.
  BattleCameraManager(engine::Camera& activeCamera, IFirstLookBattlePlayer& localPlayer, GameModeType gm,
                      const IBattlePlayersList& playersList, engine::Component& globalRoutineHost);
  void Clean();

  engine::Camera* activeCamera() const { return _activeCamera.Get(); }
  engine::AudioSource* areaSource() const;

  void AdjustToArea();
  void AdjustToPlayer(engine::SceneObject& target);
  void AdjustToPlayerImmidiate(engine::SceneObject& target);
  void SetTroughTarget(engine::SceneObject& target);  // from behind him, at whom the camera follows
  void Deactivate();                                  // the player has eyes again

  // --- watching the living while he is dead: his team, or everybody where there are no teams
  void UpdatePlayerCount();  // after anybody's spawn or death
  bool IsSpectating() const;
  bool canSpectate() const { return !_playersForSpectate.empty(); }
  bool IsSpectatingPlayer(const IBattlePlayer& player) const;
  void NextPlayer() { StepPlayer(1); }
  void PrevPlayer() { StepPlayer(-1); }
  IBattlePlayer* GetTeammate() const;  // the first one alive, or null

  // --- after his death. Each ends the one before it.
  // The killer, seen past the victim; then behind the killer.
  void KillCamProcess(engine::SceneObject& killer);
  // The same, but then behind a teammate.
  void GameModeKillCamProcess(engine::SceneObject& target);
  void BombKillCamProcess(engine::SceneObject& target) { GameModeKillCamProcess(target); }
  // Both begin with the player's own fall, where he has a body that falls.
  void KillCamAfterScreenProcess(engine::SceneObject& killer);
  void BombKillCamAfterScreenProcess(engine::SceneObject& killer);

  void StartMvpCameraMovement(MvpFlight flight);

 private:
  // A null target stands for a teammate.
  struct Cut {
    float afterSeconds;
    engine::Ref<engine::SceneObject> target;
  };
  void ShowPastVictim(engine::SceneObject& target);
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
  engine::Ref<IBattlePlayer> _chosenPlayer;  // of that list, for as long as the camera is on him
  engine::RoutineHandle _mvpRoutine, _killCamProcessRoutine;
};
