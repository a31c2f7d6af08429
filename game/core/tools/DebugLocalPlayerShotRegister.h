#pragma once

#include <deque>
#include <memory>
#include <span>

#include "engine/physics/Physics.h"

class Shot;

struct ShotReg {
  engine::Vec3 originPosition;
  std::shared_ptr<const Shot> shotData;
  std::vector<engine::Ref<engine::SceneObject>> _targetTransforms;  // the objects that the shot hit, in order
};

// Records the local player's shots, so that testers can inspect them later. The game does not use it yet.
class DebugLocalPlayerShotRegister {
 public:
  static inline bool enableDebug = false;              // checked by the callers of RegistrateShot
  static inline bool enableCyclicShotRegData = false;  // when full, drops the oldest shot instead of the new one
  static constexpr int maxSnapDataSize = 120;

  static void RegistrateShot(const engine::Vec3& originPosition, std::shared_ptr<const Shot> shotData,
                             std::span<const engine::RaycastHit> hits);
  static int Count() { return static_cast<int>(_snapedShots.size()); }
  static const ShotReg* GetReg(int index);  // null if the index is out of range
  static void Clear() { _snapedShots.clear(); }

 private:
  static inline std::deque<ShotReg> _snapedShots;  // oldest first
};
