#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

// This folder moves and turns the camera of a spectator.

class BattleInputControllerForSpectator;
class IBattle;
class IThirdLookBattlePlayer;

// Moves the spectator's body: in free flight, behind a fighter, or at a fighter's head.
class MoveControllerForSpectator : public engine::Component {
 public:
  static inline int UsersIDToFollowFromStart = 0;               // the player to follow at the start; 0: nobody
  static inline bool IsFirstLookViewSimulationEnabled = false;  // the camera is at the head of the followed fighter

  // Call this once the battle has its fighters.
  void Init(IBattle& battle);

  // Steps to the next or previous actor number. If no player has it, the spectator keeps following the current one.
  void IncreaseCurPlayerToFollowIndex() { StepActorNumber(1); }
  void DecreaseCurPlayerToFollowIndex() { StepActorNumber(-1); }
  void UnfollowPlayer();
  void ToggleViewType();

  IThirdLookBattlePlayer* PlayerToFollow() const { return _playerToFollow.Get(); }
  engine::Event<IThirdLookBattlePlayer*> OnSpectatingPlayerChangedEvent;  // null: free flight

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<MoveControllerForSpectator>& is);

 private:
  void StepActorNumber(int step);
  void TryToFindPlayerToFollow();
  void FindPlayerToFollowHead();
  void Fly(const BattleInputControllerForSpectator& input);
  void Follow(const BattleInputControllerForSpectator& input);

  float _moveSpeed = 1;  // metres per second in free flight; also scales the speed of following
  engine::Vec3 _firstLookCamPos, _firstLookCamRot;  // relative to the head's bone

  engine::Ref<IBattle> _battle;
  engine::Ref<IThirdLookBattlePlayer> _playerToFollow;
  engine::Ref<engine::SceneObject> _playerToFollowHEAD;  // the head's bone
  float _playerToFollowDistance = 3;
  int _currentPlayerToFollowIndex = 0;  // the actor number that was tried last
};
