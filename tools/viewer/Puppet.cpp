/*
 * Stands in for a player: it runs the game's third-person body without a match. Create sets up the
 * body, Hold gives it a weapon, and OnFrame passes `motion` to the legs, hands and aiming layers.
 * Actions with another item share one path: Use hides the weapon and puts the item in a fist, a
 * launch call plays the animation, and TakeUp, called back at the end, restores the weapon. Hold
 * must therefore come before these actions.
 */
#include "tools/viewer/Puppet.h"

#include "engine/base/Time.h"
#include "engine/model/ModelInstance.h"
#include "engine/model/Script.h"
#include "engine/scene/Template.h"
#include "game/animation/flow/layers/AnimatorLayer.h"
#include "game/animation/rig/BoneShaker.h"
#include "game/animation/weapon/Holds.h"
#include "game/animation/weapon/ThirdLookControllers.h"
#include "game/assets/AssetManager.h"
#include "game/battle/config/Settings.h"
#include "game/battle/contracts/PlayerMotionState.h"
#include "game/battle/control/motor/LayerCollisions.h"
#include "game/battle/players/FighterManager.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/battle/views/body/ThirdLookPlayerAnimator.h"
#include "game/battle/views/body/ThirdLookWeaponAnimatorV2.h"
#include "game/battle/views/body/WeaponProceduralAnimationController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/core/types/LayersHelper.h"
#include "game/core/utils/Utils.h"

using namespace engine;

namespace {

constexpr const char *kRightFist = "CATRigRWeapons", *kLeftFist = "CATRigLWeapons";

SceneObject* FistOf(const Component& body, const char* fist = kRightFist) {
  return body.GetComponent<ModelInstance>()->FindNode(fist);
}

}  // namespace

// Goes by the prefix alone, and any other name counts as a machine gun, even "OHCA_Fang", which
// Strike uses. Whether a weapon is a blade is asked of Holds instead.
WeaponType Puppet::TypeByName(std::string_view weapon) {
  using enum WeaponType;
  return weapon.starts_with("HG_")   ? HAND_GUN
         : weapon.starts_with("SG_") ? SHOT_GUN
         : weapon.starts_with("SR_") ? SNIPER_RIFLE
         : weapon.starts_with("GG_") ? GATLING_GUN
         : weapon.starts_with("FL_") ? FLAMER
                                     : MACHINE_GUN;
}

Puppet* Puppet::Create(const std::string& skin) {
  if (!Settings::Instance().gameConfig) Settings::Instance().Init();
  SetUpLayerCollisions();
  const IAssetLoader& fighters = *AssetManager::Instance().GetLoader(AssetGroupType::FighterPrefab);
  SceneObject& body = SceneObject::Clone(*fighters.Load<SceneObject>(FighterManager::kThirdLookFighter));
  if (!body.GetComponent<ModelInstance>()->SetModel("Models/Fighters/" + skin)) return nullptr;
  // Done before a weapon is held; Hold passes the body's layer on to the weapon it loads.
  Utils::SetLayerRecursively(body, LayersHelper::IGNORE_PHYSICS);

  Puppet& puppet = body.AddComponent<Puppet>();
  puppet._legs = body.GetComponent<ThirdLookPlayerAnimator>();
  puppet._hands = body.GetComponent<ThirdLookWeaponAnimatorV2>();
  puppet._layers = body.GetComponent<WeaponProceduralAnimationController>();
  puppet._legs->Init(nullptr);
  puppet._legs->Resurect();
  puppet._legs->Show();
  puppet._legs->TrySetProportionBySkinName(skin);
  puppet._hands->Initialize(*puppet._layers->animatorLayer(), nullptr);
  return &puppet;
}

BaseWeaponViewController* Puppet::Hold(const std::string& weapon) {
  // Checked before the old weapon is destroyed, so an unknown name leaves the fighter as he was.
  if (!Script::Load("Models/Weapons/" + weapon)) return nullptr;
  SceneObject::DestroyNow(_weapon.Get());
  const WeaponType type = TypeByName(weapon);
  const LoadedWeaponInfo loaded = PersonModelLoader::LoadWeapon(weapon, type, FistOf(*this), Owner().Layer());
  _weapon = loaded.object;
  _weaponName = weapon;
  _needsBolt = Holds::Of(weapon).needsBolt;
  _isBlade = Holds::Of(weapon).isBlade;
  _layers->SetWeapon(weapon, _weapon.Get());
  _hands->SetWeaponRecoilAnimation(weapon, 100, type);
  TakeUp();
  return loaded.view.Get();
}

// The common end of the actions and of Hold. The controller has to be set again because Use
// replaced it with the item's.
void Puppet::TakeUp() {
  SceneObject::DestroyNow(_item.Get());
  _weapon->SetActive(true);
  _hands->SetCurrentAnimator(ThirdLookControllers::OfWeapon(_weaponName));
  _hands->ShowWeapon();
}

