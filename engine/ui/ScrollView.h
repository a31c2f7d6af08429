#pragma once

#include "engine/ui/Pointer.h"
#include "engine/ui/UiRect.h"

namespace engine {

// Shows a part of its content, which the player scrolls by dragging or with the wheel.
class ScrollView : public Component, public DragHandler, public ScrollHandler {
 public:
  // Content that is narrower than the view stays at the left, in the middle or at the right, as its pivot says.
  UiRect* Content() const { return _content.Get(); }
  void SetContent(UiRect* content) { _content = content; }
  UiRect& Rectangle() const { return UiRect::Of(Owner()); }
  // The visible area, and the parent of the content. By default, the view's own rectangle.
  UiRect* Viewport() const { return _viewport ? _viewport.Get() : &UiRect::Of(Owner()); }
  void SetViewport(UiRect* viewport) { _viewport = viewport; }
  void SetDirections(bool horizontal, bool vertical);

  // Fractions from 0 to 1, from the left and from the bottom. If the content fits into the view: 0 horizontally and 1
  // vertically.
  Vec2 NormalizedPosition() const;
  float HorizontalPosition() const { return NormalizedPosition().x; }
  float VerticalPosition() const { return NormalizedPosition().y; }
  void SetHorizontalPosition(float position);
  void SetVerticalPosition(float position);
  // Scrolls by the smallest distance that makes `part` visible.
  void Reveal(const UiRect& part);
  Event<Vec2> OnChanged;

  Vec2 Velocity() const { return _velocity; }  // canvas units per second
  void SetVelocity(Vec2 velocity) { _velocity = velocity; }
  void StopMovement() { _velocity = {}; }
  // Whether the content keeps moving after a drag.
  void SetInertia(bool inertia) { _hasInertia = inertia; }

  void OnMayDrag(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnScroll(const PointerEvent& event) override;
  static void Describe(ClassBuilder<ScrollView>& is);

 protected:
  void OnLateFrame() override;

 private:
  Vec2 OffsetToLimits() const;  // the offset that returns the content into its limits
  void Move(Vec2 by);
  void ShowBar();
  float ContentPerBar() const;  // how far the content moves for each unit that the bar moves

  Ref<UiRect> _content, _viewport;
  Ref<UiRect> _bar;  // scroll bar; its parent is hidden if all content is visible
  bool _isHorizontal = false, _isVertical = true, _hasInertia = true;
  bool _isDragged = false, _isBarDragged = false, _followsWheel = false;
  Vec2 _velocity;
  Vec2 _pressPoint, _pressPosition;  // positions at the start of the drag: of the pointer, and of the content
  Vec2 _lastPosition;                // position of the content in the previous frame
};

}  // namespace engine
