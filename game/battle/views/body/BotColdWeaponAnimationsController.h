#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

// Notifies a bot when its melee strike hits. Tracks one strike at a time, and calls its callback once.
class BotColdWeaponAnimationsController : public engine::Component {
 public:
  void LaunchColdWeapon(engine::Callback<> onShotHit);
  void LaunchColdWeaponQuickShot(engine::Callback<> onQuickShotHit);

  // Animation event: 0 for a normal strike, 1 for a quick strike.
  void OnHitEventHandler(int hitType);

  void OnDisable() override { LaunchColdWeapon({}); }
  static void Describe(engine::ClassBuilder<BotColdWeaponAnimationsController>& is);

 private:
  engine::Callback<> _onColdWeaponShotHit, _onColdWeaponQuickShotShotHit;
};
