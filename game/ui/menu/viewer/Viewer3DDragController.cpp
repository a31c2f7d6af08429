#include "game/ui/menu/viewer/Viewer3DDragController.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "engine/ui/Canvas.h"
#include "game/ui/menu/viewer/Viewer3DController.h"
#include "game/uikit/motion/UIAlphaScaleTweenerV2.h"

using namespace engine;

namespace {

constexpr float kStickAtRest = 0.2f;
constexpr float kStickPixels = 240;  // per second, if the stick is pushed fully
constexpr float kPanelFadeSeconds = 0.2f;

}  // namespace

ENGINE_DESCRIBE(Viewer3DDragController) {
  is.Fields<&Viewer3DDragController::_itemType, &Viewer3DDragController::_disableWhenWpnPreviewingV2>();
}

void Viewer3DDragController::OnEnable() {
  const Viewer3DController* const viewers = Viewer3DController::Instance();
  if (!viewers) return;
  View3DContainer* const viewer = viewers->GetContainer(_itemType);
  viewer ? InitCallbacksInterface(*viewer) : Log::Error("[Viewer3DController] Cant find bind data for {0}", _itemType);
}

void Viewer3DDragController::OnDisable() {
  EndPreview();
  _viewerHandler = nullptr;
}

// While another app is in front, the system may not report that the player lifts his finger.
void Viewer3DDragController::OnPause(bool isPaused) {
  if (isPaused) EndPreview();
}

// Ends a drag in progress, for which no event will arrive, and the zoom.
void Viewer3DDragController::EndPreview() {
  _isDragging = false;
  if (_viewerHandler) _viewerHandler->OnDisabled();
  for (const auto& group : _disableWhenWpnPreviewingV2) {
    if (group) group->PlayForward(true);
  }
}

void Viewer3DDragController::SetItemType(ContainedItemType type) {
  if (std::exchange(_itemType, type) == type || !IsActiveAndEnabled()) return;
  OnDisable();
  OnEnable();
}

void Viewer3DDragController::InitCallbacksInterface(IViewerHandler& handler) {
  _viewerHandler = &handler;
  handler.InitCallbacks({this, &Viewer3DDragController::SetObjectsState});
}

void Viewer3DDragController::OnDragStartHandler() {
  SetObjectsState(false);
  _isDragging = true;
  if (_viewerHandler) _viewerHandler->OnDragStartHandler();
}

void Viewer3DDragController::OnDragHandler(Vec2 delta) {
  if (_isDragging && _viewerHandler) _viewerHandler->OnDragHandler(delta);
}

void Viewer3DDragController::OnDragEndHandler() {
  SetObjectsState(true);
  _isDragging = false;
  if (_viewerHandler) _viewerHandler->OnDragEndHandler();
}

void Viewer3DDragController::SetObjectsState(bool active) {
  const bool show = active && !(_viewerHandler && _viewerHandler->IsZoomed());
  for (const auto& group : _disableWhenWpnPreviewingV2) group->Play(show, false);
}

// --- PanelBesideModel

ENGINE_DESCRIBE(PanelBesideModel) {}

void PanelBesideModel::OnFrame() {
  const Viewer3DController* const viewers = Viewer3DController::Instance();
  const bool isAway = Devices::HasTouchScreen() && viewers && viewers->IsAnyBeingExamined();
  Show(MoveTowards(GetComponent<CanvasGroup>()->Alpha(), isAway ? 0 : 1, Time::Delta() / kPanelFadeSeconds));
}

void PanelBesideModel::OnDisable() {
  Show(1);
}

// An invisible panel does not receive taps.
void PanelBesideModel::Show(float alpha) {
  CanvasGroup* const group = GetComponent<CanvasGroup>();
  group->SetAlpha(alpha);
  group->SetBlocksPointer(alpha > 0);
}

// --- Viewer3DDragControllerLumenHelper

ENGINE_DESCRIBE(Viewer3DDragControllerLumenHelper) {}

void Viewer3DDragControllerLumenHelper::OnFrame() {
  const Vec2 stick{Devices::GamepadAxis("rightx"), -Devices::GamepadAxis("righty")};
  // Ignores the stick while a popup covers the area.
  const Vec3 middle = Owner().Position();
  const bool isHeld = stick.Length() > kStickAtRest && Pointer::ObjectAt({middle.x, middle.y}) == &Owner();
  if (std::exchange(_isStickHeld, isHeld) != isHeld) {
    isHeld ? Controller().OnDragStartHandler() : Controller().OnDragEndHandler();
  }
  if (isHeld) Controller().OnDragHandler(stick * (kStickPixels * Time::Delta()));
}

void Viewer3DDragControllerLumenHelper::OnDisable() {
  _isStickHeld = false;
  Viewer3DDragController* const controller = GetComponent<Viewer3DDragController>();
  if (controller && Owner().IsActive() && controller->IsActiveAndEnabled()) controller->OnDragEndHandler();
}
