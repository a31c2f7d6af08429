#pragma once

#include "engine/ui/UiRect.h"

namespace engine {

class LayoutPass;

ENGINE_ENUM(LayoutAlign, uint8_t, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight);

struct Padding {
  float left = 0, top = 0, right = 0, bottom = 0;
  bool operator==(const Padding&) const = default;
  static void Describe(ClassBuilder<Padding>& is);
};

// Base class of components that affect the layout of their object. Layouts are updated before each frame is drawn, but
// only where something has changed.
class LayoutPart : public Component {
 protected:
  void OnEnable() override;
  void OnDisable() override;
  template <class T>
  void Set(T& setting, const T& value) {
    if (setting == value) return;
    setting = value;
    MarkLayoutDirty();
  }
  void MarkLayoutDirty() const;  // call it after a setting has changed

 private:
  friend class CanvasWalk;
  friend class LayoutPass;
  // Sizes along one axis. Negative: not specified.
  virtual float Preferred(LayoutPass&, int /*node*/, int /*axis*/) { return -1; }
  virtual float OwnSize(LayoutPass&, int /*node*/, int /*axis*/) { return -1; }
  virtual float Limit(int /*axis*/) const { return -1; }
  virtual float Flexible(int /*axis*/) const { return 0; }
  virtual void Arrange(LayoutPass&, int /*node*/, int /*axis*/) {}
  virtual bool IsIgnored() const { return false; }
  virtual bool DependsOnChildren() const { return false; }

  LayoutPart* _next = nullptr;  // the next layout component on the same object
};

// Overrides the size that this object reports to its parent layout. A negative size is unspecified: the content
// determines it.
class LayoutElement : public LayoutPart {
 public:
  Vec2 PreferredSize() const { return _preferredSize; }
  void SetPreferredSize(Vec2 size) { Set(_preferredSize, size); }
  // The element's weight when the free space is distributed. 0: it gets none.
  Vec2 Flexible() const { return _flexible; }
  void SetFlexible(Vec2 share) { Set(_flexible, share); }
  // Excludes the object from the parent layout.
  void SetIgnored(bool ignored) { Set(_isIgnored, ignored); }

  static void Describe(ClassBuilder<LayoutElement>& is);

 private:
  float Preferred(LayoutPass& pass, int node, int axis) override;
  float Flexible(int axis) const override;
  bool IsIgnored() const override { return _isIgnored; }

  float Limit(int axis) const override { return axis ? _maxSize.y : _maxSize.x; }

  Vec2 _preferredSize{-1, -1}, _flexible;
  Vec2 _maxSize{-1, -1};  // upper limit of the preferred size of the content
  bool _isIgnored = false;
};

// Arranges the active children.
class LayoutGroup : public LayoutPart {
 public:
  const Padding& GetPadding() const { return _padding; }
  void SetPadding(const Padding& padding) { Set(_padding, padding); }
  LayoutAlign Align() const { return _align; }
  void SetAlign(LayoutAlign align) { Set(_align, align); }

  static void Describe(ClassBuilder<LayoutGroup>& is);

 protected:
  float PaddingBefore(int axis) const { return axis ? _padding.top : _padding.left; }
  float PaddingAlong(int axis) const { return axis ? _padding.top + _padding.bottom : _padding.left + _padding.right; }
  // The fraction of the free space before the children: 0, 0.5 or 1.
  float AlignAlong(int axis) const;

 private:
  bool DependsOnChildren() const override { return true; }

  Padding _padding;
  LayoutAlign _align = LayoutAlign::TopLeft;
};

// Arranges the children in a line. They keep their size unless the layout controls it.
class LinearLayout : public LayoutGroup {
 public:
  float Spacing() const { return _spacing; }
  void SetSpacing(float spacing) { Set(_spacing, spacing); }
  // Whether the layout sets the children's width and height. They get their preferred size, and share the remaining
  // space by their flexible weights.
  void SetControls(bool width, bool height);
  // Whether children without a flexible weight also get a share of the remaining width and height. Only has an effect
  // on a size that the layout sets.
  void SetExpands(bool width, bool height);

  static void Describe(ClassBuilder<LinearLayout>& is);

 protected:
  explicit LinearLayout(int mainAxis) : _mainAxis(mainAxis) {}

 private:
  float Preferred(LayoutPass& pass, int node, int axis) override;
  void Arrange(LayoutPass& pass, int node, int axis) override;
  void ArrangeMain(LayoutPass& pass, int node, float room);
  bool Controls(int axis) const { return axis ? _controlsHeight : _controlsWidth; }
  bool Expands(int axis) const { return axis ? _expandsHeight : _expandsWidth; }
  float Wanted(LayoutPass& pass, int child, int axis) const;

  int _mainAxis;
  float _spacing = 0;
  bool _controlsWidth = false, _controlsHeight = false, _expandsWidth = false, _expandsHeight = false;
};

class HorizontalLayout : public LinearLayout {
 public:
  HorizontalLayout() : LinearLayout(0) {}
  static void Describe(ClassBuilder<HorizontalLayout>& is);
};
class VerticalLayout : public LinearLayout {
 public:
  VerticalLayout() : LinearLayout(1) {}
  static void Describe(ClassBuilder<VerticalLayout>& is);
};

// Arranges the children row by row in cells of equal size.
class GridLayout : public LayoutGroup {
 public:
  Vec2 CellSize() const { return _cellSize; }
  void SetCellSize(Vec2 size) { Set(_cellSize, size); }
  Vec2 Spacing() const { return _spacing; }
  void SetSpacing(Vec2 spacing) { Set(_spacing, spacing); }
  // 0: as many columns as fit.
  int Columns() const { return _columns; }
  void SetColumns(int columns) { Set(_columns, columns); }
  // If set, the cells are filled column by column with this many rows, for lists that scroll horizontally.
  int Rows() const { return _rows; }
  void SetRows(int rows) { Set(_rows, rows); }

  static void Describe(ClassBuilder<GridLayout>& is);

 private:
  float Preferred(LayoutPass& pass, int node, int axis) override;
  void Arrange(LayoutPass& pass, int node, int axis) override;
  int ColumnsThatFit(const LayoutPass& pass, int node) const;
  // Computes the number of columns and rows.
  void Count(const LayoutPass& pass, int node, int& columns, int& rows) const;

  Vec2 _cellSize{100, 100}, _spacing;
  int _columns = 0, _rows = 0;
  bool _widensCells = false;  // distributes the space that is left over in a row to its cells
};

// Sets the rectangle to the preferred size of its content.
class ContentFitter : public LayoutPart {
 public:
  void SetFits(bool width, bool height);
  static void Describe(ClassBuilder<ContentFitter>& is);

 private:
  float OwnSize(LayoutPass& pass, int node, int axis) override;

  bool _fitsWidth = false, _fitsHeight = true;
};

ENGINE_ENUM(AspectMode, uint8_t, None, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent);

// Keeps the aspect ratio of the rectangle.
class AspectFitter : public LayoutPart {
 public:
  AspectMode Mode() const { return _mode; }
  void SetMode(AspectMode mode) { Set(_mode, mode); }
  float Ratio() const { return _ratio; }  // width divided by height
  void SetRatio(float ratio) { Set(_ratio, ratio); }
  static void Describe(ClassBuilder<AspectFitter>& is);

 private:
  float OwnSize(LayoutPass& pass, int node, int axis) override;

  AspectMode _mode = AspectMode::None;
  float _ratio = 1;
};

}  // namespace engine
