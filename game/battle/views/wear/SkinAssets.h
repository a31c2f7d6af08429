#pragma once

#include <string>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "engine/scene/SceneObject.h"
#include "engine/storage/Asset.h"
#include "game/core/types/ItemTypes.h"

// This folder has the clothes of fighters: the assets of skins and accessories, the slots that show them, and the
// classes that load them.
//
// A skin or a pair of gloves consists of two assets with the same path in two asset groups: one for its meshes, one for
// its paints. If there are no such files, both are created from the model of that name; see WearMakers.cpp.

// The meshes for one slot, in all levels of detail.
class MeshSetAsset : public engine::Asset {
 public:
  std::string model;  // such as "Models/Fighters/Ranger"; empty: uses the skin's own meshes, as gloves do
  static void Describe(engine::ClassBuilder<MeshSetAsset>& is);
};

// The paints for one slot, which replace the model's own.
class PaintsAsset : public engine::Asset {
 public:
  std::string paints;  // such as "Models/Wears/Gloves_Grip"; empty: the model's own
  static void Describe(engine::ClassBuilder<PaintsAsset>& is);
};

// One part of a skin: either meshes, or an accessory that belongs to it.
struct WearAttachment {
  SkinWearType WearSlotType = SkinWearType::None;
  engine::Ref<MeshSetAsset> meshSet;
  engine::Ref<engine::SceneObject> accessory;  // a template
  static void Describe(engine::ClassBuilder<WearAttachment>& is);
};

class SkinAsset : public engine::Asset {
 public:
  std::vector<WearAttachment> attachments;
  static void Describe(engine::ClassBuilder<SkinAsset>& is);
};

struct SkinMaterialAttachment {
  SkinWearType WearSlotType = SkinWearType::None;
  engine::Ref<PaintsAsset> material;
  static void Describe(engine::ClassBuilder<SkinMaterialAttachment>& is);
};

class SkinMaterialAsset : public engine::Asset {
 public:
  std::vector<SkinMaterialAttachment> attachments;
  static void Describe(engine::ClassBuilder<SkinMaterialAsset>& is);
};
