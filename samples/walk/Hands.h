#pragma once

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"
#include "game/input/battle/Controlled.h"

class IBattleInputController;

namespace samples {

// What the tester's hands ask of the walker in this frame.
struct Wishes {
  engine::Vec2 move;  // right and forward, at most of length 1
  engine::Vec2 turn;  // degrees right and down
  bool jumps = false, crouches = false, fires = false, aims = false, reloads = false;
};

// Stands in for the fighter and his battle before the game's own input controller, and gathers its commands.
class Hands : public engine::Component, public IdleFighter, public IControlledBattle {
 public:
  Wishes TakeWishes();  // once a frame

  void OnCreate() override;

 private:
  void OnFirstShotButtonInputStart() override { _fires = _hasPulledTrigger = true; }
  void OnFirstShotButtonInputEnd() override { _fires = false; }
  bool Zoom() const override { return _zoom; }
  void SetZoom(bool zoom) override { _zoom = zoom; }
  std::optional<ControlledWeapon> CurrentWeapon() const override { return ControlledWeapon{.CanReload = true}; }
  void TryToStartReloading() override { _reloads = true; }
  void ShowGameMenuPopup() override;

  // A walk is no battle.
  void ShowTabScorePopup() override {}
  void ShowChatPopup() override {}
  void SetIsSecondFireBtnPressed(bool) override {}
  void TryFinishKillstreak(int) override {}
  bool IsBombMode() const override { return false; }
  void SendBombRequest(BombRequest) override {}
  bool IsTutorialActive() const override { return false; }
  TutorialStepKind CurrentTutorialStep() const override { return TutorialStepKind::Other; }

  engine::Ref<IBattleInputController> _input;
  engine::Ref<engine::SceneObject> _touchControls;
  bool _fires = false, _zoom = false, _wasJumpPressed = false;
  bool _hasPulledTrigger = false, _reloads = false;  // since the last frame
};

}  // namespace samples
