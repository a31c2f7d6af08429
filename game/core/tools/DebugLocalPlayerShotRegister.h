#pragma once

// Not in use yet: for testers.

#include <deque>
#include <memory>
#include <span>

#include "engine/physics/Physics.h"

class Shot;

struct ShotReg {
  engine::Vec3 originPosition;
  std::shared_ptr<const Shot> shotData;
  std::vector<engine::Ref<engine::SceneObject>> _targetTransforms;  // what it hit, in the order of the hits
};

// Keeps the local player's shots for a later look.
class DebugLocalPlayerShotRegister {
 public:
  static inline bool enableDebug = false;              // for those who register
  static inline bool enableCyclicShotRegData = false;  // a full register drops the oldest shot, not the new one
  static constexpr int maxSnapDataSize = 120;

  static void RegistrateShot(const engine::Vec3& originPosition, std::shared_ptr<const Shot> shotData,
                             std::span<const engine::RaycastHit> hits);
  static int Count() { return static_cast<int>(_snapedShots.size()); }
  static const ShotReg* GetReg(int index);  // null outside of the register
  static void Clear() { _snapedShots.clear(); }

 private:
  static inline std::deque<ShotReg> _snapedShots;  // oldest first
};
