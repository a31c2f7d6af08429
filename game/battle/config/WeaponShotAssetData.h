#pragma once

#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

// This folder has the weapons' tuning assets: shots, switching, and glowing materials.

// How a weapon's shots are helped.
class WeaponShotAssetData : public engine::Asset {
 public:
  float autoShotDelay = 0.5f;  // seconds
  float aimClampedSpeed = 1.8f;
  static void Describe(engine::ClassBuilder<WeaponShotAssetData>& is);
};
