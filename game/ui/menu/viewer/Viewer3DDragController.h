#pragma once

#include <vector>

#include "engine/ui/Pointer.h"
#include "game/ui/menu/viewer/ContainedItemType.h"
#include "game/ui/menu/viewer/IViewerHandler.h"

class UIAlphaScaleTweenersGroupV2;

// On the area of a window in which the player turns a viewer's model. The widgets that would be in the way fade while
// he drags, and while it is zoomed. It finds the viewer of its type whenever it wakes.
class Viewer3DDragController : public engine::Component {
 public:
  ContainedItemType ItemType() const { return _itemType; }
  void SetItemType(ContainedItemType type);  // for a window that shows several kinds
  void InitCallbacksInterface(IViewerHandler& handler);

  void OnDragStartHandler();
  void OnDragHandler(engine::Vec2 delta);  // pixels
  void OnDragEndHandler();
  void SetObjectsState(bool active);

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<Viewer3DDragController>& is);

 private:
  ContainedItemType _itemType = ContainedItemType::None;
  std::vector<engine::Ref<UIAlphaScaleTweenersGroupV2>> _disableWhenWpnPreviewingV2;
  engine::Ref<IViewerHandler> _viewerHandler;
  bool _isDragging = false;
};

// Tells the controller on its object of the mouse, a finger and the gamepad's right stick. Disabled, it forbids
// turning.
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
