#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/storage/Asset.h"
#include "game/core/types/HitZones.h"
#include "game/core/types/WeaponType.h"

// The templates of one effect, such as a tracer or the sparks of a surface.
struct EffectDataAsset : engine::Asset {
  std::vector<engine::Ref<engine::SceneObject>> effects;
  int Count() const { return static_cast<int>(effects.size()); }
  static void Describe(engine::ClassBuilder<EffectDataAsset>& is);
};

// The next three assets define how many copies the pools have at the start of a battle: for units, surface effects and
// weapon effects.

struct BattleUnitEffectDataInfoAsset : engine::Asset {
  struct BattleUnitEffectInfo {
    std::string BattleUnitName;
    int Count = 0;
    static void Describe(engine::ClassBuilder<BattleUnitEffectInfo>& is);
  };
  std::vector<BattleUnitEffectInfo> EffectInfos;
  static void Describe(engine::ClassBuilder<BattleUnitEffectDataInfoAsset>& is);
};

struct SparkEffectDataInfoAsset : engine::Asset {
  struct SparkEffectInfo {
    WallHitZone hitZone = WallHitZone::NONE;
    int Count = 0;
    static void Describe(engine::ClassBuilder<SparkEffectInfo>& is);
  };
  std::vector<SparkEffectInfo> EffectInfos;
  static void Describe(engine::ClassBuilder<SparkEffectDataInfoAsset>& is);
};

struct WeaponEffectDataInfoAsset : engine::Asset {
  struct WeaponEffectInfo {
    WeaponType weaponType = WeaponType::NONE;
    int Count = 0;
    static void Describe(engine::ClassBuilder<WeaponEffectInfo>& is);
  };
  std::vector<WeaponEffectInfo> EffectInfos;
  static void Describe(engine::ClassBuilder<WeaponEffectDataInfoAsset>& is);
};
