#pragma once

#include "game/battle/control/SoldierController.h"

class TopDownLocalPlayerLookController;
class TopDownLocalPlayerMoveController;

// Controls the local fighter seen over the shoulder.
class TopDownLocalPlayerSoldierController : public SoldierController {
 public:
  TopDownLocalPlayerSoldierController(IFirstLookBattlePlayer& localPlayer, const SoldierControlSettings& settings,
                                      const ShotAssistSetting& shotAssistSettings, IBattle& battle,
                                      engine::SceneObject& calculator);

  void SetSoldierCamerasEnabled(bool wpnCamera, bool mainCamera) override;  // ignores `wpnCamera`
  engine::Vec3 Orientation() const override;

  // --- For the animation
  engine::Vec3 moveVector() const;
  float normalizedSpeed() const;  // current speed as a fraction of the walking or running speed
  float UpDownRotation() const;   // the camera's pitch in degrees, positive is down

 private:
  bool DoesRunningEndCrouch() const override;

  const engine::Ref<const TopDownLocalPlayerLookController> _lookController;
  const engine::Ref<const TopDownLocalPlayerMoveController> _ownMoveController;
};
