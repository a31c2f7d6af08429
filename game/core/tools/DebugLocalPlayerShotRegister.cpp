/*
 * Keeps a bounded queue of shots with the objects they hit.
 */
#include "game/core/tools/DebugLocalPlayerShotRegister.h"

void DebugLocalPlayerShotRegister::RegistrateShot(const engine::Vec3& originPosition,
                                                  std::shared_ptr<const Shot> shotData,
                                                  std::span<const engine::RaycastHit> hits) {
  if (Count() == maxSnapDataSize) {
    if (!enableCyclicShotRegData) return;
    _snapedShots.pop_front();
  }
  ShotReg& shot = _snapedShots.emplace_back(ShotReg{originPosition, std::move(shotData), {}});
  for (const engine::RaycastHit& hit : hits) {
    // Empty hits are skipped, so positions here can differ from those in `hits`.
    if (hit) shot._targetTransforms.push_back(hit.Object());
  }
}

// The pointer stays valid while new shots are added, until its own shot is dropped or Clear is
// called.
const ShotReg* DebugLocalPlayerShotRegister::GetReg(int index) {
  return index >= 0 && index < Count() ? &_snapedShots[index] : nullptr;
}
