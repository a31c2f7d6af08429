#include "game/ui/menu/viewer/WeaponView3DContainer.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "game/assets/ModelPivotCreationUtility.h"
#include "game/battle/config/Settings.h"
#include "game/battle/config/WeaponShopSettingAsset.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/battle/views/items/MenuWeaponViewController.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/utils/Utils.h"
#include "game/core/utils/UtilsRender.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/BaseUpgrade.h"
#include "game/profile/items/Weapon.h"
#include "game/ui/menu/viewer/View3DRotator.h"
#include "game/ui/menu/viewer/View3DScaler.h"

using namespace engine;
using WeaponContainer = WeaponView3DContainer;

namespace {

// A weapon turns back to its start direction before it slides out. This is the cosine of the angle that may remain.
constexpr float kMinCosToSlideOut = 0.9f;
constexpr float kPartViewTurn = 40;  // degrees
// The close-up of a part if the weapon has no shop settings: the scale factor, the fraction of the distance by which
// the part moves to the centre, and the duration in seconds.
constexpr float kPartZoom = 1.7f, kPartCentring = 0.8f, kPartSeconds = 0.35f;
// A charm is small and flat, and hangs on the left, which is the far side. So its close-up is nearer, and shows the
// left side from behind: there the charm faces the camera. The turn is in degrees.
constexpr float kCharmZoom = 2, kCharmViewTurn = 215;

const WeaponShopSettingAsset* ShopSettingsOf(const Weapon& weapon) {
  const auto& all = Settings::Instance().WeaponsShop;
  const auto found = all.find(weapon.ModelName);
  return found != all.end() ? found->second.Get() : nullptr;
}

}  // namespace

ENGINE_DESCRIBE(WeaponView3DContainer) {
  is.Base<ModelWithCollider3DContainer>();
  is.Fields<&WeaponContainer::_hideCurve, &WeaponContainer::_showCurve, &WeaponContainer::_waitSecBeforeShowNewWpn,
            &WeaponContainer::_hide3DModelSpeed, &WeaponContainer::_show3DModelSpeed,
            &WeaponContainer::_spawn3DModelOffset, &WeaponContainer::_hide3DModelOffset,
            &WeaponContainer::_plainRotationOffset>();
}

SceneObject* WeaponContainer::Instantiate3DModel(CCItem*) {
  auto* const weapon = dynamic_cast<Weapon*>(_currentCCItem.Get());
  if (!weapon) {
    Log::Error("[WeaponView3DContainer.Instantiate3DModel(CCItem)] _newWpnModel is null");
    return nullptr;
  }
  if (_newWpn && _newWpn->Name() == weapon->SystemName) {
    _newWpnModel = weapon;  // may be a different level of the weapon that is already shown
    if (!IsWeaponChangingActive()) _newWpn->SetActive(true);
    return _newWpn.Get();
  }
  StopChange();
  InstantiateWeapon(*weapon);
  _change = StartRoutine(ChangeWeapon());
  return _newWpn.Get();
}

void WeaponContainer::InstantiateWeapon(Weapon& weapon) {
  const Ref<SceneObject> loaded =
      PersonModelLoader::LoadWeaponMenu(weapon.ModelName, weapon.WeaponType, &PositioningContainer()).object;
  if (loaded) {
    loaded->SetActive(false);
    loaded->SetName(weapon.SystemName);
  }
  DestroyPreviousWeapon();
  _prevWpn = std::exchange(_newWpn, loaded);
  _newWpnModel = &weapon;
}

void WeaponContainer::DestroyPreviousWeapon() {
  if (_currentGOTransform == _prevWpn) _currentGOTransform = nullptr;
  if (_prevWpn) _prevWpn->SetActive(false);
  SceneObject::Destroy(std::exchange(_prevWpn, nullptr).Get());
}

void WeaponContainer::EnableCurrent() {
  View3DContainer::EnableCurrent();
  UpdateWeaponParts();
}

