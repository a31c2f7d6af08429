/*
 * Bundles a skin's material with a glow switch and the glow's settings, all read-only to callers.
 * The glow is off by default, and the settings can be read even then.
 */
#pragma once

#include "engine/render/Material.h"
#include "game/battle/views/items/parts/EmissionAnimatorData.h"

// The material of a weapon skin, which may glow.
class EmissionMaterialAsset : public engine::Asset {
 public:
  engine::Material* material() const { return _material.Get(); }
  bool emissionEnabled() const { return _emissionEnabled; }
  const EmissionAnimatorData& emissionAnimatorData() const { return _emissionAnimatorData; }
  static void Describe(engine::ClassBuilder<EmissionMaterialAsset>& is);

 private:
  engine::Ref<engine::Material> _material;
  bool _emissionEnabled = false;
  EmissionAnimatorData _emissionAnimatorData;
};
