#pragma once

#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

class GameConfigAsset : public engine::Asset {
 public:
  float WeaponCameraFOV = 0;  // degrees
  static void Describe(engine::ClassBuilder<GameConfigAsset>& is);
};