void WeaponContainer::DisableCurrent() {
  if (IsWeaponChangingActive()) {
    StopChange();
    PrepareNewWeaponToShow();
  }
  DestroyPreviousWeapon();
  View3DContainer::DisableCurrent();
}

void WeaponContainer::Clean() {
  StopChange();
  DestroyPreviousWeapon();
  _newWpn = nullptr;
  _trial.reset();
  ModelWithCollider3DContainer::Clean();
  MoveToDefaultPosition();  // ends the close-up of a part
}

// --- replacing the weapon

void WeaponContainer::StopChange() {
  for (const RoutineHandle& routine : {_change, _hideMovement, _showMovement, _zoomingIn}) routine.Stop();
  _isHiding = false;
}

Routine WeaponContainer::ChangeWeapon() {
  const float distance = Distance(_camera->Owner().Position(), _positioningContainer->Position());
  const float edge = Utils::ScreenSizeInWorld(*_camera, distance).x / 2;
  if (_prevWpn) {
    _isHiding = true;
    const Vec3 away{_hide3DModelOffset - edge, _prevWpn->Position().y, _prevWpn->Position().z};
    _prevWpn->SetParent(_container.Get());
    co_await ReturnToStartRotation();
    _hideMovement =
        StartRoutine(MoveTo(_prevWpn, away, _hide3DModelSpeed, _hideCurve, {this, [this](SceneObject* moved) {
                                                                              if (moved == _prevWpn.Get())
                                                                                DestroyPreviousWeapon();
                                                                            }}));
  }
  co_await WaitSeconds(_waitSecBeforeShowNewWpn);
  _isHiding = false;
  PrepareNewWeaponToShow();
  if (!_newWpn) co_return;
  const Vec3 place = _newWpn->Position();
  _newWpn->SetPosition({edge + _spawn3DModelOffset, place.y, place.z});
  _showMovement = StartRoutine(MoveTo(_newWpn, place, _show3DModelSpeed, _showCurve));
  // Prevents turning while the weapon slides in. The slide ends at a fixed world position, which would not be in the
  // centre if the container turned meanwhile.
  while (_showMovement.IsRunning()) {
    if (_rotator) _rotator->ResetVelocity();
    co_await NextFrame();
  }
  ApplyOffsets();
}

Routine WeaponContainer::ReturnToStartRotation() {
  const Vec3& start = _containerStartLocalRotation;
  while (true) {
    // The rotator of a hidden viewer does not turn the container.
    if (!_rotator || !_rotator->IsActiveAndEnabled()) co_return ResetMainContainerRotation();
    _rotator->SetTarget(start.y, start.x, start.z);
    if (Dot(_containerStartForwardDirInWorld, _container->Forward()) >= kMinCosToSlideOut) co_return;
    if (_rotator->WantedAngles() != start) co_return;  // the rotator's limits do not allow the start rotation
    co_await NextFrame();
  }
}

// --- position of the model

