#pragma once

#include "engine/ui/Selectable.h"
#include "game/ui/battle/widgets/layout/DraggableItems.h"

// Makes one control movable in the layout editor. A press selects it for the sliders and the highlight, and a drag
// moves it within the screen. With keyboard or gamepad, the confirm button starts and ends moving it by the arrows.
class LumenGUIDragAndDropElement : public engine::Selectable, public engine::DragHandler, public engine::ClickHandler {
 public:
  void Init(const LayoutEditorTools& tools);
  void SetHightLightScale();  // must be called after a change of the control's size
  // Returns the centre, in pixels, for a size slider that is attached to the control's upper edge.
  engine::Vec2 SetSliderPos() const;

  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnDrag(const engine::PointerEvent& event) override;
  void OnPointerClick(const engine::PointerEvent& event) override;
  bool OnStep(engine::Vec2 direction) override;

 private:
  void OnFocusChanged(bool) override { SetCarried(false); }
  void Pick();
  void SetCarried(bool isCarried);
  engine::Vec2 Place() const;  // position of the pivot, in pixels
  void MoveTo(engine::Vec2 place);

  LayoutEditorTools _tools;
  engine::Vec2 _dragOffset;
  bool _isCarried = false;  // whether the arrow keys move the control
};
