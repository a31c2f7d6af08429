#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

// This folder moves and turns the camera of somebody who only watches.

class BattleInputControllerForSpectator;
class IBattle;
class IThirdLookBattlePlayer;

// Flies the spectator's body freely, behind a fighter, or in that fighter's head.
class MoveControllerForSpectator : public engine::Component {
 public:
  static inline int UsersIDToFollowFromStart = 0;               // 0: nobody in particular
  static inline bool IsFirstLookViewSimulationEnabled = false;  // the camera is in the head of whom it follows

  // Once the battle has its fighters.
  void Init(IBattle& battle);

  // One seat further or back. At an empty one the spectator stays with whom he has.
  void IncreaseCurPlayerToFollowIndex() { StepSeat(1); }
  void DecreaseCurPlayerToFollowIndex() { StepSeat(-1); }
  void UnfollowPlayer();
  void ToggleViewType();

  IThirdLookBattlePlayer* PlayerToFollow() const { return _playerToFollow.Get(); }
  engine::Event<IThirdLookBattlePlayer*> OnSpectatingPlayerChangedEvent;  // null: he flies freely

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<MoveControllerForSpectator>& is);

 private:
  void StepSeat(int step);
  void TryToFindPlayerToFollow();
  void FindPlayerToFollowHead();
  void Fly(const BattleInputControllerForSpectator& input);
  void Follow(const BattleInputControllerForSpectator& input);

  float _moveSpeed = 1;                             // metres a second in free flight; following is as much quicker
  engine::Vec3 _firstLookCamPos, _firstLookCamRot;  // within the head's bone

  engine::Ref<IBattle> _battle;
  engine::Ref<IThirdLookBattlePlayer> _playerToFollow;
  engine::Ref<engine::SceneObject> _playerToFollowHEAD;  // the bone
  float _playerToFollowDistance = 3;
  int _currentPlayerToFollowIndex = 0;  // the actor number that was tried last
};
