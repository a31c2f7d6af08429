#pragma once

#include "game/battle/control/BaseSoldierController.h"
#include "game/battle/control/motor/RemoteControlSender.h"

class MoveController;

// Controls a fighter in first person. In each frame it turns and moves the body, sends the move to the server and
// updates the cameras. It also maintains the motion flags.
class SoldierController : public BaseSoldierController {
 public:
  // The body must have a look controller and a MoveController. `calculator` is the capsule that moves through the map
  // for the body.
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
  // Converts a pitch in degrees to the normalised pitch sent to other clients: 0 is up, 0.5 level, 1 down.
  static float NormalisedPitch(float pitch) { return engine::Clamp(pitch / 180 + 0.5f, 0.0f, 0.96f); }

 private:
  void SetMoveBlockers(int blockers);
  void UpdateStance();
  void Move();

  const engine::Ref<MoveController> _moveController;
  RemoteControlSender _remoteControlSender;
  uint8_t _moveBlockers = 0;  // one bit for each MoveBlocker
};
