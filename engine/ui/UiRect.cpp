#include "engine/ui/UiRect.h"

#include <limits>

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasWalk.h"

namespace engine {

ENGINE_DESCRIBE(UiRect) {
  // Clones need _objectPlace, too. Otherwise they would assume that other code has moved their object.
  is.Fields<&UiRect::_anchorMin, &UiRect::_anchorMax, &UiRect::_pivot, &UiRect::_anchoredPosition, &UiRect::_sizeDelta,
            &UiRect::_objectPlace>();
}

UiRect* UiRect::Find(const SceneObject& object) {
  static const ClassInfo& type = ClassOf<UiRect>();
  for (const auto& component : object.Components()) {
    if (&component->Class() == &type) return static_cast<UiRect*>(component.get());
  }
  return nullptr;
}

UiRect& UiRect::Of(SceneObject& object) {
  UiRect* const found = Find(object);
  return found ? *found : object.AddComponent<UiRect>();
}

UiRect* UiRect::ParentRect() const {
  const SceneObject* const parent = Owner().Parent();
  return parent ? Find(*parent) : nullptr;
}

Canvas* UiRect::RootCanvas() const {
  Canvas* root = nullptr;
  for (const UiRect* rect = this; rect; rect = rect->ParentRect()) {
    if (rect->_canvas) root = rect->_canvas;
  }
  return root;
}

void UiRect::MarkLayoutDirty() const {
  if (CanvasWalk* const walk = _walk.Get()) walk->MarkDirty(_node);
}

// --- position

void UiRect::OnLocalTransformChanged() {
  const Vec3& local = Owner().LocalPosition();
  if (Vec2{local.x, local.y} != _objectPlace) MarkLayoutDirty();
}

Vec2 UiRect::PlaceIn(Vec2 parentSize, Vec2 parentPivot) const {
  const Vec2 anchor = _anchorMin + (_anchorMax - _anchorMin) * _pivot;
  return (anchor - parentPivot) * parentSize + _anchoredPosition;
}

void UiRect::AdoptObjectPosition(Vec2 parentSize, Vec2 parentPivot) const {
  const Vec3& local = Owner().LocalPosition();
  const Vec2 place{local.x, local.y};
  if (place == _objectPlace) return;
  _anchoredPosition += place - PlaceIn(parentSize, parentPivot);
  _objectPlace = place;
}

void UiRect::AdoptObjectPosition() const {
  const UiRect* const parent = ParentRect();
  parent ? AdoptObjectPosition(parent->Size(), parent->_pivot) : AdoptObjectPosition({}, {});
}

bool UiRect::MoveObject(Vec2 parentSize, Vec2 parentPivot) {
  const Vec2 place = PlaceIn(parentSize, parentPivot);
  if (place == _objectPlace) return false;
  _objectPlace = place;
  Owner().SetLocalPosition({place.x, place.y, Owner().LocalPosition().z});
  return true;
}

void UiRect::Changed() {
  const UiRect* const parent = ParentRect();
  parent ? MoveObject(parent->Size(), parent->_pivot) : MoveObject({}, {});
}

void UiRect::SetAnchors(Vec2 min, Vec2 max) {
  if (min != _anchorMin || max != _anchorMax) MarkLayoutDirty();
  AdoptObjectPosition();
  _anchorMin = min;
  _anchorMax = max;
  Changed();
}

void UiRect::SetPivot(Vec2 pivot) {
  if (pivot != _pivot) MarkLayoutDirty();
  AdoptObjectPosition();
  _pivot = pivot;
  Changed();
}

Vec2 UiRect::AnchoredPosition() const {
  AdoptObjectPosition();
  return _anchoredPosition;
}

void UiRect::SetAnchoredPosition(Vec2 position) {
  AdoptObjectPosition();
  if (position != _anchoredPosition) MarkLayoutDirty();
  _anchoredPosition = position;
  Changed();
}

void UiRect::SetSizeDelta(Vec2 size) {
  if (size != _sizeDelta) MarkLayoutDirty();
  _sizeDelta = size;
}

Vec2 UiRect::Size() const {
  const Vec2 stretch = _anchorMax - _anchorMin;
  const UiRect* const parent = stretch == Vec2{} ? nullptr : ParentRect();
  return parent ? parent->Size() * stretch + _sizeDelta : _sizeDelta;
}

void UiRect::SetSize(Vec2 size) {
  SetSizeDelta(_sizeDelta + size - Size());
}

void UiRect::SetOffsets(Vec2 min, Vec2 max) {
  SetSizeDelta(max - min);
  SetAnchoredPosition(min + _sizeDelta * _pivot);
}

UiRect& UiRect::Fill(float left, float top, float right, float bottom) {
  SetAnchors({0, 0}, {1, 1});
  SetOffsets({left, bottom}, {-right, -top});
  return *this;
}

UiRect& UiRect::Place(Vec2 anchorAndPivot, Vec2 position, Vec2 size) {
  SetAnchor(anchorAndPivot);
  SetPivot(anchorAndPivot);
  SetSizeDelta(size);
  SetAnchoredPosition(position);
  return *this;
}

// --- screen coordinates

Rect UiRect::LocalRect() const {
  const Vec2 size = Size();
  return {-_pivot.x * size.x, -_pivot.y * size.y, size.x, size.y};
}

Rect UiRect::RectInParent() const {
  AdoptObjectPosition();
  const UiRect* const parent = ParentRect();
  const Vec2 place = parent ? PlaceIn(parent->Size(), parent->_pivot) : PlaceIn({}, {});
  const Rect own = LocalRect();
  return {own.x + place.x, own.y + place.y, own.width, own.height};
}

Rect UiRect::ScreenRect() const {
  const Rect local = LocalRect();
  const Mat4& world = Owner().LocalToWorld();
  Vec2 min, max;
  for (int i = 0; i < 4; ++i) {
    const Vec3 corner =
        world.TransformPoint({local.x + (i & 1 ? local.width : 0), local.y + (i & 2 ? local.height : 0), 0});
    min = i ? Vec2{std::min(min.x, corner.x), std::min(min.y, corner.y)} : Vec2{corner.x, corner.y};
    max = i ? Vec2{std::max(max.x, corner.x), std::max(max.y, corner.y)} : min;
  }
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

Vec2 UiRect::ScreenToLocal(Vec2 pixels) const {
  const Mat4& world = Owner().LocalToWorld();
  const float a = world.m[0][0], b = world.m[0][1], c = world.m[1][0], d = world.m[1][1];
  const float area = a * d - b * c;
  constexpr float nowhere = std::numeric_limits<float>::infinity();
  if (area == 0) return {nowhere, nowhere};  // the rectangle has no area
  const Vec2 way = pixels - Vec2{world.m[0][3], world.m[1][3]};
  return Vec2{d * way.x - b * way.y, a * way.y - c * way.x} / area;
}

bool UiRect::ContainsScreenPoint(Vec2 pixels) const {
  return LocalRect().Contains(ScreenToLocal(pixels));
}

void UiRect::RebuildLayout() {
  CanvasWalk(*this).ArrangeAll();
  MarkLayoutDirty();
}

}  // namespace engine
