#pragma once

#include "engine/base/Math.h"
#include "engine/describe/ClassInfo.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class Canvas;
class CanvasWalk;

// The rectangle of an object below a canvas, in canvas units with y up. It hangs on its parent's rectangle by two
// anchors and moves the object: the object's local position is the pivot, counted from the parent's pivot. Whoever
// moves the object itself moves the rectangle with it. The position in the world is in pixels, from the screen's lower
// left.
//
// Every widget has one; adding a widget to an object adds it.
class UiRect final : public Component {
 public:
  // Fractions of the parent's rectangle: (0, 0) its lower left corner, (1, 1) its upper right one. Where they differ,
  // the rectangle stretches with its parent.
  Vec2 AnchorMin() const { return _anchorMin; }
  Vec2 AnchorMax() const { return _anchorMax; }
  void SetAnchors(Vec2 min, Vec2 max);
  void SetAnchor(Vec2 point) { SetAnchors(point, point); }
  // The point of the rectangle that AnchoredPosition places, and around which the object turns and scales.
  Vec2 Pivot() const { return _pivot; }
  void SetPivot(Vec2 pivot);
  // From the anchors' own pivot point to the pivot.
  Vec2 AnchoredPosition() const;
  void SetAnchoredPosition(Vec2 position);
  // How much larger the rectangle is than the distance of its anchors.
  Vec2 SizeDelta() const { return _sizeDelta; }
  void SetSizeDelta(Vec2 size);

  Vec2 Size() const;
  float Width() const { return Size().x; }
  float Height() const { return Size().y; }
  // Keep the anchors and the pivot's place.
  void SetSize(Vec2 size);
  void SetWidth(float width) { SetSize({width, Height()}); }
  void SetHeight(float height) { SetSize({Width(), height}); }

  // From the lower left anchor to the lower left corner, and the same at the upper right.
  Vec2 OffsetMin() const { return AnchoredPosition() - _sizeDelta * _pivot; }
  Vec2 OffsetMax() const { return OffsetMin() + _sizeDelta; }
  void SetOffsets(Vec2 min, Vec2 max);

  // Short forms for the usual places.
  UiRect& Fill(float left = 0, float top = 0, float right = 0, float bottom = 0);  // the parent, with margins
  UiRect& Place(Vec2 anchorAndPivot, Vec2 position, Vec2 size);

  Rect LocalRect() const;     // from the pivot
  Rect RectInParent() const;  // from the parent's pivot, without turns and scale
  Rect ScreenRect() const;    // in pixels from the lower left; what surrounds it when it is turned
  bool ContainsScreenPoint(Vec2 pixels) const;
  Vec2 ScreenToLocal(Vec2 pixels) const;  // from the pivot, in canvas units

  UiRect* ParentRect() const;  // null for a canvas without a parent
  Canvas* RootCanvas() const;  // null outside of a canvas

  // Layouts run before each frame is drawn. This runs those at and below this object now, for a caller that needs the
  // sizes at once.
  void RebuildLayout();

  // The rectangle of an object, added where it has none.
  static UiRect& Of(SceneObject& object);
  static UiRect* Find(const SceneObject& object);

  // Something has changed that its layout or the one above it goes by. Widgets tell of all that they have.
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

  // Where the pivot comes to lie, from the parent's.
  Vec2 PlaceIn(Vec2 parentSize, Vec2 parentPivot) const;
  bool MoveObject(Vec2 parentSize, Vec2 parentPivot);  // false: it lies there already
  void Changed();
  // If somebody has moved the object, the rectangle lies there now.
  void TakeMove(Vec2 parentSize, Vec2 parentPivot) const;
  void TakeMove() const;

  Vec2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f}, _pivot{0.5f, 0.5f};
  mutable Vec2 _anchoredPosition;
  Vec2 _sizeDelta{100, 100};
  mutable Vec2 _objectPlace;  // the local position that the rectangle gave its object last

  // The parts of this object that are enabled.
  Canvas* _canvas = nullptr;
  class CanvasGroup* _group = nullptr;
  class Graphic* _graphic = nullptr;
  class LayoutPart* _layout = nullptr;  // the first of a chain
  class Mask* _mask = nullptr;
  class Selectable* _selectable = nullptr;

  Ref<CanvasWalk> _walk;  // that of its canvas, which knows it by this number
  int _node = 0;
  Vec2 _arrangedSize;
};

}  // namespace engine
