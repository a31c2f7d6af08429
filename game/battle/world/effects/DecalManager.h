#pragma once

#include "engine/effects/Decal.h"
#include "engine/storage/Resources.h"
#include "game/battle/world/effects/EffectRing.h"
#include "game/core/types/HitZones.h"

// A bullet hole.
class ShotDecal : public engine::Decal {
 public:
  void Enable() { Owner().SetActive(true); }
  void Disable() { Owner().SetActive(false); }
  static void Describe(engine::ClassBuilder<ShotDecal>& is);
};

// The decals for each kind of surface.
class DecalsEffectsAssetData : public engine::Asset {
 public:
  const ShotDecal* MainPrefab() const;
  // A random decal for this kind of surface. Null if it has none.
  const engine::Decal::Look* GetSprite(WallHitZone zone) const;
  static void Describe(engine::ClassBuilder<DecalsEffectsAssetData>& is);

 private:
  using SpriteBank = std::vector<engine::Decal::Look>;
  const SpriteBank& SpriteBankOf(WallHitZone zone) const;

  engine::Ref<engine::SceneObject> _mainPrefab;
  SpriteBank _metal, _wood, _stone, _grass, _glass, _fabric, _plast;
};

// The bullet holes of a battle. Each new one replaces the oldest. Creates none until its asset has been loaded.
class DecalManager : public engine::Object {
 public:
  explicit DecalManager(int maxDecalCount);

  // Adds a bullet hole. It moves with `relativeParent`, unless that is null.
  void CreateDecal(const engine::Vec3& position, WallHitZone hitZoneType, const engine::Vec3& normal,
                   engine::SceneObject* relativeParent);
  void ClearDecals() { _decalsPool.ClearPool(); }
  void Dispose() { _load.Cancel(); }

 private:
  void OnLoadEffectAsset(engine::Asset* asset);

  int _maxDecalCount;
  engine::Ref<DecalsEffectsAssetData> _decalsEffectsAssetData;
  EffectRing<ShotDecal> _decalsPool;
  engine::LoadHandle _load;
};
