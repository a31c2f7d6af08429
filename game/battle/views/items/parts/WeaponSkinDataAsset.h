#pragma once

#include <string>

#include "engine/render/Material.h"

// The resource paths of a skin's three textures.
struct BaseTextureSetInfo {
  std::string DiffuseResourcesPath, SpecularResourcesPath, NormalResourcesPath;
};

// A skin that tiles a pattern over those parts of a weapon whose names contain "paintpart".
struct WeaponSkinDataAsset : engine::Asset {
  engine::Ref<engine::Material> material;
  engine::Ref<engine::Texture> tiledTex, tiledSpec;
  engine::Vec2 tilling{1, 1};
  static void Describe(engine::ClassBuilder<WeaponSkinDataAsset>& is);
};
