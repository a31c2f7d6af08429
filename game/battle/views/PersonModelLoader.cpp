#include "game/battle/views/PersonModelLoader.h"

#include "engine/scene/Template.h"
#include "game/assets/AssetManager.h"
#include "game/assets/RenderController.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/contracts/BattleUnitViewBase.h"
#include "game/battle/views/items/BoosterViewController.h"
#include "game/core/utils/Utils.h"

using namespace engine;
using enum AssetGroupType;

namespace PersonModelLoader {

namespace {

constexpr int kKeepLayer = -1, kMenuLayer = 8;
constexpr const char *kThirdLook = "thirdlook/", *kFirstLook = "firstlook/", *kTopDown = "topdown/", *kMenu = "menu/";

template <class Mark>
bool LacksComponent(const SceneObject& object) {
  return !object.GetComponent<Mark>();
}

// Where the models of one kind come from, and how they are prepared.
struct ModelSource {
  enum Placement { kPrepare, kAttach, kLeave };

  std::optional<GroupKey> pool;
  AssetGroupType group;
  std::string prefix;
  bool (*isWrapped)(const SceneObject&) = nullptr;
  Placement placement = kPrepare;
};

SceneObject* LoadPrefab(AssetGroupType group, const std::string& name) {
  const IAssetLoader& loader = *AssetManager::Instance().GetLoader(group);
  SceneObject* const prefab = loader.Load<SceneObject>(name);
  if (!prefab) Log::Error("Cant find prefab: {0} {1}", name, loader.TypeName());
  return prefab;
}

// Removes the first child named "Dummy_..." from its wrapper, and destroys the wrapper.
SceneObject* PrepareWeaponDummy(SceneObject& wrapper) {
  SceneObject* usable = nullptr;
  for (int i = wrapper.ChildCount() - 1; i >= 0; --i) {
    SceneObject& child = wrapper.Child(i);
    if (child.Name().find("Dummy_") == std::string::npos) continue;
    if (child.Name().find("delete") == std::string::npos) {
      usable = &child;
    } else {
      SceneObject::DestroyNow(&child);
    }
  }
  if (usable) usable->SetParent(nullptr);
  SceneObject::Destroy(&wrapper);
  return usable;
}

void Place(SceneObject& object, ModelSource::Placement placement, Container container, int layer) {
  if (layer != kKeepLayer) Utils::SetLayerRecursively(object, layer);
  if (placement == ModelSource::kLeave) return;
  object.SetParent(container, false);
  object.SetLocalPosition({});
  object.SetLocalRotation({});
  if (placement == ModelSource::kPrepare) object.SetLocalScale(Vec3::One());
}

template <class View>
LoadedModel<View> Load(const ModelSource& source, Name systemName, Container container = nullptr,
                       int layer = kKeepLayer) {
  SceneObject* object = source.pool ? PoolWrapper::Instance().GetFromPool(*source.pool, systemName, true) : nullptr;
  const bool isFromPool = object;
  if (!object) {
    const SceneObject* const prefab = LoadPrefab(source.group, source.prefix + systemName);
    if (prefab) object = &SceneObject::Clone(*prefab);
  }
  if (object && source.isWrapped && source.isWrapped(*object)) object = PrepareWeaponDummy(*object);
  if (!object) return {};
  Place(*object, source.placement, container, layer);
  View* const view = object->GetComponentInChildren<View>(true);
  if (view) view->SystemName = systemName;
  return {object, view, isFromPool};
}

template <class View>
LoadedModel<View> LoadOrThrow(const ModelSource& source, const char* failure, Name systemName, Container container,
                              int layer) {
  LoadedModel<View> loaded = Load<View>(source, systemName, container, layer);
  if (!loaded.object) throw std::runtime_error(failure + systemName);
  loaded.isFromPool = true;  // always return it to the pool, even if it was created from the template
  return loaded;
}

LoadedWeaponInfo Typed(LoadedWeaponInfo loaded, WeaponType type) {
  if (loaded.view) loaded.view->SetWeaponInfo(loaded.view->SystemName, type);
  return loaded;
}

LoadedBattleUnitInfo LoadUnit(const ModelSource& source, Name systemName, int layer) {
  LoadedBattleUnitInfo loaded = Load<BattleUnitViewBase>(source, systemName, nullptr, layer);
  if (loaded.object) loaded.object->SetName(systemName);
  return loaded;
}

LoadedWeaponPartInfo LoadPart(WeaponPartViewController::Look look, Name systemName) {
  WeaponPartViewController* const view = WeaponPartViewController::Load(look, systemName);
  return {view ? &view->Owner() : nullptr, view};
}

struct MenuModelSource {
  AssetGroupType models, materials;
  const char *logPrefix, *what;
};

SceneObject* LoadForMenu(const MenuModelSource& source, Name systemName, Container container, bool wantsFineMaterial) {
  const SceneObject* const prefab = LoadPrefab(source.models, kMenu + systemName);
  if (!prefab) {
    Log::Error("{0} {1} prefab with name {2} does not exist", source.logPrefix, source.what, systemName);
    return nullptr;
  }
  SceneObject* const model = &SceneObject::Clone(*prefab, container);
  if (!wantsFineMaterial) return model;
  RenderController* const renderers = model->GetComponentInChildren<RenderController>(true);
  if (!renderers) {
    Log::Error("{0} {1} error! try to provide auto-material setup but render controller is missing", source.logPrefix,
               systemName);
    return model;
  }
  const IAssetLoader& loader = *AssetManager::Instance().GetLoader(source.materials);
  loader.LoadAsync<Material>(kMenu + systemName, {renderers, [renderers](Material* material) {
                                                    if (material) renderers->ApplyMaterial(material);
                                                  }});
  return model;
}

using WeaponView = BaseWeaponViewController;
using ItemView = BaseItemViewController;

}  // namespace

LoadedWeaponInfo LoadWeapon(Name systemName, WeaponType type, Container container, int layer) {
  const ModelSource source{GroupKey::ThirdLookWeapon, WeaponPrefab, kThirdLook, &LacksComponent<WeaponSettings>};
  return Typed(Load<WeaponView>(source, systemName, container, layer), type);
}
LoadedWeaponInfo LoadWeaponTopDown(Name systemName, WeaponType type, Container container, int layer) {
  const ModelSource source{GroupKey::FirstLookWeapon, WeaponPrefab, kTopDown, &LacksComponent<WeaponSettings>};
  return Typed(Load<WeaponView>(source, systemName, container, layer), type);
}
LoadedWeaponInfo LoadWeaponFirstLook(Name systemName, WeaponType type, Container container, int layer) {
  const ModelSource source{GroupKey::FirstLookWeapon, WeaponPrefab, kFirstLook, nullptr, ModelSource::kAttach};
  return Typed(LoadOrThrow<WeaponView>(source, "Cant load prefab WeaponFirstLook Name:", systemName, container, layer),
               type);
}
LoadedWeaponInfo LoadWeaponMenu(Name systemName, WeaponType type, Container container) {
  const ModelSource source{std::nullopt, WeaponPrefab, kMenu, [](const SceneObject&) { return true; }};
  return Typed(Load<WeaponView>(source, systemName, container, kMenuLayer), type);
}
std::string PathOfOwnWeapon(Name systemName, bool isWhole) {
  return (isWhole ? kTopDown : kFirstLook) + systemName;
}

LoadedWeaponPartInfo LoadWeaponPart(Name systemName) {
  return LoadPart(WeaponPartViewController::Look::kThird, systemName);
}
LoadedWeaponPartInfo LoadWeaponPartFirstLook(Name systemName) {
  return LoadPart(WeaponPartViewController::Look::kFirst, systemName);
}
LoadedWeaponPartInfo LoadWeaponPartMenu(Name systemName) {
  return LoadPart(WeaponPartViewController::Look::kMenu, systemName);
}

LoadedGrenadeInfo LoadGrenade(Name systemName, Container container, int layer) {
  const ModelSource source{GroupKey::ThirdLookGrenade, GrenadePrefab, kThirdLook, &LacksComponent<WeaponSettings>};
  return Load<BaseGrenadeViewController>(source, systemName, container, layer);
}
LoadedGrenadeInfo LoadGrenadeFirstLook(Name systemName, Container container, int layer) {
  const ModelSource source{GroupKey::FirstLookGrenade, GrenadePrefab, kFirstLook, nullptr, ModelSource::kAttach};
  return LoadOrThrow<BaseGrenadeViewController>(source, "Cant load grenade firstlook prefab Name:", systemName,
                                                container, layer);
}
SceneObject* LoadGrenadeMenu(Name systemName, Container container, bool wantsFineMaterial) {
  const MenuModelSource source{GrenadePrefab, GrenadeMaterial, "[PresonModelLoader.LoadGrenadeMenu]", "menu grenade"};
  return LoadForMenu(source, systemName, container, wantsFineMaterial);
}

LoadedKillstreakInfo LoadKillstreak(Name systemName, Container container, int layer) {
  const ModelSource source{GroupKey::ThirdLookKillstreak, KillstreakPrefab, kThirdLook,
                           &LacksComponent<KillstreakSettings>};
  return Load<ItemView>(source, systemName, container, layer);
}
LoadedKillstreakInfo LoadKillstreakFirstLook(Name systemName, Container container, int layer) {
  return Load<ItemView>({GroupKey::FirstLookKillstreak, KillstreakPrefab, kFirstLook}, systemName, container, layer);
}

LoadedBoosterInfo LoadBooster(Name systemName, Container container, int layer) {
  const ModelSource source{GroupKey::ThirdLookBooster, BoosterPrefab, kThirdLook,
                           &LacksComponent<ThirdLookViewBoosterController>};
  return Load<ItemView>(source, systemName, container, layer);
}
LoadedBoosterInfo LoadBoosterFirstLook(Name systemName, Container container, int layer) {
  return Load<ItemView>({GroupKey::FirstLookBooster, BoosterPrefab, kFirstLook}, systemName, container, layer);
}
SceneObject* LoadBoosterMenu(Name systemName, Container container, bool wantsFineMaterial) {
  const MenuModelSource source{BoosterPrefab, BoosterMaterial, "[PresonModelLoader.LoadboosterMenu]", " menu booster"};
  return LoadForMenu(source, systemName, container, wantsFineMaterial);
}

LoadedBattleUnitInfo LoadBattleUnit(Name systemName, int layer, Name pathPrefix) {
  return LoadUnit({GroupKey::BattleUnit, BattleUnitPrefab, pathPrefix, nullptr, ModelSource::kLeave}, systemName,
                  layer);
}
LoadedBattleUnitInfo LoadShieldBattleUnit(Name systemName, int layer) {
  return LoadUnit({GroupKey::BattleUnit, BattleUnitPrefab, "", &LacksComponent<BattleUnitViewBase>}, systemName, layer);
}
LoadedBattleUnitInfo LoadBombBattleUnit(Name systemName, int layer) {
  return LoadUnit({std::nullopt, BattleUnitPrefab, "", &LacksComponent<BattleUnitViewBase>}, systemName, layer);
}
LoadedBattleUnitInfo LoadCSDefuseKitBattleUnit(int layer) {
  return LoadUnit({std::nullopt, BattleUnitPrefab, ""}, "CS_DefuseKit", layer);
}

SceneObject* LoadBombFirstLook(Name bombName, Container container, int layer) {
  const std::string path = "Misc/FirstLookPrefabs/" + bombName;
  SceneObject* const bomb = Templates::Instantiate(path);
  bomb ? Place(*bomb, ModelSource::kPrepare, container, layer) : Log::Error("Cant find prefab at path {0}", path);
  return bomb;
}

}  // namespace PersonModelLoader