void WeaponContainer::PrepareNewWeaponToShow() {
  const WeaponSettings* const own = _newWpn && _newWpnModel ? _newWpn->GetComponent<WeaponSettings>() : nullptr;
  if (!own) {
    return ExceptionAnalytic::Instance().AddException(
        "[WeaponView3DContainer.Instantiate3DModel(...)] Weapon have no Dummy object. newWpnModel={0}",
        _newWpnModel.Get());
  }
  const WeaponShopSettingAsset* const shop = ShopSettingsOf(*_newWpnModel);
  _currentWeaponLocalPositionOffset = shop ? shop->DefaultContainerTransform.position : Vec3();
  _currentWeaponLocalRotationOffset =
      (shop ? shop->DefaultContainerTransform.rotation : _plainRotationOffset) + own->DummyRotation;

  SceneObject& dummy = *_newWpn;
  dummy.SetActive(true);
  UpdateWeaponParts();
  SetCurrent(dummy);
  const float scale =
      ScaleToFit(ModelPivotCreationUtility::LocalBounds(dummy)) * (shop ? shop->MainScaleMultiplier : 1);
  dummy.SetLocalScale(Vec3::One() * scale);
  dummy.SetLocalPosition({});
  dummy.SetLocalEulerAngles(own->DummyRotation);
  ResetRotation();
  _positioningContainer->SetLocalPosition({});

  if (const BoxCollider* const box = own->Box.Get()) {
    RotateContainerConsiderBounds(*box, *_positioningContainer);
    // Centres the weapon with its parts, which the collider does not contain. Otherwise a long silencer would reach
    // behind the panel at the right.
    const Bounds visible = ModelPivotCreationUtility::LocalBounds(dummy).Transformed(dummy.LocalToWorld());
    CenterContainerModelConsiderBounds(visible, *_container, *_positioningContainer);
  } else {
    ExceptionAnalytic::Instance().AddException(
        "[WeaponView3DContainer.Instantiate3DModel(...)] Weapon have no BoxCollider. newWpnModel={0}",
        _newWpnModel.Get());
  }
  ApplyOffsets();
}

// Places the weapon so that it turns around the container's centre and not around its grip.
void WeaponContainer::ApplyOffsets() {
  if (!_newWpn) return;
  const Vec3 middle = _container->Position();
  _newWpn->SetPosition(middle +
                       Quat::Euler(_currentWeaponLocalRotationOffset) * (_positioningContainer->Position() - middle));
  _newWpn->SetLocalEulerAngles(_currentWeaponLocalRotationOffset);
  _newWpn->SetLocalPosition(_newWpn->LocalPosition() + _currentWeaponLocalPositionOffset);
}

// --- parts

void WeaponContainer::UpdateWeaponParts() {
  if (!_newWpn || !_newWpnModel) return;
  auto* const view = _newWpn->GetComponentInChildren<MenuWeaponViewController>(true);
  if (!view) {
    return Log::Error(
        "[WeaponView3DContainer.InstantiateWeapon(...)] dummyObj has no BaseWeaponViewController. wpn={0}",
        _newWpnModel.Get());
  }
  WeaponPartSlot parts = GetSuitableWeaponPartSlot(*_newWpnModel);
  if (_trial) _trial->second ? parts.SetSlot(*_trial->second) : parts.ResetSlot(_trial->first);
  view->Fit(parts);
  Utils::SetLayerRecursively(*_newWpn, _container->Layer());
}

void WeaponContainer::TryPart(WeaponPartType type, WeaponPart* part) {
  _trial = {type, part};
  UpdateWeaponParts();
}

void WeaponContainer::LookAtPart(WeaponPartType type) {
  _zoomingIn.Stop();
  const WeaponShopSettingAsset* const shop = _newWpnModel ? ShopSettingsOf(*_newWpnModel) : nullptr;
  if (!shop) {
    _zoomingIn = StartRoutine(ZoomIn(type));
    return;
  }
  const auto view = std::ranges::find(shop->PartViews, type, &WeaponContainerTransformSerialization::Type);
  view != shop->PartViews.end() && !view->Disable ? MoveToPartView(*view) : MoveToDefaultPosition();
}

