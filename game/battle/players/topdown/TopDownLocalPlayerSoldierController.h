#pragma once

#include "game/battle/control/SoldierController.h"

class TopDownLocalPlayerLookController;
class TopDownLocalPlayerMoveController;

// Leads the fighter who is seen over his shoulder.
class TopDownLocalPlayerSoldierController : public SoldierController {
 public:
  TopDownLocalPlayerSoldierController(IFirstLookBattlePlayer& localPlayer, const SoldierControlSettings& settings,
                                      const ShotAssistSetting& shotAssistSettings, IBattle& battle,
                                      engine::SceneObject& calculator);

  void SetSoldierCamerasEnabled(bool wpnCamera, bool mainCamera) override;  // there is only the main one
  engine::Vec3 Orientation() const override;

  // --- for his legs and his back
  engine::Vec3 moveVector() const;
  float normalizedSpeed() const;  // of his walk, or of his run
  float UpDownRotation() const;   // degrees, down is positive

 private:
  bool DoesRunningEndCrouch() const override;

  const engine::Ref<const TopDownLocalPlayerLookController> _lookController;
  const engine::Ref<const TopDownLocalPlayerMoveController> _ownMoveController;
};
