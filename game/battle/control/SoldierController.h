#pragma once

#include "game/battle/control/BaseSoldierController.h"
#include "game/battle/control/motor/RemoteControlSender.h"

class MoveController;

// Leads the fighter who is seen through his own eyes. In each frame he turns, moves, tells the server, and sets his
// cameras; and he keeps the body's motion flags.
class SoldierController : public BaseSoldierController {
 public:
  // The body has a look controller and a MoveController. `calculator`: the capsule that walks for him.
  SoldierController(IFirstLookBattlePlayer& localPlayer, const SoldierControlSettings& settings,
                    const ShotAssistSetting& shotAssistSettings, IBattle& battle, engine::SceneObject& calculator);

  void Spawn(const engine::Vec3& position, const engine::Vec3& rotation) override;
  void CustomUpdate() override;
  void Kill() override;
  void BlockMoveController(MoveBlocker who, bool block) override;
  void SetSoldierCamerasEnabled(bool wpnCamera, bool mainCamera) override;

  bool IsRunning() const override;
  bool IsSprinting() const override;
  const std::string& ColliderTag() const override;
  engine::Vec3 CalculatorPosition() const override;
  engine::Vec3 Orientation() const override;
  void SetOrientation(const engine::Vec3& yawAndPitch) override;
  void OnDoubleTapJump() override;

 protected:
  virtual bool DoesRunningEndCrouch() const { return true; }
  // Of the way from straight up to straight down, as the others are told it.
  static float UpDownShare(float pitch) { return engine::Clamp(pitch / 180 + 0.5f, 0.0f, 0.96f); }

 private:
  void SetMoveBlockers(int blockers);
  void UpdateStance();
  void Move();

  const engine::Ref<MoveController> _moveController;
  RemoteControlSender _remoteControlSender;
  uint8_t _moveBlockers = 0;  // a bit for each
};
