#pragma once

#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

// Aim assistance settings of a weapon.
class WeaponShotAssetData : public engine::Asset {
 public:
  float autoShotDelay = 0.5f;  // seconds
  float aimClampedSpeed = 1.8f;
  static void Describe(engine::ClassBuilder<WeaponShotAssetData>& is);
};
