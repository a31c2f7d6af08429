#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

namespace engine {
class Material;
class Mesh;
}  // namespace engine

// The meshes of a skin, in order.
struct MeshSetAsset : engine::Asset {
  std::vector<engine::Ref<engine::Mesh>> meshes;

  int meshesCount() const { return static_cast<int>(meshes.size()); }
  engine::Mesh* GetMesh(int index) const { return index >= 0 && index < meshesCount() ? meshes[index].Get() : nullptr; }
  static void Describe(engine::ClassBuilder<MeshSetAsset>& is);
};

// For data assets: materials by the name of their group.
using MaterialGroupSerializableDictionary = std::map<std::string, std::vector<engine::Ref<engine::Material>>>;
