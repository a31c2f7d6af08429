#include "engine/ui/ScrollView.h"

#include "engine/base/Time.h"

namespace engine {

namespace {

// The fraction of the speed that is left after a second. The content glides on after a drag, but follows the wheel at
// once.
constexpr float kDragGlideLeft = 0.135f, kWheelGlideLeft = 1e-8f;
constexpr float kReturnSeconds = 0.1f;
constexpr float kWheelStep = 120;  // canvas units for each notch of the mouse wheel

}  // namespace

ENGINE_DESCRIBE(ScrollView) {
  is.Fields<&ScrollView::_content, &ScrollView::_viewport, &ScrollView::_bar, &ScrollView::_isHorizontal,
            &ScrollView::_isVertical, &ScrollView::_hasInertia>();
}

void ScrollView::SetDirections(bool horizontal, bool vertical) {
  _isHorizontal = horizontal;
  _isVertical = vertical;
}

Vec2 ScrollView::NormalizedPosition() const {
  if (!_content) return {0, 1};
  const Rect view = Viewport()->LocalRect(), content = _content->RectInParent();
  const Vec2 hidden = content.Size() - view.Size();
  return {hidden.x > 0.01f ? Clamp01((view.x - content.x) / hidden.x) : 0,
          hidden.y > 0.01f ? Clamp01((view.y - content.y) / hidden.y) : 1};
}

void ScrollView::SetHorizontalPosition(float position) {
  if (!_content) return;
  _content->RebuildLayout();
  const Rect view = Viewport()->LocalRect(), content = _content->RectInParent();
  Move({view.x - content.x - std::max(0.0f, content.width - view.width) * position, 0});
  _velocity.x = 0;
}

void ScrollView::SetVerticalPosition(float position) {
  if (!_content) return;
  _content->RebuildLayout();
  const Rect view = Viewport()->LocalRect(), content = _content->RectInParent();
  const float hidden = content.height - view.height;
  Move({0, view.y - content.y - (hidden > 0 ? hidden * position : hidden)});
  _velocity.y = 0;
}

void ScrollView::Reveal(const UiRect& part) {
  if (!_content) return;
  const Rect view = Viewport()->LocalRect(), area = part.ScreenRect();
  const Vec2 corner{area.x, area.y};
  const Vec2 min = Viewport()->ScreenToLocal(corner), max = Viewport()->ScreenToLocal(corner + area.Size());
  const auto offset = [](float toStart, float toEnd) { return std::max(0.0f, toStart) + std::min(0.0f, toEnd); };
  _velocity = {};
  Move({_isHorizontal ? offset(view.x - min.x, view.x + view.width - max.x) : 0,
        _isVertical ? offset(view.y - min.y, view.y + view.height - max.y) : 0});
}

Vec2 ScrollView::OffsetToLimits() const {
  const Rect view = Viewport()->LocalRect(), content = _content->RectInParent();
  const float space = std::max(0.0f, view.width - content.width) * _content->Pivot().x;
  const float left = view.x - content.x + space, right = left + view.width - content.width;
  const float bottom = view.y - content.y, top = bottom + view.height - content.height;
  const auto back = [](float toStart, float toEnd, bool fits) {
    return fits || toStart < 0 ? toStart : std::max(0.0f, toEnd);
  };
  return {_isHorizontal ? back(left, right, content.width <= view.width) : 0,
          _isVertical ? -back(-top, -bottom, content.height <= view.height) : 0};
}

void ScrollView::Move(Vec2 by) {
  if (by == Vec2{}) return;
  _content->SetAnchoredPosition(_content->AnchoredPosition() + by);
  OnChanged(NormalizedPosition());
}

// --- the pointer

void ScrollView::OnMayDrag(const PointerEvent&) {
  _followsWheel = false;
  _velocity = {};
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
  if (!_content) return;
  _isDragged = true;
  // A finger beside the content also moves the content, because the bar is too narrow for it.
  const bool isMouse = event.id < 0;
  const auto hasPressed = [&](const UiRect* area) { return area->ContainsScreenPoint(event.pressPosition); };
  _isBarDragged = isMouse && _bar && (hasPressed(_bar->ParentRect()) || !hasPressed(Viewport()));
  // A drag begins only after a short way. The bar catches up with the mouse, but the content would visibly jump.
  _pressPoint = Viewport()->ScreenToLocal(_isBarDragged ? event.pressPosition : event.position);
  _pressPosition = _lastPosition = _content->AnchoredPosition();
}

void ScrollView::OnDrag(const PointerEvent& event) {
  if (!_content || !_isDragged) return;
  Vec2 way = Viewport()->ScreenToLocal(event.position) - _pressPoint;
  if (_isBarDragged) way.y *= -ContentPerBar();
  const Vec2 wanted = _pressPosition + Vec2{_isHorizontal ? way.x : 0, _isVertical ? way.y : 0};
  Move(wanted - _content->AnchoredPosition());
  Move(OffsetToLimits() * (_isBarDragged ? 1 : 0.55f));  // a finger moves the content more slowly beyond its limits
}

void ScrollView::OnEndDrag(const PointerEvent&) {
  _isDragged = false;
  if (!_hasInertia || _isBarDragged) _velocity = {};
}

void ScrollView::OnScroll(const PointerEvent& event) {
  if (!_content) return;
  const bool isSideways = _isHorizontal && !_isVertical;
  const Vec2 way = isSideways ? Vec2{event.scroll.y - event.scroll.x, 0} : Vec2{-event.scroll.x, -event.scroll.y};
  if (!std::exchange(_followsWheel, true)) _velocity = {};
  // Adds the speed at which the content glides by exactly kWheelStep for each notch of the wheel.
  _velocity += way * kWheelStep * -std::log(kWheelGlideLeft);
  if (!_isHorizontal) _velocity.x = 0;
  if (!_isVertical) _velocity.y = 0;
}

// --- movement

float ScrollView::ContentPerBar() const {
  const float space = _bar->ParentRect()->Height() - _bar->Height();
  return space > 0 ? std::max(0.0f, _content->Height() - Viewport()->Height()) / space : 0;
}

void ScrollView::ShowBar() {
  const float seen = Viewport()->Height() / std::max(_content->Height(), 1.0f);
  _bar->Owner().Parent()->SetActive(seen < 0.999f);
  const float length = Clamp(seen, 0.08f, 1.0f), from = (1 - length) * VerticalPosition();
  _bar->SetAnchors({0, from}, {1, from + length});
}

void ScrollView::OnLateFrame() {
  const float delta = Time::UnscaledDelta();
  if (!_content || delta <= 0) return;
  if (_bar) ShowBar();
  if (_isDragged) {
    const Vec2 position = _content->AnchoredPosition();
    _velocity = Lerp(_velocity, (position - _lastPosition) / delta, 10 * delta);
    _lastPosition = position;
    return;
  }
  const Vec2 back = OffsetToLimits();
  const float glideLeft = _followsWheel ? kWheelGlideLeft : kDragGlideLeft;
  // The integral of the decreasing speed, so that the way does not depend on the frame rate.
  const float left = std::pow(glideLeft, delta), seconds = (1 - left) / -std::log(glideLeft);
  const auto step = [&](float& velocity, float toLimit) {
    if (std::abs(toLimit) > 0.5f) return SmoothDamp(0, toLimit, velocity, kReturnSeconds, 1e6f, delta);
    if (toLimit != 0) return velocity = 0, toLimit;
    const float way = velocity * seconds;
    velocity *= left;
    if (std::abs(velocity) < 5) velocity = 0;
    return way;
  };
  const float x = step(_velocity.x, back.x), y = step(_velocity.y, back.y);
  Move({x, y});
  // Only a drag can move the content beyond its limits.
  if (const Vec2 beyond = OffsetToLimits(); _followsWheel && beyond != Vec2{}) {
    Move(beyond);
    _velocity = {};
  }
}

}  // namespace engine
