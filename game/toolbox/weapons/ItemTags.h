#pragma once

#include <string>
#include <vector>

#include "engine/render/LodGroup.h"
#include "game/animation/flow/FlowObjectSampleData.h"
#include "game/assets/RenderController.h"
#include "game/battle/views/items/parts/WeaponPartViewController.h"
#include "game/core/types/ItemTypes.h"

// Marks the template of an item.
class BaseItemEditorInfo : public engine::Component {
 public:
  std::string SystemName;
  static void Describe(engine::ClassBuilder<BaseItemEditorInfo>& is);
};

class EditorAccessoryInfo : public BaseItemEditorInfo {
 public:
  static void Describe(engine::ClassBuilder<EditorAccessoryInfo>& is);
};

class EditorBoosterInfo : public BaseItemEditorInfo {
 public:
  BoosterType Type{};
  static void Describe(engine::ClassBuilder<EditorBoosterInfo>& is);
};

class EditorWeaponInfo : public BaseItemEditorInfo {
 public:
  WeaponType Type{};
  static void Describe(engine::ClassBuilder<EditorWeaponInfo>& is);
};

class EditorWeaponPartInfo : public BaseItemEditorInfo {
 public:
  WeaponPartType Type{};
  static void Describe(engine::ClassBuilder<EditorWeaponPartInfo>& is);
};

// Marks the template of a weapon part, and stores the positions of its pieces.
class WeaponPartPrefabInfo : public engine::Component {
 public:
  engine::Ref<EditorWeaponPartInfo> WeaponPartInfo;
  engine::Ref<engine::LodGroup> LODGroup;
  engine::Ref<WeaponPartViewController> ViewController;
  engine::Ref<::RenderController> RenderController;
  engine::Ref<engine::SceneObject> CharmParentTransform;
  static void Describe(engine::ClassBuilder<WeaponPartPrefabInfo>& is);
};

// Lists the objects that an item's clips animate, for tools that create such clips.
class EditorAnimationSampler : public engine::Component {
 public:
  std::vector<FlowObjectSampleData> ObjectsSampleData;
  static void Describe(engine::ClassBuilder<EditorAnimationSampler>& is);
};

// Assembles a first-person weapon below one root object.
class FirstLookWeaponAvatarWrap : public engine::Asset {
 public:
  void Init(engine::SceneObject& root);  // gives this asset the name of `root`
  // Logs an error if there is no object at this path.
  void AddChild(std::string_view transformPath, engine::SceneObject& child) const;
  static void Describe(engine::ClassBuilder<FirstLookWeaponAvatarWrap>& is);

 private:
  engine::Ref<engine::SceneObject> _root;
};