void Puppet::Shoot() {
  // A blade has no recoil or bolt, so it plays a hit and skips the weapon layers.
  if (_isBlade) return _hands->ForcedShot("Hit", 1);
  // The layers count in seconds and the hands in milliseconds, so a bolt's 1 and 1000 are the same
  // time.
  _layers->Shot(_needsBolt ? 1 : 0.1f, _needsBolt);
  _needsBolt ? _hands->PlayShot(1000) : _hands->PlayShot();
}

void Puppet::Reload() {
  Holds::Of(_weaponName).reloadsByShell ? _hands->PlayPartialReload(900, 1, 1, 1) : _hands->Reload(2.2f);
}

void Puppet::Change() {
  _layers->HideWeapon(0.22f);
  // The same weapon comes back, since TakeUp uses the stored name.
  _hands->HideWeapon({this, &Puppet::TakeUp});
}

// The weapon is only switched off, so that TakeUp can show it again. `_item` remembers one item,
// so the one before must be gone by the time of the call.
void Puppet::Use(const std::string& model, AnimatorController* controller, bool isInLeftHand) {
  _weapon->SetActive(false);
  _item = Templates::Instantiate(model, FistOf(*this, isInLeftHand ? kLeftFist : kRightFist));
  _hands->SetCurrentAnimator(controller);
}

void Puppet::Strike() {
  Use("Models/Weapons/OHCA_Fang", ThirdLookControllers::OfWeapon("OHCA_Fang"));
  _hands->LaunchQuickShot({this, &Puppet::TakeUp}, nullptr);
}

void Puppet::Heal() {
  Use("Models/Boosters/Medkit", ThirdLookControllers::OfBooster("Medkit"));
  _hands->LaunchBooster({this, &Puppet::TakeUp}, nullptr);
}

void Puppet::Throw() {
  Use("Models/Grenades/Frag", ThirdLookControllers::OfGrenade("Frag"));
  // The throw has two stages: the end of the swing starts the finish, and only the end of the
  // finish brings the weapon back. `hide` is separate, because the grenade leaves the hand before
  // that.
  const auto release = [this] { _hands->FinishGrenadeAnimation_Swing(800, {this, &Puppet::TakeUp}); };
  const auto hide = [this] { SceneObject::DestroyNow(_item.Get()); };
  _hands->LaunchGrenadeAnimation_Swing(500, {this, release}, nullptr, {this, hide});
}

void Puppet::Detonate() {
  // The model and the animations have different names here: the detonator is held with the
  // controller of the charge.
  Use("Models/Grenades/Detonator", ThirdLookControllers::OfGrenade("Charge"), true);
  _hands->LaunchGrenadeBlowAnimation({this, &Puppet::TakeUp}, nullptr, 800);
}

void Puppet::Tap() {
  Use("Models/Devices/Tablet", ThirdLookControllers::OfKillstreak("Radar"), true);
  _hands->LaunchKillStreak({this, &Puppet::TakeUp}, nullptr, 1100);
}

void Puppet::Whistle() {
  Use("Models/Devices/Whistle", ThirdLookControllers::OfKillstreak("Dog"));
  _hands->LaunchKillStreak({this, &Puppet::TakeUp}, nullptr, 1100);
}

void Puppet::Plant() {
  Use("Models/Units/Bomb", ThirdLookControllers::OfBomb(), true);
  _hands->LaunchPlant(true, {this, &Puppet::TakeUp});
}

void Puppet::Hit() {
  SceneObject& chest = *GetComponent<ModelInstance>()->FindBone(HumanBone::Chest);
  BoneShaker& shaker = *chest.GetComponent<BoneShaker>();
  // The direction is turned into the chest's own space, so the jolt is the same relative to the
  // body whatever the pose of the chest.
  shaker.targetRotation = chest.InverseTransformDirection(-Owner().Right()) * shaker.shakePower;
  shaker.ShakeBone();
}

void Puppet::Die() {
  _hands->Kill();
  // Death is the one action here that allows for having no weapon.
  if (_weapon) _weapon->SetActive(false);
  _legs->Kill(Owner().Forward() * -1200, HumanBone::UpperChest);
}

void Puppet::OnFrame() {
  // After death the ragdoll moves the body, and setting its place each frame would work against
  // that.
  if (_legs->IsRagDoll()) return;
  // The velocity is in world axes and does not turn with `heading`. A walk at 1.5 moves him 0.025
  // in a frame of 1/60 s.
  const Vec3 place = Owner().Position() + motion.velocity * Time::Delta();
  // On the ground the height is forced to 0, which also removes what is left of a jump's rounding
  // error.
  Owner().SetPositionAndRotation({place.x, motion.isGrounded ? 0 : place.y, place.z},
                                 Quat::Euler(0, motion.heading, 0));
  _legs->ProvideMotionState({.Crouch = motion.isCrouching, .InAir = !motion.isGrounded});
  _legs->UpdateLegs(Time::Delta());
  // Level aim is 90 for the hands, so pitches of -75 and 75 become 15 and 165.
  _hands->SetPlayerRotation(motion.pitch + 90, 180);
  _hands->SetReadyStateLock(motion.isAiming);
  _layers->SetAim(motion.isAiming);
}
