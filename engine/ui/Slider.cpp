/*
 * Keeps a value within a range and shows it through the anchors of two rectangles. Setters, steps,
 * presses and drags lead to Set, which limits and stores the value before it raises OnChanged.
 * Show derives the anchors of both parts from the stored fields.
 */
#include "engine/ui/Slider.h"

namespace engine {

ENGINE_DESCRIBE(Slider) {
  is.Base<Selectable>();
  is.Fields<&Slider::_minValue, &Slider::_maxValue, &Slider::_value, &Slider::_step, &Slider::_hasWholeNumbers,
            &Slider::_fill, &Slider::_handle>();
}

void Slider::OnEnable() {
  Selectable::OnEnable();
  Show();
}

void Slider::SetParts(UiRect* fill, UiRect* handle) {
  _fill = fill;
  _handle = handle;
  Show();
}

void Slider::SetRange(float min, float max) {
  _minValue = min;
  _maxValue = max;
  Set(_value, true);
  // Set returns early if the value stays the same, but its place has moved: 5 is half of 0 to 10
  // and a quarter of 0 to 20.
  Show();
}
void Slider::SetWholeNumbers(bool whole) {
  _hasWholeNumbers = whole;
  Set(_value, true);
}

void Slider::SetValue(float value) {
  Set(value, true);
}
void Slider::SetValueQuietly(float value) {
  Set(value, false);
}

void Slider::Set(float value, bool raises) {
  if (_hasWholeNumbers) value = Round(value);
  // Limits after rounding, so that a rounded value cannot leave the range.
  value = std::max(_minValue, std::min(value, _maxValue));
  if (value == _value) return;
  _value = value;
  Show();
  if (raises) OnChanged(value);
}

void Slider::Show() {
  const float part = InverseLerp(_minValue, _maxValue, _value);
  if (_fill) _fill->SetAnchors({0, _fill->AnchorMin().y}, {part, _fill->AnchorMax().y});
  if (_handle) _handle->SetAnchors({part, _handle->AnchorMin().y}, {part, _handle->AnchorMax().y});
}

void Slider::Follow(Vec2 screenPoint) {
  const UiRect* const track = _handle ? _handle->ParentRect() : _fill ? _fill->ParentRect() : &Rectangle();
  const Rect area = track->LocalRect();
  if (!IsUsable() || area.width <= 0) return;
  Set(LerpUnclamped(_minValue, _maxValue, (track->ScreenToLocal(screenPoint).x - area.x) / area.width), true);
}

bool Slider::OnStep(Vec2 direction) {
  constexpr float kSteps = 20;
  if (direction.x == 0) return false;
  // Whole numbers need at least 1: in a range of 0 to 5, a step of 0.25 would round back to the
  // old value.
  const float usualStep = std::max((_maxValue - _minValue) / kSteps, _hasWholeNumbers ? 1.0f : 0.0f);
  // With a step of 5, a value of 12 first becomes multiple 2, then moves to 15.
  Set(_step > 0 ? (Round(_value / _step) + direction.x) * _step : _value + direction.x * usualStep, true);
  return true;
}

void Slider::OnPointerDown(const PointerEvent& event) {
  Selectable::OnPointerDown(event);
  Follow(event.position);
}
void Slider::OnDrag(const PointerEvent& event) {
  Follow(event.position);
}

}  // namespace engine
