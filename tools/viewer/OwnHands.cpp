/*
 * Builds the first-person view from the game's own template and keeps it running for pictures.
 * Create puts either a device or a weapon into the container and then dresses the arms; the choice
 * decides which of `_weapon` and `_device` is set. Aim and Shoot feed the zoom and the shake,
 * OnFrame turns both into an offset of the container, and ShowTo gives the studio's camera the
 * matching place and field of view.
 */
#include "tools/viewer/OwnHands.h"

#include "engine/model/ModelInstance.h"
#include "engine/model/Script.h"
#include "engine/scene/Template.h"
#include "game/animation/flow/RecoilAnimation.h"
#include "game/battle/config/Settings.h"
#include "game/battle/config/WeaponsConfig.h"
#include "game/battle/contracts/ZoomState.h"
#include "game/battle/control/view/WeaponShakeController.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/battle/views/items/FirstLookArms.h"
#include "game/battle/views/items/WeaponViewController.h"
#include "game/core/types/LayersHelper.h"
#include "tools/viewer/Equipment.h"
#include "tools/viewer/Puppet.h"

using namespace engine;

namespace {

constexpr int kLayer = LayersHelper::WEAPON_CAMERA;

// Loads an item that is used for a moment and has its own arms, such as a booster. Null if the name is that of a
// weapon.
SceneObject* LoadDevice(const std::string& name, SceneObject* container) {
  using namespace PersonModelLoader;
  if (name == "Bomb") return LoadBombFirstLook("BombInBombGameMode", container, kLayer);
  if (name == "Defuse") return LoadBombFirstLook(name, container, kLayer);
  // The name alone decides the kind: the folders are tried in turn, and the first with a model of
  // that name wins.
  if (Script::Load("Models/Boosters/" + name)) return LoadBoosterFirstLook(name, container, kLayer).object.Get();
  if (Script::Load("Models/Grenades/" + name)) return LoadGrenadeFirstLook(name, container, kLayer).object.Get();
  // Null covers two cases, a weapon and an unknown name. Create tells them apart by looking in the
  // weapons' folder once more.
  if (Script::Load("Models/Weapons/" + name) || !Script::Load("Models/Killstreaks/" + name)) return nullptr;
  SceneObject* const device = LoadKillstreakFirstLook(name, container, kLayer).object.Get();
  device->SetParent(container, false);
  return device;
}

}  // namespace

OwnHands* OwnHands::Create(const std::string& skin, const Equipment& equipment) {
  // Puppet::Create does the same, so whichever view is made first loads the settings.
  if (!Settings::Instance().gameConfig) Settings::Instance().Init();
  auto& hands = Templates::Instantiate("Battle/FirstLookView")->AddComponent<OwnHands>();
  // The pictures come from the studio's camera, which ShowTo places, so the template's own cameras
  // are not needed for drawing.
  for (Camera* camera : hands.Owner().GetComponentsInChildren<Camera>()) camera->SetEnabled(false);
  hands._container = Templates::FindPart(hands.Owner(), "WeaponContainer");
  hands._zoom = hands.GetComponent<CameraZoomController>();
  hands._zoom->Init(*Templates::FindPart(hands.Owner(), "WeaponCamera"));
  hands._kick = hands.GetComponent<WeaponShakeController>();
  hands._kick->Init(hands.GetComponent<RecoilAnimation>());
  hands._kick->enableShakeWithRecoilAnimation = true;

  const std::string& name = equipment.weapon;
  if (SceneObject* const device = LoadDevice(name, hands._container.Get())) {
    hands._device = device->GetComponent<Animator>();
    if (auto* const view = device->GetComponent<BaseItemViewController>()) {
      view->SetAudioSource(hands.Owner().GetComponentInChildren<AudioSource>());
    }
  } else if (Script::Load("Models/Weapons/" + name)) {
    const WeaponType type = Puppet::TypeByName(name);
    hands._weapon = dynamic_cast<WeaponViewController*>(
        PersonModelLoader::LoadWeaponFirstLook(name, type, hands._container.Get(), kLayer).view.Get());
    // The parts go onto the loaded weapon, so this can only be checked after loading. A part that
    // does not fit makes the whole view fail.
    if (!equipment.FitParts(hands._weapon->Owner())) return nullptr;
    hands._weapon->InitSkin();
    hands._weapon->ShowWeaponImmidiate();
    hands.GetComponent<RecoilAnimation>()->Init(WeaponsConfig::Instance().GetFirstLookRecoilData(name, type), 0.1f);
  } else {
    return nullptr;
  }
  std::string gloves;
  for (const std::string& wear : equipment.wears) {
    // Other kinds of wear are passed over here. If several gloves are listed, the last one wins.
    if (wear.starts_with("Gloves_")) gloves = "Models/Wears/" + wear;
  }
  FirstLookArms& arms = *hands._container->GetComponentInChildren<FirstLookArms>();
  if (!arms.GetComponent<ModelInstance>()->SetModel("Models/Fighters/Arms/" + skin, gloves)) return nullptr;
  arms.Refit();
  return &hands;
}

// Without a weapon, or with one that cannot zoom, nothing changes, and `_isAiming` stays false, so
// Shoot leaves out the shake.
void OwnHands::Aim(bool isAiming) {
  if (!_weapon || !_weapon->isZoomEnabled) return;
  _weapon->Aim(_isAiming = isAiming);
  _weapon->SetZoomState(isAiming ? ZoomState::ZoomedIn : ZoomState::ZoomedOut);
  _zoom->SetAimInput(isAiming, ZoomWeapon{_weapon.Get(), _weapon->WeaponType, 0, 1, 180, 160}, false);
}

// Needs a weapon in hand; a device leaves `_weapon` null.
void OwnHands::Shoot() {
  // The shot's length in milliseconds; the shake takes it in seconds, so 1000 becomes 1 and 500
  // becomes 0.5.
  const int shotMSec = _weapon->BoltToShotRatio > 0 ? 1000 : 500;
  if (_isAiming) _kick->ShakeWithRecoilAnimation(shotMSec * 0.001f);
  _weapon->Shot(shotMSec);
}

// Zoom and shake are updated before their offsets are read, so the container moves by this frame's
// values. The position is set, not added to, so offsets do not pile up over the frames.
void OwnHands::OnFrame() {
  _zoom->ProcessZoom();
  _kick->CustomUpdate();
  _container->SetLocalPosition(_kick->ShakePosition() + _zoom->WeaponCorrectionPosition());
}

void OwnHands::ShowTo(Studio& studio) const {
  // The eye is the container's parent, not the container, which OnFrame moves. So shake and zoom
  // show as movement of the hands before a steady camera.
  const Vec3 eye = _container->Parent()->Position();
  studio.Stand(eye, eye + Vec3::Forward(), _zoom->WeaponCameraFOVValue());
  // Hands and weapon are so close to the eye that a farther near plane could cut them off.
  studio.Lens().nearPlane = 0.01f;
}
