#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

// Tells a bot the moment at which his blade lands. It waits for one strike at a time, and calls once.
class BotColdWeaponAnimationsController : public engine::Component {
 public:
  void LaunchColdWeapon(engine::Callback<> onShotHit);
  void LaunchColdWeaponQuickShot(engine::Callback<> onQuickShotHit);

  // The clips' event: 0 for a swing, 1 for a quick strike.
  void OnHitEventHandler(int hitType);

  void OnDisable() override { LaunchColdWeapon({}); }
  static void Describe(engine::ClassBuilder<BotColdWeaponAnimationsController>& is);

 private:
  engine::Callback<> _onColdWeaponShotHit, _onColdWeaponQuickShotShotHit;
};