// Brings the weapon closer, with the slot for this part in the centre. Paints have no slot: the whole weapon is shown.
Routine WeaponContainer::ZoomIn(WeaponPartType type) {
  co_await WaitUntil([this] { return !IsWeaponChangingActive(); });
  const auto* const view = _newWpn ? _newWpn->GetComponentInChildren<MenuWeaponViewController>(true) : nullptr;
  const WeaponViewSlot* const place = view ? view->Slot(type) : nullptr;
  SetScalerEnabledState(!place);
  const Vec3 from = _container->LocalPosition(), fromScale = _container->LocalScale();
  const bool isCharm = type == WeaponPartType::TRINKET;
  const Vec3 toScale = _containerStartLocalScale * (!place ? 1 : isCharm ? kCharmZoom : kPartZoom);
  const Vec3 turn = _containerStartLocalRotation + Vec3{0, isCharm ? kCharmViewTurn : 0, 0};
  Vec3 to = _containerStartLocalPosition;
  if (place && place->slotContainer) {
    const Vec3 part = _container->InverseTransformPoint(place->slotContainer->Position());
    to -= Quat::Euler(turn) * (part * toScale.x) * kPartCentring;
  }
  if (_rotator) _rotator->SetTarget(turn.y, turn.x, turn.z);
  for (float progress = 0; progress < 1; co_await NextFrame()) {
    progress = std::min(1.0f, progress + Time::Delta() / kPartSeconds);
    _container->SetLocalPosition(Lerp(from, to, SmoothStep(0, 1, progress)));
    _container->SetLocalScale(Lerp(fromScale, toScale, SmoothStep(0, 1, progress)));
  }
}

const WeaponPartSlot& WeaponContainer::GetSuitableWeaponPartSlot(Weapon& weapon) {
  const BaseUpgrade* upgrade = weapon.Upgrade.Get();
  if (!upgrade && weapon.UpgradeID != 0) {
    upgrade = ShopManager::Instance().UpgradesManager.GetLastUpgradeLevel(CCItemType::WEAPON, weapon.UpgradeID);
  }
  const BaseUpgrade* const bought = upgrade ? upgrade->GetLastBuyedLevel() : nullptr;
  const Weapon* const level = bought ? dynamic_cast<Weapon*>(bought->RewardShopItem.Get()) : &weapon;
  if (level) return level->IsBuyed ? level->FittedParts() : level->IncludedPartsSlot;
  Log::Error("[WeaponView3DContainer.GetSuitableWeaponPartSlot(...)] lastBuyedUpgWpn is null. wpn={0}", &weapon);
  return weapon.IncludedPartsSlot;
}

void WeaponContainer::MoveToPartView(const WeaponContainerTransformSerialization& settings) {
  using enum ContainerRotationStyle;
  _container->SetLocalPosition(settings.transformInfo.position);
  _container->SetLocalScale(settings.transformInfo.scale);
  if (_rotator) {
    const Vec3 wanted = settings.transformInfo.rotation + Vec3{0, kPartViewTurn, 0};
    _rotator->SetYAngleLimit(wanted.y + settings.yRotationLimit.from, wanted.y + settings.yRotationLimit.to);
    _rotator->SetYAngleLimitState(settings.yRotationStyle == Limited);
    _rotator->SetYModifyState(settings.yRotationStyle != Disable);
    _rotator->SetXAngleLimit(wanted.x + settings.xRotationLimit.from, wanted.x + settings.xRotationLimit.to);
    _rotator->SetXAngleLimitState(settings.xRotationStyle == Limited);
    _rotator->SetXModifyState(settings.xRotationStyle != Disable);
    _rotator->SetTarget(wanted.y, wanted.x, wanted.z);
  }
  if (_scaler) {
    _scaler->CurrentScaleRange = settings.scaleRange;
    if (settings.IsEnableScale) _scaler->SetScaleToMinimum();
  }
  if (!_currentGOTransform) return;
  Vec3 kept;
  for (float Vec3::*axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
    kept.*axis =
        DeltaAngle(0, _currentWeaponLocalRotationOffset.*axis) * Clamp01(settings.defulatContainerRotationUsage.*axis);
  }
  _currentGOTransform->SetLocalEulerAngles(kept);
  _currentGOTransform->SetLocalPosition({});
}

void WeaponContainer::MoveToDefaultPosition() {
  if (_rotator) {
    _rotator->SetXAngleLimitState(false);
    _rotator->SetXModifyState(false);
    _rotator->SetYModifyState(true);
  }
  ReturnToStartPose();
  ApplyOffsets();
}
