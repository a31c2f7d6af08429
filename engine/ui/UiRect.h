#pragma once

#include "engine/base/Math.h"
#include "engine/describe/ClassInfo.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class Canvas;
class CanvasWalk;

// The rectangle of an object below a canvas, in canvas units with y up. Two anchors attach it to the rectangle of its
// parent. The rectangle determines the position of the object: its local position is the pivot, relative to the
// parent's pivot. If other code moves the object, the rectangle follows. World positions are in pixels from the lower
// left corner of the screen.
//
// Every widget has one. It is added together with the widget.
class UiRect final : public Component {
 public:
  // Fractions of the parent's rectangle: (0, 0) is its lower left corner, (1, 1) its upper right one. If both anchors
  // differ, the rectangle stretches with its parent.
  Vec2 AnchorMin() const { return _anchorMin; }
  Vec2 AnchorMax() const { return _anchorMax; }
  void SetAnchors(Vec2 min, Vec2 max);
  void SetAnchor(Vec2 point) { SetAnchors(point, point); }
  // The point of the rectangle, as fractions, that AnchoredPosition refers to. The object rotates and scales around it.
  Vec2 Pivot() const { return _pivot; }
  void SetPivot(Vec2 pivot);
  // The position of the pivot, relative to the anchors. If the anchors differ, it is relative to the point between them
  // that has the same fractions as the pivot.
  Vec2 AnchoredPosition() const;
  void SetAnchoredPosition(Vec2 position);
  // The size of the rectangle minus the distance between its anchors.
  Vec2 SizeDelta() const { return _sizeDelta; }
  void SetSizeDelta(Vec2 size);

  Vec2 Size() const;
  float Width() const { return Size().x; }
  float Height() const { return Size().y; }
  // Changes the size and keeps the anchors and the position of the pivot.
  void SetSize(Vec2 size);
  void SetWidth(float width) { SetSize({width, Height()}); }
  void SetHeight(float height) { SetSize({Width(), height}); }

  // The offsets of the lower left and upper right corners from their anchors.
  Vec2 OffsetMin() const { return AnchoredPosition() - _sizeDelta * _pivot; }
  Vec2 OffsetMax() const { return OffsetMin() + _sizeDelta; }
  void SetOffsets(Vec2 min, Vec2 max);

  // Shorthand for common layouts. Fill: the rectangle fills its parent except for these margins.
  UiRect& Fill(float left = 0, float top = 0, float right = 0, float bottom = 0);
  UiRect& Place(Vec2 anchorAndPivot, Vec2 position, Vec2 size);

  Rect LocalRect() const;     // relative to the pivot
  Rect RectInParent() const;  // relative to the parent's pivot, ignoring rotation and scale
  Rect ScreenRect() const;    // in pixels from the lower left; the bounding box if it is rotated
  bool ContainsScreenPoint(Vec2 pixels) const;
  Vec2 ScreenToLocal(Vec2 pixels) const;  // relative to the pivot, in canvas units

  UiRect* ParentRect() const;  // null for a canvas without a parent
  Canvas* RootCanvas() const;  // null outside of a canvas

  // Updates the layouts at and below this object immediately. Otherwise this happens before the next frame is drawn.
  void RebuildLayout();

  // Returns the rectangle of the object, and adds one if it has none. Find returns null instead.
  static UiRect& Of(SceneObject& object);
  static UiRect* Find(const SceneObject& object);

  // Requests a layout update after a change that affects the object's layout or that of its parent. Widgets call it for
  // their own settings.
  void MarkLayoutDirty() const;

  void OnLocalTransformChanged() override;
  static void Describe(ClassBuilder<UiRect>& is);

 private:
  friend class Canvas;
  friend class CanvasGroup;
  friend class CanvasWalk;
  friend class Graphic;
  friend class LayoutPart;
  friend class LayoutPass;
  friend class Mask;
  friend class Pointer;
  friend class Selectable;

  // The position of the pivot relative to the parent's pivot.
  Vec2 PlaceIn(Vec2 parentSize, Vec2 parentPivot) const;
  bool MoveObject(Vec2 parentSize, Vec2 parentPivot);  // returns false if the position is unchanged
  void Changed();
  // Takes over the position if other code has moved the object.
  void AdoptObjectPosition(Vec2 parentSize, Vec2 parentPivot) const;
  void AdoptObjectPosition() const;

  Vec2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f}, _pivot{0.5f, 0.5f};
  mutable Vec2 _anchoredPosition;
  Vec2 _sizeDelta{100, 100};
  mutable Vec2 _objectPlace;  // the local position that the rectangle has last set on its object

  // The enabled components of these types on the same object, or null.
  Canvas* _canvas = nullptr;
  class CanvasGroup* _group = nullptr;
  class Graphic* _graphic = nullptr;
  class LayoutPart* _layout = nullptr;  // the first one of a linked list
  class Mask* _mask = nullptr;
  class Selectable* _selectable = nullptr;

  Ref<CanvasWalk> _walk;  // layout and drawing of its canvas; `_node` is the index of this object there
  int _node = 0;
  Vec2 _arrangedSize;
};

}  // namespace engine
