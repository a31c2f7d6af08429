#pragma once

#include <string>

#include "engine/render/Material.h"

// The paths of a skin's three pictures.
struct BaseTextureSetInfo {
  std::string DiffuseResourcesPath, SpecularResourcesPath, NormalResourcesPath;
};

// A skin that lays a pattern over the parts of a weapon whose names contain "paintpart".
struct WeaponSkinDataAsset : engine::Asset {
  engine::Ref<engine::Material> material;
  engine::Ref<engine::Texture> tiledTex, tiledSpec;
  engine::Vec2 tilling{1, 1};
  static void Describe(engine::ClassBuilder<WeaponSkinDataAsset>& is);
};
