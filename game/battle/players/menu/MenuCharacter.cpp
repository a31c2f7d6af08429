/*
 * Registers two asset makers that supply the displayed character and a common animator controller,
 * and then dresses, arms and animates that character. UpdateProportions and SetSkinAnimator read
 * the skin's name from the wear controller, so the skin must be set there first. Hold stores the
 * idle animations that suit the weapon, and SetSkinAnimator hands the stored list on again, so
 * that skin and weapon can change in either order.
 */
#include "game/battle/players/menu/MenuCharacter.h"

#include "engine/animation/AnimatorController.h"
#include "engine/base/Log.h"
#include "engine/model/ModelInstance.h"
#include "engine/scene/SceneInternals.h"
#include "engine/scene/Template.h"
#include "engine/storage/Resources.h"
#include "game/animation/flow/layers/GripLayer.h"
#include "game/animation/flow/layers/IKLayer.h"
#include "game/animation/flow/poses/AnimationPlayer.h"
#include "game/animation/flow/poses/PosePlayerLayer.h"
#include "game/animation/flow/poses/RetargetingLayer.h"
#include "game/animation/states/IdleStates.h"
#include "game/animation/weapon/WeaponPoses.h"
#include "game/assets/AssetManager.h"
#include "game/battle/config/Settings.h"
#include "game/battle/config/WeaponShopSettingAsset.h"
#include "game/battle/players/FighterManager.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/battle/views/items/MenuWeaponViewController.h"
#include "game/battle/views/wear/BaseWearController.h"
#include "game/core/config/Configuration.h"
#include "game/core/services/StaticAndConstItems.h"
#include "game/core/utils/Utils.h"

using namespace engine;

namespace {

// Builds the template at the first request and keeps it in a static reference, so that later
// requests get the same object. If the body cannot be loaded, nothing is kept and the next request
// tries again.
Object* MakeMenuCharacter(std::string_view name, const ClassInfo& type) {
  if (name != FighterManager::kMenuCharacter || &type != &ClassOf<SceneObject>()) return nullptr;
  static Ref<SceneObject> made;
  if (const SceneObject* const body = made ? nullptr : Templates::Load("Fighter/MenuBody")) {
    made = &SceneObject::Clone(*body, &SceneInternals::Get().Templates());
    made->AddComponent<ThirdLookWearSlotsControler>().InitHolders();
    made->AddComponent<MenuWearController>();
    made->AddComponent<MenuCharacter>();
  }
  return made.Get();
}

// Skins without their own controller use the common idle animation.
Object* MakeMenuController(std::string_view name, const ClassInfo& type) {
  // A request for a base class of AnimatorController is accepted too, because the returned object
  // fits it.
  if (!name.starts_with("Skins/menu/") || !ClassOf<AnimatorController>().IsA(type)) return nullptr;
  return Resources::Load<AnimatorController>("Animations/Menu/Fighter");
}

// Only the initialisers matter here: they register both makers during static initialisation.
[[maybe_unused]] const bool areMenuMakersKnown[] = {
    AssetManager::AddMaker(AssetGroupType::FighterPrefab, &MakeMenuCharacter),
    AssetManager::AddMaker(AssetGroupType::AnimatorsAssets, &MakeMenuController)};

void PlaceInHand(SceneObject& weapon, const std::string& modelName, const PoseData* pose) {
  // The shop shows an axe lying down. In the hand it needs its original orientation.
  if (auto* const model = weapon.GetComponentInChildren<ModelInstance>(true)) model->Owner().SetLocalRotation({});
  // Without a pose, the weapon keeps the position and rotation that it has by now.
  if (!pose) return;
  PositionAndRotationData place = pose->pose.rightItemTransform;
  const auto& shop = Settings::Instance().WeaponsShop;
  if (const auto found = shop.find(modelName); found != shop.end() && found->second) {
    // Both expressions read the old place, because the assignment happens after them. The position
    // offset is in the item's own space: with an unrotated item at (1, 0, 0), an offset of (0, 0,
    // 0.1) gives (1, 0, 0.1). The inverse on the right takes back the grip's rotation within that
    // same space.
    place = {place.TransformPoint(found->second->characterGripPositionOffset),
             place.rotation * found->second->characterGripRotationOffset.Normalized().Inverse()};
  }
  weapon.SetLocalPosition(place.position);
  weapon.SetLocalRotation(place.rotation);
}

}  // namespace

MenuWearController& MenuCharacter::wearController() const {
  return *GetComponent<MenuWearController>();
}

AnimationPlayer& MenuCharacter::animationPlayer() const {
  return *GetComponent<AnimationPlayer>();
}

