// This folder creates each item's assets from its name, its model and Animations/Holds.json. If there is a file with
// the same name, it takes precedence.
//
// This file creates the templates "firstlook/X", "thirdlook/X" and "menu/X" of weapons, parts, boosters, grenades and
// killstreaks, and "topdown/X" of weapons.

#include "engine/animation/AnimatorController.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/model/Model.h"
#include "engine/model/ModelInstance.h"
#include "engine/model/Script.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Template.h"
#include "engine/storage/FileErrors.h"
#include "game/animation/flow/FlowObjectSampleData.h"
#include "game/animation/states/PlayerAnimatorKey.h"
#include "game/animation/weapon/Holds.h"
#include "game/animation/weapon/ThirdLookControllers.h"
#include "game/assets/AssetManager.h"
#include "game/assets/ModelPivotCreationUtility.h"
#include "game/assets/RenderController.h"
#include "game/battle/views/ItemViews.h"
#include "game/battle/views/items/BoosterViewController.h"
#include "game/battle/views/items/FirstLookArms.h"
#include "game/battle/views/items/KillstreakViews.h"
#include "game/battle/views/items/MenuWeaponViewController.h"
#include "game/battle/views/items/ThirdLookWeaponViewController.h"
#include "game/battle/views/items/WeaponViewKinds.h"
#include "game/battle/views/items/parts/LaserSightEffectController.h"
#include "game/battle/views/items/parts/MuzzlePartViewController.h"
#include "game/battle/views/makers/CatalogueWeapons.h"
#include "game/battle/views/wear/WearSlotsControler.h"
#include "game/core/config/SoundOptionListener.h"
#include "game/core/types/ItemRules.h"

using namespace engine;

