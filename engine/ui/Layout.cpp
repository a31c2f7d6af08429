/*
 * Computes the sizes and places of widgets for a LayoutPass, separately for axis 0, the width, and
 * axis 1, the height. Enabled parts hang in a linked list on their UiRect. Fitters answer with a
 * size of their own, or -1 if they do not determine this axis. Groups report a preferred size from
 * their children and then place them in Arrange. Some heights depend on the width, such as those
 * of a grid without fixed columns or rows, so the width must be known first.
 */
#include "engine/ui/Layout.h"

#include "engine/ui/CanvasWalk.h"

namespace engine {

ENGINE_DESCRIBE(Padding) {
  is.Fields<&Padding::left, &Padding::top, &Padding::right, &Padding::bottom>();
}

void LayoutPart::OnEnable() {
  UiRect& rect = UiRect::Of(Owner());
  // Puts the part at the front of the list, so the part enabled last comes first.
  _next = std::exchange(rect._layout, this);
  rect.MarkLayoutDirty();
}
void LayoutPart::OnDisable() {
  UiRect* const rect = UiRect::Find(Owner());
  if (!rect) return;
  rect->MarkLayoutDirty();
  // Walks over the links and not the parts, so the first part is removed in the same way as a
  // later one.
  for (LayoutPart** part = &rect->_layout; *part; part = &(*part)->_next) {
    if (*part != this) continue;
    *part = _next;
    return;
  }
}

void LayoutPart::MarkLayoutDirty() const {
  if (const UiRect* const rect = UiRect::Find(Owner())) rect->MarkLayoutDirty();
}

// --- the wanted size of an object

ENGINE_DESCRIBE(LayoutElement) {
  is.Fields<&LayoutElement::_preferredSize, &LayoutElement::_flexible, &LayoutElement::_maxSize,
            &LayoutElement::_isIgnored>();
}
float LayoutElement::Preferred(LayoutPass&, int, int axis) {
  return axis ? _preferredSize.y : _preferredSize.x;
}
float LayoutElement::Flexible(int axis) const {
  return axis ? _flexible.y : _flexible.x;
}

ENGINE_DESCRIBE(ContentFitter) {
  is.Fields<&ContentFitter::_fitsWidth, &ContentFitter::_fitsHeight>();
}
void ContentFitter::SetFits(bool width, bool height) {
  Set(_fitsWidth, width);
  Set(_fitsHeight, height);
}
float ContentFitter::OwnSize(LayoutPass& pass, int node, int axis) {
  return (axis ? _fitsHeight : _fitsWidth) ? pass.Preferred(node, axis) : -1;
}

ENGINE_DESCRIBE(AspectFitter) {
  is.Fields<&AspectFitter::_mode, &AspectFitter::_ratio>();
}
float AspectFitter::OwnSize(LayoutPass& pass, int node, int axis) {
  // Prevents a division by zero.
  const float ratio = std::max(_ratio, 1e-3f);
  switch (_mode) {
    case AspectMode::WidthControlsHeight:
      return axis ? pass.Size(node, 0) / ratio : -1;
    case AspectMode::HeightControlsWidth:
      return axis ? -1 : pass.Size(node, 1) * ratio;
    case AspectMode::FitInParent:
    case AspectMode::EnvelopeParent: {
      const float width = pass.ParentSize(node, 0), height = pass.ParentSize(node, 1);
      // In a parent of 200 x 100 with ratio 1, the full width would need a height of 200.
      // FitInParent therefore takes the height and gives 100 x 100, while EnvelopeParent takes the
      // width and gives 200 x 200.
      const bool takesWidth = (width / ratio <= height) == (_mode == AspectMode::FitInParent);
      return axis ? (takesWidth ? width / ratio : height) : (takesWidth ? width : height * ratio);
    }
    case AspectMode::None:
      break;
  }
  return -1;
}

// --- groups

ENGINE_DESCRIBE(LayoutGroup) {
  is.Fields<&LayoutGroup::_padding, &LayoutGroup::_align>();
}
// Reads the alignment as a cell of a grid with three columns, counted row by row, and returns 0,
// 0.5 or 1. The value 5 is column 2 and row 1, so 1 horizontally and 0.5 vertically.
float LayoutGroup::AlignAlong(int axis) const {
  const int place = static_cast<int>(_align);
  return static_cast<float>(axis ? place / 3 : place % 3) / 2;
}

ENGINE_DESCRIBE(LinearLayout) {
  is.Base<LayoutGroup>();
  is.Fields<&LinearLayout::_spacing, &LinearLayout::_controlsWidth, &LinearLayout::_controlsHeight,
            &LinearLayout::_expandsWidth, &LinearLayout::_expandsHeight>();
}
ENGINE_DESCRIBE(HorizontalLayout) {
  is.Base<LinearLayout>();
}
ENGINE_DESCRIBE(VerticalLayout) {
  is.Base<LinearLayout>();
}

void LinearLayout::SetControls(bool width, bool height) {
  Set(_controlsWidth, width);
  Set(_controlsHeight, height);
}
void LinearLayout::SetExpands(bool width, bool height) {
  Set(_expandsWidth, width);
  Set(_expandsHeight, height);
}

// A child whose size the group does not control keeps its own size, also when its preferred size
// differs.
float LinearLayout::Wanted(LayoutPass& pass, int child, int axis) const {
  return Controls(axis) ? pass.Preferred(child, axis) : pass.OwnSize(child, axis);
}

float LinearLayout::Preferred(LayoutPass& pass, int node, int axis) {
  float sum = 0, longest = 0;
  int count = 0;
  pass.ForEachChild(node, [&](int child) {
    const float size = Wanted(pass, child, axis);
    sum += size;
    longest = std::max(longest, size);
    ++count;
  });
  // Along the main axis, three children of 50 with a spacing of 10 need 170; across it, the
  // longest child decides. An empty group has no spacing, hence the max.
  const float content = axis == _mainAxis ? sum + _spacing * static_cast<float>(std::max(0, count - 1)) : longest;
  return content + PaddingAlong(axis);
}

void LinearLayout::Arrange(LayoutPass& pass, int node, int axis) {
  const float room = pass.Size(node, axis) - PaddingAlong(axis);
  if (axis == _mainAxis) return ArrangeMain(pass, node, room);
  pass.ForEachChild(node, [&](int child) {
    const bool fills = Controls(axis) && (Expands(axis) || pass.Flexible(child, axis) > 0);
    const float wanted = Wanted(pass, child, axis);
    // A controlled child is limited to the room. Another one may be larger; the remainder below is
    // then negative, and a centred child sticks out equally on both sides.
    const float size = fills ? room : Controls(axis) ? std::min(wanted, room) : wanted;
    pass.Place(child, axis, PaddingBefore(axis) + (room - size) * AlignAlong(axis), size);
  });
}

void LinearLayout::ArrangeMain(LayoutPass& pass, int node, float room) {
  const int axis = _mainAxis;
  const auto share = [&](int child) {
    // The child's part of the spare space. Expanding gives each child at least 1, and children of
    // uncontrolled size get nothing.
    return Controls(axis) ? std::max(pass.Flexible(child, axis), Expands(axis) ? 1.0f : 0.0f) : 0;
  };
  float wanted = 0, shares = 0;
  int count = 0;
  pass.ForEachChild(node, [&](int child) {
    wanted += Wanted(pass, child, axis);
    shares += share(child);
    ++count;
  });
  room -= _spacing * static_cast<float>(std::max(0, count - 1));
  const float rest = room - wanted;
  // If there is too little space, all children shrink by the same factor.
  const float shrink = Controls(axis) && rest < 0 && wanted > 0 ? std::max(0.0f, room / wanted) : 1;
  float place = PaddingBefore(axis);
  // Alignment matters only if the children neither grow nor shrink, since otherwise they use up
  // the room themselves.
  if (shares == 0 && shrink == 1) place += rest * AlignAlong(axis);
  pass.ForEachChild(node, [&](int child) {
    float size = Wanted(pass, child, axis) * shrink;
    // With 150 to spare and shares of 1 and 2, children that want 50 and 100 become 100 and 200
    // long.
    if (rest > 0 && shares > 0) size += rest * share(child) / shares;
    pass.Place(child, axis, place, size);
    place += size + _spacing;
  });
}

ENGINE_DESCRIBE(GridLayout) {
  is.Base<LayoutGroup>();
  is.Fields<&GridLayout::_cellSize, &GridLayout::_spacing, &GridLayout::_columns, &GridLayout::_rows,
            &GridLayout::_widensCells>();
}

int GridLayout::ColumnsThatFit(const LayoutPass& pass, int node) const {
  if (_columns > 0) return _columns;
  // The last column has no spacing after it, so one spacing is added to the room: 320 with cells
  // of 100 and a spacing of 10 gives 330 / 110 = 3 columns. The 0.01 below keeps a rounding error
  // from costing a column.
  const float room = pass.Size(node, 0) - PaddingAlong(0) + _spacing.x;
  return std::max(1, static_cast<int>((room + 0.01f) / std::max(_cellSize.x + _spacing.x, 1.0f)));
}

void GridLayout::Count(const LayoutPass& pass, int node, int& columns, int& rows) const {
  int count = 0;
  pass.ForEachChild(node, [&](int) { ++count; });
  if (_rows > 0) {
    rows = std::min(_rows, count);
    // Rounds up: 7 children in 3 rows need 3 columns. Fixed rows take precedence over fixed
    // columns.
    columns = (count + _rows - 1) / _rows;
    return;
  }
  columns = std::min(ColumnsThatFit(pass, node), count);
  // Without children, both counts are 0; the check avoids dividing by zero, and Arrange returns
  // early.
  rows = columns ? (count + columns - 1) / columns : 0;
}

float GridLayout::Preferred(LayoutPass& pass, int node, int axis) {
  int columns = 0, rows = 0;
  Count(pass, node, columns, rows);
  const float cells = static_cast<float>(axis ? rows : columns);
  const float cell = axis ? _cellSize.y : _cellSize.x, spacing = axis ? _spacing.y : _spacing.x;
  return PaddingAlong(axis) + cells * cell + std::max(0.0f, cells - 1) * spacing;
}

void GridLayout::Arrange(LayoutPass& pass, int node, int axis) {
  int columns = 0, rows = 0;
  Count(pass, node, columns, rows);
  if (!columns || !rows) return;
  float cell = axis ? _cellSize.y : _cellSize.x;
  if (_widensCells && axis == 0 && _rows == 0) {
    // Divides by the columns that fit, not by those in use, so two children in a grid for three do
    // not become wider than in a full row. For a room of 350 and a spacing of 10, 360 / 3 - 10
    // gives cells of 110.
    cell = (pass.Size(node, 0) - PaddingAlong(0) + _spacing.x) / static_cast<float>(ColumnsThatFit(pass, node)) -
           _spacing.x;
  }
  const float step = cell + (axis ? _spacing.y : _spacing.x);
  // The subtracted difference is the spacing after the last cell.
  const float content = static_cast<float>(axis ? rows : columns) * step - (step - cell);
  const float start = PaddingBefore(axis) + (pass.Size(node, axis) - PaddingAlong(axis) - content) * AlignAlong(axis);
  int index = 0;
  pass.ForEachChild(node, [&](int child) {
    // Fixed rows are filled column by column, otherwise row by row. Child 5 gets column 1 and row
    // 2 with three rows, but column 2 and row 1 with three columns.
    const int column = _rows > 0 ? index / rows : index % columns;
    const int row = _rows > 0 ? index % rows : index / columns;
    pass.Place(child, axis, start + step * static_cast<float>(axis ? row : column), cell);
    ++index;
  });
}

}  // namespace engine
