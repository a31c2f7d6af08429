#pragma once

#include "engine/ui/Pointer.h"
#include "engine/ui/UiRect.h"

namespace engine {

// Shows a part of a larger content, which the player drags or wheels through.
class ScrollView : public Component, public DragHandler, public ScrollHandler {
 public:
  UiRect* Content() const { return _content.Get(); }
  void SetContent(UiRect* content) { _content = content; }
  UiRect& Rectangle() const { return UiRect::Of(Owner()); }
  // The content's parent.
  UiRect* Viewport() const { return _viewport ? _viewport.Get() : &UiRect::Of(Owner()); }
  void SetViewport(UiRect* viewport) { _viewport = viewport; }
  void SetDirections(bool horizontal, bool vertical);

  // 0..1: from the left, and from the bottom. A content that fits reads as 0 across and 1 down.
  Vec2 NormalizedPosition() const;
  float HorizontalPosition() const { return NormalizedPosition().x; }
  float VerticalPosition() const { return NormalizedPosition().y; }
  void SetHorizontalPosition(float position);
  void SetVerticalPosition(float position);
  // Scrolls just far enough that this part of the content is seen.
  void Reveal(const UiRect& part);
  Event<Vec2> OnChanged;

  Vec2 Velocity() const { return _velocity; }  // canvas units a second
  void SetVelocity(Vec2 velocity) { _velocity = velocity; }
  void StopMovement() { _velocity = {}; }
  // The content glides on after a drag.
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
  Vec2 WayBack() const;  // the move that brings a content back that has left its limits
  void Move(Vec2 by);
  void ShowBar();

  Ref<UiRect> _content, _viewport;
  Ref<UiRect> _bar;  // runs up and down its parent and shows which part is seen; that is hidden while all is
  bool _isHorizontal = false, _isVertical = true, _hasInertia = true;
  bool _isDragged = false;
  Vec2 _velocity;
  Vec2 _pressPoint, _pressPosition;  // of the drag: in the viewport, and of the content
  Vec2 _lastPosition;                // of the content, in the frame before
};

}  // namespace engine