namespace {

constexpr char kDefaultArms[] = "Models/Fighters/Arms/Soviet";
constexpr char kMissingWeapon[] = "Models/Props/MissingWeapon";

// The data that a template is built from.
struct ItemOrder {
  std::string systemName, model;
  bool isFirstLook, isMenu, isTopDown;
};

// Returns the path of the item's model. If the model cannot be loaded, returns an empty string or, for a weapon of the
// catalogue, the path of a plain placeholder model, because such a weapon must always be usable.
std::string ModelOfItem(std::string_view folder, const std::string& systemName) {
  const std::string path = Format("Models/{0}/{1}", folder, systemName);
  if (Model::Load(path)) return path;
  return folder == "Weapons" && IsCatalogueWeapon(systemName) ? kMissingWeapon : "";
}

Object* TemplateOfModel(std::string_view folder, std::string_view name, const ClassInfo& type,
                        void (*build)(SceneObject& root, const ItemOrder& item),
                        std::string (*findModel)(std::string_view folder,
                                                 const std::string& systemName) = &ModelOfItem) {
  if (&type != &ClassOf<SceneObject>()) return nullptr;
  const std::string systemName(name.substr(name.rfind('/') + 1));
  const ItemOrder item{systemName, findModel(folder, systemName), name.starts_with("firstlook/"),
                       name.starts_with("menu/"), name.starts_with("topdown/")};
  if (item.model.empty()) return nullptr;
  const std::string path = Format("OfModels/{0}/{1}", folder, name);
  Templates::Define(path, [=](SceneObject& root) { build(root, item); });
  return Templates::Load(path);
}

ModelInstance& AddItemModel(SceneObject& object, const ItemOrder& item) {
  auto& model = object.AddComponent<ModelInstance>();
  model.SetModel(item.model);
  return model;
}

RenderController& AddRenderers(SceneObject& object) {
  auto& renderers = object.AddComponent<RenderController>();
  renderers.DoFind();
  return renderers;
}

void AddSlots(BaseWeaponViewController& view, const ModelInstance& model) {
  view.slotController = &view.Owner().AddComponent<WeaponSlotController>();
  view.slotController->FindSlots(model);
}

// Makes the root a pair of arms, and returns an empty object in one of the hands. Adds the animator before any view,
// because a view expects its animator to be initialised.
SceneObject& AddArms(SceneObject& root, std::string_view style, std::string_view itemName,
                     std::string_view fistNode = "HandRWeapons") {
  auto& arms = root.AddComponent<ModelInstance>();
  arms.SetModel(kDefaultArms);
  root.AddComponent<FirstLookWearController>();
  const std::string path = Format("Animations/FirstLook/{0}", style);
  AnimatorController* const controller = Resources::Load<AnimatorController>(path);
  if (!controller) {
    FileErrors::Report(itemName, Format("[ItemTemplates] {0} is not moved: there is no controller {1}", itemName, path),
                       FileErrors::NameOfData(path));
  }
  root.AddComponent<Animator>().SetController(controller);
  root.AddComponent<FirstLookArms>();
  SceneObject* const fist = arms.FindNode(fistNode);
  return SceneObject::Create(itemName, fist ? fist : &root);
}

// Adds the view class that Holds.json names, or else the default class for this kind of item.
template <class View>
View& AddFirstLookView(SceneObject& root, std::string_view className, const ItemOrder& item) {
  const ClassInfo* const kind = ClassInfo::Find(className);
  const bool isView = kind && kind->IsA(ClassOf<View>());
  if (!isView) Log::Error("[ItemTemplates] {0} cannot be shown by \"{1}\"", item.systemName, className);
  return static_cast<View&>(*root.AddComponent(isView ? *kind : ClassOf<View>()));
}

// --- Weapons

void MeasureStates(WeaponViewController& view, Animator& animator, const Hold& hold) {
  if (animator.LayerCount() == 0) return;
  animator.SetFloat("Kick", view.Kick);
  for (const AnimatorController::State& state : animator.Controller()->layers.front().states) {
    animator.Play(state.name, 0, 0);
    view.stateInfos.push_back({state.name, animator.CurrentState(0).length});
  }
  const float bolt = view.GetAnimationLenght("Bolt");
  if (hold.needsBolt) view.BoltToShotRatio = bolt / (bolt + view.GetAnimationLenght("HipShot"));
  if (bolt > 0) view.BoltToReloadRatio = bolt / (bolt + view.GetAnimationLenght("Reload"));
}

AudioSource& AddLoopingSource(SceneObject& object) {
  auto& source = object.AddComponent<AudioSource>();
  source.isLooping = true;
  source.playsOnWake = false;
  object.AddComponent<SoundOptionListener>().AudioSource = &source;  // the volume can change while the loop plays
  return source;
}

// Null if the weapon has no nodes Round1, Round2 and so on.
MachineGunBelt* AddBelt(const ModelInstance& weapon) {
  std::vector<SceneObject*> rounds;
  while (SceneObject* const round = weapon.FindNode(Format("Round{0}", rounds.size() + 1))) rounds.push_back(round);
  if (rounds.empty()) return nullptr;
  auto& belt = rounds.front()->Parent()->AddComponent<MachineGunBelt>();
  belt.CreateLineFrom(rounds);
  return &belt;
}

// Sets up what only some kinds of weapon have.
void Equip(WeaponViewController& view, const ModelInstance& weapon, const Hold& hold, const std::string& systemName) {
  if (auto* const rifle = dynamic_cast<SniperRifleViewController*>(&view)) rifle->IsAutomatic = !hold.needsBolt;
  SceneObject* const barrels = weapon.FindNode("barrels");
  if (auto* const gun = dynamic_cast<FirstLookMachineGunViewController*>(&view); gun && barrels) {
    gun->belt = AddBelt(weapon);
    gun->shotRotationDummy = &barrels->AddComponent<RotationDummy>();
    gun->shotRotationDummy->rotationAxis = Vec3::Forward();
    gun->shotRotationDummy->AngleRotationPerCall =
        11;  // degrees; not a divisor of the angle between the barrels, otherwise they would seem to stand still
  }
  if (auto* const flamer = dynamic_cast<FirstLookFlamerViewController*>(&view)) {
    const std::string own = "Effects/Streams/" + systemName;
    flamer->shotLoopEffect =
        Templates::Instantiate(Templates::Load(own) ? own : "Effects/FlameStreamOld_me", view.ShotTarget());
    flamer->idleAudioSource = &AddLoopingSource(view.Owner());
    flamer->shotAudioSource = &AddLoopingSource(view.Owner());
  }
  if (auto* const pistol = dynamic_cast<FirstLookHandGunShieldViewController*>(&view)) {
    SceneObject& container =
        SceneObject::Create("ShieldContainer", view.GetComponent<ModelInstance>()->FindNode("HandLWeapons"));
    container.SetLocalRotation(Quat::Euler(-90, 0, 0));  // the shield is upright, although the hand is not
    // At its real size, the shield would cover the weapon's sights.
    container.SetLocalScale(Vec3::One() * 0.55f);
    pistol->ShieldContainer = &container;
  }
}

void SetHandling(BaseWeaponViewController& view, const Hold& hold) {
  view.needBoltAfterShot = hold.needsBolt;
  view.isZoomEnabled = !hold.isBlade && !hold.isFlamer;
}

void BuildFirstLookWeapon(SceneObject& root, const ItemOrder& item) {
  const Hold& hold = Holds::Of(item.systemName);
  SceneObject& weapon = AddArms(root, hold.ArmsStyle(), item.systemName);
  const ModelInstance& model = AddItemModel(weapon, item);
  root.GetComponent<FirstLookArms>()->weapon = &weapon;
  root.AddComponent<WeaponSettings>();

  auto& view = AddFirstLookView<WeaponViewController>(root, hold.view, item);
  view.renderController = &AddRenderers(weapon);
  view.Kick = hold.isFlamer ? -1 : hold.kick;
  AddSlots(view, model);
  SetHandling(view, hold);
  MeasureStates(view, *root.GetComponent<Animator>(), hold);
  Equip(view, model, hold, item.systemName);
}

// Puts the weapon into a wrapper, aligned and centred.
void BuildMenuWeapon(SceneObject& root, const ItemOrder& item) {
  SceneObject& dummy = SceneObject::Create("Dummy_" + item.systemName, &root);
  const ModelInstance& model = AddItemModel(SceneObject::Create(item.systemName, &dummy), item);
  auto& view = dummy.AddComponent<MenuWeaponViewController>();
  view.renderController = &AddRenderers(dummy);
  AddSlots(view, model);

  ModelPivotCreationUtility::AlignWithZAxis(model.Owner());
  const Bounds bounds = ModelPivotCreationUtility::LocalBounds(dummy);
  BoxCollider& box = dummy.AddComponent<BoxCollider>();
  box.SetBox(bounds.center, bounds.extents * 2);
  box.SetEnabled(false);
  dummy.AddComponent<WeaponSettings>().Box = &box;
}

// Measures the bolt's fraction of the duration of a shot and of a reload, in the clips for the whole body.
void MeasureBolt(TopDownWeaponViewController& view, const std::string& systemName) {
  AnimatorController* const hands = ThirdLookControllers::OfWeapon(systemName);
  if (!Holds::Of(systemName).needsBolt || !hands->Prepare()) return;
  const AnimatorController::Layer& layer = hands->layers[PlayerAnimatorKey::kUpperLayer];
  const auto lengthOf = [&](const char* name) {
    const int state = layer.FindState(name);
    return state < 0 || layer.states[state].clips.empty() ? 0 : layer.states[state].clips.front()->length;
  };
  const float bolt = lengthOf("Bolt");
  if (bolt <= 0) return;
  view.BoltToShotRatio = bolt / (bolt + lengthOf("Shot"));
  view.BoltToReloadRatio = bolt / (bolt + lengthOf("Reload"));
}

ThirdLookWeaponViewController& AddThirdLookView(SceneObject& root, const ItemOrder& item) {
  if (!item.isTopDown) return root.AddComponent<ThirdLookWeaponViewController>();
  auto& view = root.AddComponent<TopDownWeaponViewController>();
  MeasureBolt(view, item.systemName);
  return view;
}

void BuildWeapon(SceneObject& root, const ItemOrder& item) {
  if (item.isFirstLook) return BuildFirstLookWeapon(root, item);
  if (item.isMenu) return BuildMenuWeapon(root, item);
  const ModelInstance& model = AddItemModel(root, item);
  root.AddComponent<WeaponSettings>();
  if (SceneObject* const magazine = model.FindNode("magazine")) {
    root.AddComponent<ObjectBindingSampler>().sampleData = {{magazine->Name(), {magazine}}};
  }
  ThirdLookWeaponViewController& view = AddThirdLookView(root, item);
  view.renderController = &AddRenderers(root);
  AddSlots(view, model);
  SetHandling(view, Holds::Of(item.systemName));
}

// --- Parts. The nodes of a model determine the kind of part.

WeaponPartViewController& AddPartView(SceneObject& root, const ModelInstance& model, const ItemOrder& item) {
  if (SceneObject* const container = model.FindNode("Dummy_extend")) {
    auto& holder = root.AddComponent<ExtendPartViewController>();
    holder.extendContainer = container;
    return holder;
  }
  if (item.isMenu) return root.AddComponent<WeaponPartViewController>();
  if (model.FindNode("Sight")) {
    auto& optic = root.AddComponent<OpticPartViewController>();
    optic.IsNeedGUIOverlay = item.systemName.find("Scope") != std::string::npos;
    optic.lensObj = model.FindNode("lens");
    return optic;
  }
  if (model.FindNode("Dummy_target")) {
    if (item.systemName.find("Silencer") != std::string::npos) return root.AddComponent<SilencerPartViewController>();
    return root.AddComponent<MuzzlePartViewController>();
  }
  SceneObject* const beam = model.FindNode("Beam");
  const SceneObject* const laser = beam ? Templates::Instantiate("Effects/LaserSight", beam) : nullptr;
  if (!laser) return root.AddComponent<WeaponPartViewController>();
  auto& underbarrel = root.AddComponent<UnderbarrelPartViewController>();
  underbarrel.laserSightEffectController = laser->GetComponent<LaserSightEffectController>();
  return underbarrel;
}

void BuildWeaponPart(SceneObject& root, const ItemOrder& item) {
  const ModelInstance& model = AddItemModel(root, item);
  RenderController& renderers = AddRenderers(root);
  WeaponPartViewController& view = AddPartView(root, model, item);
  view.renderController = &renderers;
  view.SetTarget(&root);
  for (const char* name : {"Sight", "Dummy_target"}) {
    if (SceneObject* const target = model.FindNode(name)) view.SetTarget(target);
  }
}

// --- Other items

// The position of a booster in the hand. The origin of a booster's model is at its base, but the hand holds it in the
// middle. A booster that is too thick for the hand is moved in front of the fingers, so that they do not pass through
// it.
TransformVersion GraspBooster(SceneObject& booster) {
  constexpr float kMaxSize = 0.2f, kMaxGripThickness = 0.08f, kFingerDepth = 0.06f;  // metres
  const Bounds bounds = ModelPivotCreationUtility::LocalBounds(booster);
  const float scale = std::min(kMaxSize / (2 * std::max({bounds.extents.x, bounds.extents.y, bounds.extents.z})), 1.0f);
  booster.SetLocalScale(Vec3::One() * scale);
  const Quat edgeOn = Quat::Euler(0, 90, 0);
  const Vec3 size = bounds.extents * scale;
  const float before = 2 * size.x > kMaxGripThickness ? std::max(kFingerDepth - size.z, 0.0f) : 0;
  return {Vec3{-before, 0, 0.7f * size.x} - edgeOn * bounds.center * scale, edgeOn};
}

void BuildBooster(SceneObject& root, const ItemOrder& item) {
  SceneObject& booster = item.isFirstLook ? AddArms(root, "Booster", item.systemName)
                         : item.isMenu    ? root
                                          : SceneObject::Create(item.systemName, &root);
  AddItemModel(booster, item);
  BaseItemViewController& view = item.isFirstLook
                                     ? static_cast<BaseItemViewController&>(root.AddComponent<BoosterViewController>())
                                     : root.AddComponent<ThirdLookViewBoosterController>();
  view.renderController = &AddRenderers(booster);
  if (item.isMenu) return;
  const TransformVersion inFist = GraspBooster(booster);
  booster.SetLocalPosition(inFist.position);
  booster.SetLocalRotation(inFist.rotation);
}

// Builds the template of a grenade. In the third-person template, the model and its view are on a child of the root.
void BuildGrenade(SceneObject& root, const ItemOrder& item) {
  SceneObject& grenade = item.isFirstLook ? AddArms(root, "Grenade", item.systemName)
                         : item.isMenu    ? root
                                          : SceneObject::Create(item.systemName, &root);
  AddItemModel(grenade, item);
  AddRenderers(grenade);
  if (!item.isMenu) root.AddComponent<WeaponSettings>();
  item.isFirstLook ? root.AddComponent<GrenadeViewController>() : grenade.AddComponent<BaseGrenadeViewController>();
  // A remote charge needs a detonator in the other hand.
  if (!item.isFirstLook || ItemRules::Of(item.systemName).grenadeType != GrenadeType::RemoteExplosive) return;
  Templates::Instantiate("Models/Grenades/Detonator", root.GetComponent<ModelInstance>()->FindNode("HandLWeapons"));
}

// Builds the template of a killstreak. In a battle, this is the device in the fighter's hand that calls the killstreak.
void BuildKillstreak(SceneObject& root, const ItemOrder& item) {
  if (item.isMenu) {
    AddItemModel(root, item);
    AddRenderers(root);
    return;
  }
  const CallingDevice& device = Holds::DeviceOf(item.systemName);
  SceneObject& held = item.isFirstLook ? AddArms(root, device.style, device.style,
                                                 device.isInRightHand ? "HandRWeapons" : "HandLWeapons")
                                       : root;
  held.AddComponent<ModelInstance>().SetModel("Models/Devices/" + device.model);
  RenderController& renderers = AddRenderers(held);
  root.AddComponent<KillstreakSettings>();
  BaseItemViewController& view = item.isFirstLook
                                     ? static_cast<BaseItemViewController&>(
                                           AddFirstLookView<RadarKillStreakViewController>(root, device.view, item))
                                     : root.AddComponent<ThirdLookTabletViewController>();
  view.renderController = &renderers;
  view.IsUseRightHand = device.isInRightHand;
}

Object* MakeWeapon(std::string_view name, const ClassInfo& type) {
  return TemplateOfModel("Weapons", name, type, &BuildWeapon);
}
Object* MakeWeaponPart(std::string_view name, const ClassInfo& type) {
  return TemplateOfModel("WeaponParts", name, type, &BuildWeaponPart);
}
Object* MakeGrenade(std::string_view name, const ClassInfo& type) {
  return TemplateOfModel("Grenades", name, type, &BuildGrenade);
}
Object* MakeBooster(std::string_view name, const ClassInfo& type) {
  return TemplateOfModel("Boosters", name, type, &BuildBooster);
}
Object* MakeKillstreak(std::string_view name, const ClassInfo& type) {
  if (name.starts_with("menu/")) return TemplateOfModel("Killstreaks", name, type, &BuildKillstreak);
  // In a battle only the device is shown, so it is enough that the killstreak's model exists.
  const auto findModel = [](std::string_view folder, const std::string& systemName) {
    const std::string path = Format("Models/{0}/{1}", folder, systemName);
    return Script::Load(path) ? path : "";
  };
  return TemplateOfModel("Killstreaks", name, type, &BuildKillstreak, findModel);
}

[[maybe_unused]] const bool areTemplatesKnown[] = {
    AssetManager::AddMaker(AssetGroupType::WeaponPrefab, &MakeWeapon),
    AssetManager::AddMaker(AssetGroupType::WeaponPartPrefab, &MakeWeaponPart),
    AssetManager::AddMaker(AssetGroupType::GrenadePrefab, &MakeGrenade),
    AssetManager::AddMaker(AssetGroupType::BoosterPrefab, &MakeBooster),
    AssetManager::AddMaker(AssetGroupType::KillstreakPrefab, &MakeKillstreak)};

}  // namespace
