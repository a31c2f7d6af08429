/*
 * Shows one model at a time as a child of the container, which the rotator turns and the scaler
 * zooms. Creating a model ends in Present, which fits it to the room but leaves it inactive until
 * EnableCurrent. InitContainer has to run first, because later resets return to the pose that it
 * stores. Drags go to the rotator, while drag events and physics steps tell the window's UI
 * through a callback whether the model is at rest.
 */
#include "game/ui/menu/viewer/View3DContainer.h"

#include "engine/base/Log.h"
#include "engine/model/ModelInstance.h"
#include "engine/render/Camera.h"
#include "engine/render/LodGroup.h"
#include "game/assets/ModelPivotCreationUtility.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/core/utils/Utils.h"
#include "game/profile/items/Wear.h"
#include "game/ui/menu/viewer/PictureSubject.h"
#include "game/ui/menu/viewer/View3DRotator.h"
#include "game/ui/menu/viewer/View3DScaler.h"

using namespace engine;

ENGINE_DESCRIBE(View3DContainer) {
  using Self = View3DContainer;
  is.Fields<&Self::_itemType, &Self::_container, &Self::_rotator, &Self::_scaler, &Self::_room>();
}

void View3DContainer::OnCreate() {
  SetRotatorEnabledState(false);
  SetScalerEnabledState(false);
}

void View3DContainer::InitContainer(Camera* camera) {
  _containerStartLocalRotation = _container->LocalEulerAngles();
  _containerStartForwardDirInWorld = _container->Forward();
  _containerStartLocalPosition = _container->LocalPosition();
  _containerStartLocalScale = _container->LocalScale();
  _camera = camera;
  // The scaler takes its target's present scale as the minimum, so calling this while the model is
  // zoomed would make the zoomed size the normal one.
  if (_scaler) _scaler->InitStartAndMaxScale();
}

// --- the displayed model

void View3DContainer::InitDataModel(CCItem* item) {
  _currentCCItem = item;
  // Only sets the wanted scale. The scaler eases towards it in its own frames.
  if (_scaler) _scaler->ZoomOut(false);
}

SceneObject* View3DContainer::Instantiate3DModel(CCItem* item) {
  // The same item keeps its model with its present rotation and active state. A null item goes on
  // to remove the old model and log the error.
  if (item && IsCurrent(item->SystemName)) return CurrentModel();
  Clean();
  SceneObject* model = nullptr;
  if (item && item->ItemType() == CCItemType::GRENADE) model = InstantiateGrenade(item->SystemName);
  if (const auto* const wear = dynamic_cast<Wear*>(item)) model = InstantiateWear(*wear);
  // `item` can't be null here, because both branches above need an item to create a model.
  if (model) return Present(*model, item->SystemName);
  Log::Error("Can't load model. item={0}", item);
  return nullptr;
}

SceneObject* View3DContainer::InstantiateGrenade(const std::string& systemName) {
  return PersonModelLoader::LoadGrenadeMenu(systemName, _container.Get(), true);
}

// Uses the model of the item's icon. Returns null for skins, which are only shown on the fighter.
SceneObject* View3DContainer::InstantiateWear(const Wear& wear) {
  const std::optional<PictureSubject> seen = PictureSubject::Of(wear.IcoFileName);
  if (!seen || seen->kind != PictureSubject::Kind::Thing) return nullptr;
  SceneObject& model = SceneObject::Create(wear.SystemName, _container.Get());
  // Turns the model instead of the camera, so the angle runs the other way: a yaw of 0 gives 180
  // degrees, and 90 gives 90.
  model.SetLocalEulerAngles({0, 180 - seen->yaw, 0});
  // If loading fails, the new object remains a child of the container until the next Clean, which
  // PrepareViewer calls when it gets null.
  return model.AddComponent<ModelInstance>().SetModel(seen->model, seen->skin) ? &model : nullptr;
}

bool View3DContainer::IsCurrent(const std::string& systemName) const {
  return _currentGOTransform && _currentGOTransform->Name() == systemName;
}

SceneObject* View3DContainer::Present(SceneObject& model, const std::string& systemName) {
  using namespace ModelPivotCreationUtility;
  model.SetActive(false);
  model.SetName(systemName);
  SetCurrent(model);
  // Virtual, so a derived viewer can present its models at another angle.
  ResetRotation();
  const Bounds bounds = LocalBounds(model);
  const float scale = ScaleToFit(bounds);
  const bool hasPivot = FindChildByName(model, PIVOT_OBJECT_NAME);
  model.SetLocalScale(Vec3::One() * scale);
  // Moves the centre of the bounds to the container's origin. The offset is rotated and scaled
  // like the model itself: with a scale of 2, no rotation and a centre of (0, 3, 0), the position
  // is (0, -6, 0).
  model.SetLocalPosition(hasPivot ? Vec3() : model.LocalRotation() * bounds.center * -scale);
  AdjustTransformPositionToCenter(&model);
  return &model;
}

