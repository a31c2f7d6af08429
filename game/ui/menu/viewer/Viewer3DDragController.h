#pragma once

#include <vector>

#include "engine/ui/Pointer.h"
#include "game/ui/menu/viewer/ContainedItemType.h"
#include "game/ui/menu/viewer/IViewerHandler.h"

class UIAlphaScaleTweenersGroupV2;

// The area of a window in which the player turns a viewer's model. Fades out widgets in front of the model while he
// drags or zooms. Finds the viewer for its item type whenever it is enabled.
class Viewer3DDragController : public engine::Component {
 public:
  ContainedItemType ItemType() const { return _itemType; }
  void SetItemType(ContainedItemType type);  // for windows that show several types
  void InitCallbacksInterface(IViewerHandler& handler);

  void OnDragStartHandler();
  void OnDragHandler(engine::Vec2 delta);  // pixels
  void OnDragEndHandler();
  void SetObjectsState(bool active);

  void OnEnable() override;
  void OnDisable() override;
  void OnPause(bool isPaused) override;
  static void Describe(engine::ClassBuilder<Viewer3DDragController>& is);

 private:
  void EndPreview();

  ContainedItemType _itemType = ContainedItemType::None;
  std::vector<engine::Ref<UIAlphaScaleTweenersGroupV2>> _disableWhenWpnPreviewingV2;
  engine::Ref<IViewerHandler> _viewerHandler;
  bool _isDragging = false;
};

// A panel beside a model. On a touch screen, it fades out while the player turns the model or has zoomed it. Checks
// this in each frame, so that the panel returns whatever has ended the touch. Needs a CanvasGroup on its object.
class PanelBesideModel : public engine::Component {
 public:
  void OnFrame() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<PanelBesideModel>& is);

 private:
  void Show(float alpha);
};

// Passes drags of the mouse, of a finger and of the gamepad's right stick to the controller on its object. Disable it
// to prevent turning.
class Viewer3DDragControllerLumenHelper : public engine::Component, public engine::DragHandler {
 public:
  void OnBeginDrag(const engine::PointerEvent&) override { Controller().OnDragStartHandler(); }
  void OnDrag(const engine::PointerEvent& event) override { Controller().OnDragHandler(event.delta); }
  void OnEndDrag(const engine::PointerEvent&) override { Controller().OnDragEndHandler(); }

  void OnFrame() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<Viewer3DDragControllerLumenHelper>& is);

 private:
  Viewer3DDragController& Controller() const { return *GetComponent<Viewer3DDragController>(); }

  bool _isStickHeld = false;
};
