/*
 * Lets a spectator take the place of a soldier controller although he has no fighter to steer. The
 * constructor hands the player, the settings and the battle to the base class, and the overrides
 * are empty or give neutral answers.
 */
#pragma once

#include "game/battle/control/BaseSoldierController.h"

// The soldier controller of a spectator. It does not move the body: MoveControllerForSpectator and
// LookControllerForSpectating do.
class SoldierControllerForSpectating : public BaseSoldierController {
 public:
  SoldierControllerForSpectating(IFirstLookBattlePlayer& localPlayer, const ShotAssistSetting& shotAssistSettings,
                                 IBattle& battle)
      : BaseSoldierController(localPlayer, {}, shotAssistSettings, battle) {}

  void Spawn(const engine::Vec3&, const engine::Vec3&) override {}
  void CustomUpdate() override {}
  void Kill() override {}
  void BlockMoveController(MoveBlocker, bool) override {}
  void SetSoldierCamerasEnabled(bool, bool) override {}
  bool IsRunning() const override { return false; }
  bool IsSprinting() const override { return false; }
  const std::string& ColliderTag() const override { return _noTag; }
  // A zero vector wherever the camera is, so it does not tell the spectator's position.
  engine::Vec3 CalculatorPosition() const override { return {}; }
  engine::Vec3 Orientation() const override { return {}; }
  void SetOrientation(const engine::Vec3&) override {}
  void OnDoubleTapJump() override {}

 private:
  // ColliderTag returns a reference, so the string must live as long as the controller.
  const std::string _noTag;
};
