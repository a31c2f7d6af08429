#pragma once

#include <string>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "engine/scene/SceneObject.h"
#include "engine/storage/Asset.h"
#include "game/core/types/ItemTypes.h"

// This folder dresses fighters: what skins and accessories are made of, the slots that wear them, and who loads them.
//
// A skin, and a pair of gloves, is two assets of one path in two groups: its shapes and its paints. Where there is no
// file, both are made of the model of that name; see WearMakers.cpp.

// The shapes for one slot, in all their levels of detail.
class MeshSetAsset : public engine::Asset {
 public:
  std::string model;  // such as "Models/Fighters/Ranger". Empty: the skin's own shapes serve, as they do for gloves
  static void Describe(engine::ClassBuilder<MeshSetAsset>& is);
};

// The material for one slot: paints that win over the model's own.
class PaintsAsset : public engine::Asset {
 public:
  std::string paints;  // such as "Models/Wears/Gloves_Grip". Empty: the model's own
  static void Describe(engine::ClassBuilder<PaintsAsset>& is);
};

// One part of a skin: shapes, or else an accessory that comes with it.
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
