#pragma once

#include "engine/ui/Selectable.h"
#include "game/ui/battle/widgets/layout/DraggableItems.h"

// The handle of one control in the layout's editor. A press binds the sliders and the highlight to it, a drag moves it,
// and it stays on the screen. With the focus on it, confirming picks it up, the arrows move it, and confirming again
// puts it down.
class LumenGUIDragAndDropElement : public engine::Selectable, public engine::DragHandler, public engine::ClickHandler {
 public:
  void Init(const LayoutEditorTools& tools);
  void SetHightLightScale();  // after its size has changed
  // Where the middle of the size slider stands when it lies on the control, in pixels.
  engine::Vec2 SetSliderPos() const;

  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnDrag(const engine::PointerEvent& event) override;
  void OnPointerClick(const engine::PointerEvent& event) override;
  bool OnStep(engine::Vec2 direction) override;

 private:
  void OnFocusChanged(bool) override { SetCarried(false); }
  void Pick();
  void SetCarried(bool isCarried);
  engine::Vec2 Place() const;  // of its pivot, in pixels
  void MoveTo(engine::Vec2 place);

  LayoutEditorTools _tools;
  engine::Vec2 _dragOffset;
  bool _isCarried = false;  // by the arrows
};