void View3DContainer::SetCurrent(SceneObject& model) {
  _currentGOTransform = &model;
  Utils::SetLayerRecursively(model, _container->Layer());
  for (LodGroup* group : model.GetComponentsInChildren<LodGroup>(true)) group->forcedLevel = 0;
}

float View3DContainer::ScaleToFit(const Bounds& bounds) const {
  // The width is the diagonal of the base, so the model still fits when it turns around its
  // vertical axis. Extents of (3, 1, 4) give a width of 10 and a height of 2. In a room of 20 by 8
  // the ratios are 2 and 4, and the smaller one is used.
  const Vec2 size{2 * Vec2{bounds.extents.x, bounds.extents.z}.Length(), 2 * bounds.extents.y};
  if (_room.x <= 0 || _room.y <= 0 || size.x <= 0 || size.y <= 0) return 1;
  return std::min(_room.x / size.x, _room.y / size.y);
}

void View3DContainer::EnableCurrent() {
  // Set even without a model, so IsShown describes the viewer and not whether there is something
  // to see.
  _isShown = true;
  if (_currentGOTransform) _currentGOTransform->SetActive(true);
  SetRotatorEnabledState(true);
  SetScalerEnabledState(true);
}

void View3DContainer::DisableCurrent() {
  _isShown = false;
  if (_currentGOTransform) _currentGOTransform->SetActive(false);
  SetRotatorEnabledState(false);
  SetScalerEnabledState(false);
}

void View3DContainer::Clean() {
  _currentGOTransform = nullptr;
  // Removes all children, not just the current model, and so also what a failed attempt has left
  // behind.
  for (SceneObject& child : _container->Children()) SceneObject::Destroy(&child);
}

// --- turning and zooming

void View3DContainer::ResetMainContainerRotation() {
  _container->SetLocalEulerAngles(_containerStartLocalRotation);
  // Must follow the change of angles: the rotator adopts its target's current angles as the wanted
  // ones, and would otherwise turn back to the old ones.
  if (_rotator) _rotator->ResetVelocity();
}

void View3DContainer::ReturnToStartPose() {
  _container->SetLocalPosition(_containerStartLocalPosition);
  _container->SetLocalScale(_containerStartLocalScale);
  // Comes before the reset, because the rotator picks its equivalent angle by the middle of active
  // limits. With limits around 0, it would store 350 degrees as -10.
  if (_rotator) _rotator->SetYAngleLimitState(false);
  ResetMainContainerRotation();
  if (!_scaler) return;
  // Restores the range first, since the next call takes its minimum from it.
  _scaler->ResetToInitial();
  _scaler->SetScaleToMinimum();
}

void View3DContainer::SetRotatorEnabledState(bool isEnabled) {
  if (_rotator) _rotator->SetEnabled(isEnabled);
}

void View3DContainer::SetScalerEnabledState(bool isEnabled) {
  if (_scaler) _scaler->SetEnabled(isEnabled);
}

void View3DContainer::InitCallbacks(Callback<bool> setUIObjectsState) {
  _setUIObjectsStateFunc = std::move(setUIObjectsState);
}

void View3DContainer::OnDragStartHandler() {
  if (_rotator) _rotator->ResetVelocity();
  _rotating = true;
  UpdateUIObjectsState();
}

void View3DContainer::OnDragHandler(Vec2 delta) {
  // Horizontal drags turn around the y axis and vertical ones around x. Drags are ignored while
  // the scale is changing, so a pinch doesn't also turn the model.
  if (_rotator && !(_scaler && _scaler->IsZoomingActive())) _rotator->AddVelocity(-delta.x, delta.y);
}

void View3DContainer::OnDragEndHandler() {
  _rotating = false;
  UpdateUIObjectsState();
}

void View3DContainer::OnDisabled() {
  _rotating = false;
  // Restores a zoomed model at once, without needing further frames of the scaler.
  if (_scaler) _scaler->ZoomOut(true);
}

bool View3DContainer::IsZoomed() const {
  return _scaler && _scaler->IsZoomed();
}

bool View3DContainer::IsBeingExamined() const {
  return _isShown && (_rotating || (_scaler && _scaler->IsZoomWanted()));
}

void View3DContainer::UpdateUIObjectsState() {
  // Reports only while a zoom is in progress, so a drag alone doesn't change the UI objects. They
  // get true once the model is neither zoomed nor being turned.
  if (_scaler && _scaler->IsActiveAndEnabled() && _scaler->IsZoomingActive()) {
    _setUIObjectsStateFunc(!IsZoomed() && !_rotating);
  }
}