void MenuCharacter::UpdateProportions() {
  const auto& all = Settings::Instance().SkinProportions;
  // A skin without an entry, or with an empty one, ends up with null proportions and the default
  // backpack offset, so nothing remains of the previous skin.
  const auto found = all.find(StringHash(wearController().currentSkinInfo.SkinSystemName));
  BoneProportionsData* const proportions = found != all.end() ? found->second.Get() : nullptr;
  GetComponent<RetargetingLayer>()->SetRetargetingData(proportions);
  wearController().Slots().SetBackpackOffset(proportions ? proportions->dummyBackpacksPositionOffset
                                                         : StaticAndConstItems::DummyBackpacksDefaultOffset);
}

void MenuCharacter::SetSkinAnimator() {
  const IAssetLoader& loader = *AssetManager::Instance().GetLoader(AssetGroupType::AnimatorsAssets);
  auto* const controller =
      loader.Load<AnimatorController>("Skins/menu/" + wearController().currentSkinInfo.SkinSystemName);
  Animator& animator = *GetComponent<Animator>();
  // If the skins share a controller, the animator stays as it is, together with the idles that it
  // already has.
  if (!controller || controller == animator.Controller()) return;
  animator.SetController(controller);
  SelectIdles();
}

MenuWeaponViewController* MenuCharacter::Hold(const std::string& modelName, WeaponType type) {
  // The holder is created under the weapon bone at the first call and then serves each later
  // weapon.
  if (!_weaponHolder) {
    _weaponHolder = &SceneObject::Create("Dummy_offset", GetComponent<ModelInstance>()->FindNode("CATRigRWeapons"));
  }
  _idles = Configuration::GetAllowedMenuAnimationsByWeaponName(modelName);
  SelectIdles();
  // The old weapon goes before the new one is loaded under the same holder, so that the two never
  // hang there together.
  SceneObject::DestroyNow(_weapon.Get());
  const LoadedWeaponInfo loaded = PersonModelLoader::LoadWeaponMenu(modelName, type, _weaponHolder.Get());
  _weapon = loaded.object;
  // A null pose is passed on as well. Otherwise the arms would keep the pose of the previous
  // weapon.
  PoseData* const pose = _weapon ? WeaponPoses::MenuPoseOf(modelName) : nullptr;
  GetComponent<PosePlayerLayer>()->SetSourcePoseData(pose);
  GetComponent<GripLayer>()->SetWeapon(_weaponHolder.Get());
  if (!_weapon) {
    Log::Error("cant init weapon view! reason weapon model is NULL");
    return nullptr;
  }
  PlaceInHand(*_weapon, modelName, pose);
  Utils::SetLayerRecursively(*_weapon, Owner().Layer());
  auto* const view = _weapon->GetComponent<MenuWeaponViewController>();
  // In this case the weapon stays in the hand and Weapon() returns it, although the caller gets
  // null.
  if (!view) Log::Error("Weapon {0} view is NULL", modelName);
  return view;
}

// --- Animations

void MenuCharacter::PlayDefaultAnimation() {
  // Play switches the idle controllers off, so they can only be enabled after it.
  Play("MENU_CHARACTER_IDLE");
  SetMenuIdleControllerState(true);
}

void MenuCharacter::PlayInspectMode(CCWearType wearType) {
  Play(Format("{0}_inspect", wearType));
}

// Stops the idle controller first, because the interrupted idle animation would otherwise select another one.
void MenuCharacter::Play(const std::string& state) {
  SetMenuIdleControllerState(false);
  Animator& animator = *GetComponent<Animator>();
  animator.Play(state);
  // An update by zero seconds applies the new state at once, without advancing it.
  animator.Update(0);
}

void MenuCharacter::SetMenuIdleControllerState(bool isEnabled) {
  for (MenuIdleController* idle : GetComponent<Animator>()->Behaviours<MenuIdleController>()) idle->Enabled = isEnabled;
}

void MenuCharacter::SelectIdles() {
  // The list is empty until the first Hold. The behaviours then keep the idles that they have.
  if (_idles.empty()) return;
  for (MenuIdleController* idle : GetComponent<Animator>()->Behaviours<MenuIdleController>()) idle->Allowed = _idles;
}

void MenuCharacter::SetPosePlayed(bool isPlayed) {
  GetComponent<PosePlayerLayer>()->IsPlayed = isPlayed;
  // Retargeted proportions need the solver even when the weapon's pose is off. The data is checked
  // only at this moment, so call this again after UpdateProportions has changed it.
  const bool needsSolver = isPlayed || GetComponent<RetargetingLayer>()->IsRetargetDataValid();
  GetComponent<IKLayer>()->SetMasterIKWeight(needsSolver ? 1 : 0);
}

ENGINE_DESCRIBE(MenuCharacter) {
  is.Fields<&MenuCharacter::_weaponHolder, &MenuCharacter::_weapon>();
}
