#include "game/battle/views/ItemViews.h"

#include "engine/base/Format.h"
#include "engine/model/Model.h"
#include "engine/model/ModelInstance.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Template.h"
#include "game/assets/AssetManager.h"
#include "game/assets/ModelPivotCreationUtility.h"
#include "game/assets/RenderController.h"

using namespace engine;

ENGINE_DESCRIBE(BaseItemViewController) {
  is.Fields<&BaseItemViewController::SystemName>();
}
ENGINE_DESCRIBE(BaseWeaponViewController) {
  is.Base<BaseItemViewController>();
  is.Fields<&BaseWeaponViewController::WeaponType>();
}
ENGINE_DESCRIBE(WeaponPartViewController) {
  is.Base<BaseItemViewController>();
}
ENGINE_DESCRIBE(BaseGrenadeViewController) {
  is.Base<BaseItemViewController>();
}
ENGINE_DESCRIBE(ThirdLookViewBoosterController) {
  is.Base<BaseItemViewController>();
}
ENGINE_DESCRIBE(WeaponSettings) {
  is.Fields<&WeaponSettings::DummyRotation, &WeaponSettings::Box>();
}
ENGINE_DESCRIBE(KillstreakSettings) {}

namespace {

void PrepareForViewer(SceneObject& dummy, SceneObject& model) {
  ModelPivotCreationUtility::LayDown(model);
  const Bounds bounds = ModelPivotCreationUtility::LocalBounds(dummy);
  BoxCollider& box = dummy.AddComponent<BoxCollider>();
  box.SetBox(bounds.center, bounds.extents * 2);
  box.SetEnabled(false);
  dummy.GetComponent<WeaponSettings>()->Box = &box;
}

// An item that has no template of its own needs only its model, which serves all looks: "thirdlook/MG_Badger" is
// "Models/Weapons/MG_Badger" with these components.
template <class... Components>
Object* TemplateOfModel(std::string_view folder, std::string_view name, const ClassInfo& type,
                        bool isMenuWeapon = false) {
  const std::string systemName(name.substr(name.rfind('/') + 1));
  const std::string model = Format("Models/{0}/{1}", folder, systemName);
  if (&type != &ClassOf<SceneObject>() || !Model::Load(model)) return nullptr;
  const std::string path = Format("OfModels/{0}/{1}", folder, name);
  Templates::Define(path, [=](SceneObject& root) {
    SceneObject& usable = isMenuWeapon ? SceneObject::Create("Dummy_" + systemName, &root) : root;
    SceneObject& seen = isMenuWeapon ? SceneObject::Create(systemName, &usable) : root;
    seen.AddComponent<ModelInstance>().SetModel(model);
    usable.AddComponent<RenderController>().DoFind();
    (usable.AddComponent<Components>(), ...);
    if (isMenuWeapon) PrepareForViewer(usable, seen);
  });
  return Templates::Load(path);
}

Object* MakeWeapon(std::string_view name, const ClassInfo& type) {
  return TemplateOfModel<WeaponSettings, BaseWeaponViewController>("Weapons", name, type, name.starts_with("menu/"));
}
Object* MakeWeaponPart(std::string_view name, const ClassInfo& type) {
  return TemplateOfModel<WeaponPartViewController>("WeaponParts", name, type);
}
Object* MakeGrenade(std::string_view name, const ClassInfo& type) {
  return TemplateOfModel<WeaponSettings, BaseGrenadeViewController>("Grenades", name, type);
}
Object* MakeBooster(std::string_view name, const ClassInfo& type) {
  return TemplateOfModel<ThirdLookViewBoosterController>("Boosters", name, type);
}
Object* MakeKillstreak(std::string_view name, const ClassInfo& type) {
  return TemplateOfModel<KillstreakSettings, BaseItemViewController>("Killstreaks", name, type);
}

[[maybe_unused]] const bool areKnown[] = {AssetManager::AddMaker(AssetGroupType::WeaponPrefab, &MakeWeapon),
                                          AssetManager::AddMaker(AssetGroupType::WeaponPartPrefab, &MakeWeaponPart),
                                          AssetManager::AddMaker(AssetGroupType::GrenadePrefab, &MakeGrenade),
                                          AssetManager::AddMaker(AssetGroupType::BoosterPrefab, &MakeBooster),
                                          AssetManager::AddMaker(AssetGroupType::KillstreakPrefab, &MakeKillstreak)};

}  // namespace
