#include "game/battle/views/body/BotColdWeaponAnimationsController.h"

#include "engine/base/Log.h"

using namespace engine;

void BotColdWeaponAnimationsController::LaunchColdWeapon(Callback<> onShotHit) {
  _onColdWeaponShotHit = std::move(onShotHit);
  _onColdWeaponQuickShotShotHit = nullptr;
}

void BotColdWeaponAnimationsController::LaunchColdWeaponQuickShot(Callback<> onQuickShotHit) {
  _onColdWeaponShotHit = nullptr;
  _onColdWeaponQuickShotShotHit = std::move(onQuickShotHit);
}

void BotColdWeaponAnimationsController::OnHitEventHandler(int hitType) {
  if (hitType != 0 && hitType != 1) {
    return Log::Error("[{0}.OnHitEventHandler] Unknown hitType = {1}!", TypeName(), hitType);
  }
  std::exchange(hitType == 0 ? _onColdWeaponShotHit : _onColdWeaponQuickShotShotHit, nullptr)();
}

ENGINE_DESCRIBE(BotColdWeaponAnimationsController) {
  is.Methods<&BotColdWeaponAnimationsController::OnHitEventHandler>();
}
