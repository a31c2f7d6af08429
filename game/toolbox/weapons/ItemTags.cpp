/*
 * Registers the fields of components that tag item templates, and attaches parts to a weapon by
 * their path below a root object. Init has to run before AddChild, unless the root was loaded with
 * the asset.
 */
#include "game/toolbox/weapons/ItemTags.h"

#include "engine/base/Log.h"

using namespace engine;

void FirstLookWeaponAvatarWrap::Init(SceneObject& root) {
  _root = &root;
  SetName(root.Name());
}

void FirstLookWeaponAvatarWrap::AddChild(std::string_view transformPath, SceneObject& child) const {
  // A missing root takes the same error path as an unknown path, and the child then keeps its
  // parent. A path that leads through another child is found only once that child is attached.
  SceneObject* const parent = _root ? _root->Find(transformPath) : nullptr;
  if (!parent) return Log::Error("[FirstLookWeaponAvatarWrap.AddChild] {0} has no {1}", Name(), transformPath);
  child.SetParent(parent);
}

ENGINE_DESCRIBE(BaseItemEditorInfo) {
  is.Fields<&BaseItemEditorInfo::SystemName>();
}
// There are no fields beyond the inherited SystemName, so the type itself tells an accessory from
// other items.
ENGINE_DESCRIBE(EditorAccessoryInfo) {
  is.Base<BaseItemEditorInfo>();
}
ENGINE_DESCRIBE(EditorBoosterInfo) {
  is.Base<BaseItemEditorInfo>();
  is.Fields<&EditorBoosterInfo::Type>();
}
ENGINE_DESCRIBE(EditorWeaponInfo) {
  is.Base<BaseItemEditorInfo>();
  is.Fields<&EditorWeaponInfo::Type>();
}
ENGINE_DESCRIBE(EditorWeaponPartInfo) {
  is.Base<BaseItemEditorInfo>();
  is.Fields<&EditorWeaponPartInfo::Type>();
}
ENGINE_DESCRIBE(WeaponPartPrefabInfo) {
  using Self = WeaponPartPrefabInfo;
  is.Fields<&Self::WeaponPartInfo, &Self::LODGroup, &Self::ViewController, &Self::RenderController,
            &Self::CharmParentTransform>();
}
ENGINE_DESCRIBE(EditorAnimationSampler) {
  is.Fields<&EditorAnimationSampler::ObjectsSampleData>();
}
// The root is a stored field too, although it is private and Init can replace it.
ENGINE_DESCRIBE(FirstLookWeaponAvatarWrap) {
  is.Fields<&FirstLookWeaponAvatarWrap::_root>();
}
