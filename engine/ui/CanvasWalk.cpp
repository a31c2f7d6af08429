/*
 * Keeps the objects of a canvas as a flat list of nodes, and lays out, draws and searches them by
 * running over index ranges. A parent stands before its children and `end` closes its range, so
 * forward loops find the parent finished, and a subtree is skipped by jumping to its end. Arrange
 * must run before the other steps, since it makes the nodes and gives each UiRect its index. A
 * layout pass reads the rectangles, settles widths and then heights in the nodes, and finally
 * moves the objects. What moved is marked for the next call.
 */
#include "engine/ui/CanvasWalk.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/Drawing.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Selectable.h"

namespace engine {

namespace {

float& Along(Vec2& v, int axis) {
  return axis ? v.y : v.x;
}
float Along(const Vec2& v, int axis) {
  return axis ? v.y : v.x;
}

bool IsInside(const LayoutNode& node, Vec2 screenPoint) {
  // The local point is relative to the pivot. Adding the pivot's share of the size measures it
  // from the lower left corner: in a width of 100 with pivot 0.5, -50 becomes 0.
  const Vec2 place = node.rect->ScreenToLocal(screenPoint) + node.size * node.rect->Pivot();
  return Rect{0, 0, node.size.x, node.size.y}.Contains(place);
}

}  // namespace

// --- layouts

float LayoutPass::Size(int node, int axis) const {
  return Along(_nodes[node].size, axis);
}

float LayoutPass::ParentSize(int node, int axis) const {
  if (_nodes[node].parent >= 0) return Size(_nodes[node].parent, axis);
  // The root node has no parent in the list, but its rectangle may still lie in another one.
  const UiRect* const parent = _nodes[node].rect->ParentRect();
  return parent ? Along(parent->Size(), axis) : 0;
}

bool LayoutPass::IsIgnored(int node) const {
  for (const LayoutPart* part = _nodes[node].rect->_layout; part; part = part->_next) {
    if (part->IsIgnored()) return true;
  }
  return false;
}

float LayoutPass::Preferred(int node, int axis) {
  // A negative value means not computed yet. The result is at least 0, so it is computed once per
  // pass, until AdoptObjectPositions resets it.
  if (_nodes[node].preferred[axis] >= 0) return _nodes[node].preferred[axis];
  UiRect& rect = *_nodes[node].rect;
  float preferred = -1;
  for (LayoutPart* part = rect._layout; part; part = part->_next) {
    const float wish = part->Preferred(*this, node, axis);
    // A LayoutElement overrides the size of the content.
    if (wish >= 0 && (preferred < 0 || dynamic_cast<LayoutElement*>(part))) preferred = wish;
  }
  if (preferred < 0 && rect._graphic) {
    // The height is asked for the width that the node has now, which is why the horizontal axis
    // must be finished. The width itself is asked without a limit.
    preferred = Along(rect._graphic->PreferredSize(axis ? Size(node, 0) : std::numeric_limits<float>::max()), axis);
  }
  for (const LayoutPart* part = rect._layout; part; part = part->_next) {
    // A negative limit means none. It is applied last, so it also caps the size from a
    // LayoutElement or a graphic.
    if (part->Limit(axis) >= 0) preferred = std::min(preferred, part->Limit(axis));
  }
  return _nodes[node].preferred[axis] = std::max(0.0f, preferred);
}

float LayoutPass::Flexible(int node, int axis) const {
  float flexible = 0;
  for (const LayoutPart* part = _nodes[node].rect->_layout; part; part = part->_next) {
    flexible = std::max(flexible, part->Flexible(axis));
  }
  return flexible;
}

float LayoutPass::OwnSize(int node, int axis) {
  // The first part that returns a size of 0 or more decides; if there is none, the node keeps its
  // current size.
  for (LayoutPart* part = _nodes[node].rect->_layout; part; part = part->_next) {
    const float size = part->OwnSize(*this, node, axis);
    if (size >= 0) return size;
  }
  return Size(node, axis);
}

void LayoutPass::Place(int node, int axis, float start, float size) {
  UiRect& rect = *_nodes[node].rect;
  const float edge = axis ? 1.0f : 0.0f, pivot = Along(rect._pivot, axis);
  Along(rect._anchorMin, axis) = Along(rect._anchorMax, axis) = edge;
  Along(rect._sizeDelta, axis) = size;
  // Both anchors lie on the left or the top edge, and y grows upwards, so vertical distances are
  // negative. With start 10, size 40 and pivot 0.5, x is 10 + 20 = 30 and y is -10 - 20 = -30.
  Along(rect._anchoredPosition, axis) = axis ? -start - (1 - pivot) * size : start + pivot * size;
  Along(_nodes[node].size, axis) = size;
}

CanvasWalk::CanvasWalk(UiRect& root) : _root(root.Owner()), _tree(_root) {}

void CanvasWalk::Gather(UiRect& rect, int parent) {
  // Holds an index and not a reference, because the recursion appends to `_nodes` and may move its
  // memory. For a root with children A and C, and B in A, the order is root, A, B, C; A is 1 and
  // ends at 3.
  const int index = static_cast<int>(_nodes.size());
  _nodes.push_back({.object = &rect.Owner(), .rect = &rect, .parent = parent});
  for (SceneObject& child : rect.Owner().Children()) {
    if (child.IsActiveSelf()) Gather(UiRect::Of(child), index);
  }
  _nodes[index].end = static_cast<int>(_nodes.size());
}

void CanvasWalk::AdoptObjectPositions(int top) {
  for (int i = top, end = _nodes[top].end; i < end; ++i) {
    LayoutNode& node = _nodes[i];
    const UiRect& rect = *node.rect;
    if (node.parent >= 0) {
      const LayoutNode& above = _nodes[node.parent];
      // The anchors take a share of the parent and the delta is added: 200 * (0.75 - 0.25) + 10 =
      // 110.
      node.size = above.size * (rect._anchorMax - rect._anchorMin) + rect._sizeDelta;
      rect.AdoptObjectPosition(above.size, above.rect->_pivot);
    } else {
      node.size = rect.Size();
      rect.AdoptObjectPosition();
    }
    node.preferred[0] = node.preferred[1] = -1;
  }
}

void CanvasWalk::ArrangeAlong(int top, int axis) {
  for (int i = top, end = _nodes[top].end; i < end; ++i) {
    LayoutNode& node = _nodes[i];
    UiRect& rect = *node.rect;
    if (node.parent >= 0) {
      // Computed again, because the parent may have got a new size earlier in this loop.
      Along(node.size, axis) =
          Size(node.parent, axis) * Along(rect._anchorMax - rect._anchorMin, axis) + Along(rect._sizeDelta, axis);
    }
    if (!rect._layout) continue;
    const float size = OwnSize(i, axis);
    // Adds just the difference, so the share from the anchors stays: if a node of 100 wants 130,
    // its delta grows by 30.
    Along(rect._sizeDelta, axis) += size - Size(i, axis);
    Along(node.size, axis) = size;
    for (LayoutPart* part = rect._layout; part; part = part->_next) part->Arrange(*this, i, axis);
  }
}

void CanvasWalk::MoveObjects(int top) {
  for (int i = top, end = _nodes[top].end; i < end; ++i) {
    LayoutNode& node = _nodes[i];
    UiRect& rect = *node.rect;
    node.takesPointer = rect._graphic && rect._graphic->IsPointerTarget();
    bool hasChanged = std::exchange(rect._arrangedSize, node.size) != node.size;
    if (node.parent >= 0) {
      hasChanged |= rect.MoveObject(_nodes[node.parent].size, _nodes[node.parent].rect->_pivot);
    } else if (!rect._canvas) {
      rect.Changed();
    }
    // Arrange has emptied `_dirty` before this, so the mark is handled by its next call. Marking
    // ends when a pass changes nothing.
    if (hasChanged) MarkDirty(i);
  }
}

void CanvasWalk::ArrangePart(int top) {
  // Must come first: it computes the sizes that ArrangeAlong starts from and clears the preferred
  // sizes of the last pass.
  AdoptObjectPositions(top);
  ArrangeAlong(top, 0);
  ArrangeAlong(top, 1);
  MoveObjects(top);
}

void CanvasWalk::ArrangeAll() {
  _nodes.clear();
  _dirty.clear();
  Gather(UiRect::Of(_root), -1);
  ArrangePart(0);
}

void CanvasWalk::MarkDirty(int node) {
  // The index may be out of date if the tree has changed. In that case everything is arranged anyway.
  if (node < std::ssize(_nodes) && !std::exchange(_nodes[node].isDirty, true)) _dirty.push_back(node);
}

bool CanvasWalk::DependsOnChildren(int node) const {
  for (const LayoutPart* part = node >= 0 ? _nodes[node].rect->_layout : nullptr; part; part = part->_next) {
    if (part->DependsOnChildren()) return true;
  }
  return false;
}

// Returns the topmost node whose layout depends on this one.
int CanvasWalk::TopOf(int node) const {
  while (DependsOnChildren(_nodes[node].parent)) node = _nodes[node].parent;
  // The climb ends at a parent that does not depend on its children, or at the root, whose parent
  // -1 counts as not dependent.
  return node;
}

void CanvasWalk::Arrange() {
  const bool isKnown = UiRect::Of(_root)._walk == this;  // false if the objects belonged to another canvas before
  // TakeChange stands first so that it is called in either case; otherwise the change would remain
  // and cause a second rebuild.
  if (_tree.TakeChange() || !isKnown) {
    ArrangeAll();
    for (int i = 0; i < std::ssize(_nodes); ++i) {
      _nodes[i].rect->_walk = this;
      _nodes[i].rect->_node = i;
    }
    return;
  }
  _parts.clear();
  for (const int node : _dirty) {
    _nodes[node].isDirty = false;
    _parts.push_back(TopOf(node));
  }
  _dirty.clear();
  std::ranges::sort(_parts);
  int arranged = 0;  // all nodes before this index are arranged
  for (const int part : _parts) {
    // A part inside one that is already arranged is skipped. If part 2 ends at 6, then 4 is
    // skipped and 8 is arranged. This needs the sorted order, in which the outer part comes first.
    if (part < arranged) continue;
    ArrangePart(part);
    arranged = _nodes[part].end;
  }
}

// --- drawing

void CanvasWalk::PrepareDrawing() {
  const float width = static_cast<float>(Renderer::Width()), height = static_cast<float>(Renderer::Height());
  _inherited.resize(_nodes.size());
  for (size_t i = 0; i < _nodes.size(); ++i) {
    const LayoutNode& node = _nodes[i];
    const UiRect& rect = *node.rect;
    Inherited& own = _inherited[i];
    // Starts from a copy of the parent's state, which is complete because parents have lower
    // indices. The root starts opaque, usable and with the whole screen as its area.
    own = node.parent >= 0 ? _inherited[node.parent] : Inherited{1, {.area = {0, 0, width, height}}, true};
    if (rect._group) {
      own.alpha *= rect._group->Alpha();
      own.isUsable &= rect._group->IsInteractable();
    }
    // Comes after the group, because the control must know whether a group on it or above it
    // disables input.
    if (rect._selectable) own.alpha *= rect._selectable->Show(own.isUsable);
    if (rect._mask) {
      Rect area = rect.ScreenRect();
      // ScreenRect counts y from the lower edge, Clip from the upper one: on a screen of 900, a
      // mask at 100 with a height of 200 starts at 600.
      area.y = height - area.y - area.height;
      own.clip.area = Intersection(own.clip.area, area);
      if (rect._mask->isRound) own.clip = {own.clip.area, area.Center(), std::min(area.width, area.height) / 2};
    }
  }
}

void CanvasWalk::Draw(const UiRect& canvas) const {
  const int first = canvas._node;
  for (int i = first, end = _nodes[first].end; i < end; ++i) {
    const LayoutNode& node = _nodes[i];
    if (i != first && node.rect->_canvas && node.rect->_canvas->HasOwnOrder()) {
      // Jumps to the last node of that canvas, and the loop goes on behind it. GetLayers lists
      // such a canvas as a layer of its own.
      i = node.end - 1;
    } else if (node.rect->_graphic) {
      // A mask does not clip its own graphic.
      const Clip& clip = node.rect->_mask && node.parent >= 0 ? _inherited[node.parent].clip : _inherited[i].clip;
      Graphic::Drawing::Show(*node.rect->_graphic, node.size, _inherited[i].alpha, clip);
    }
  }
}

// --- the pointer

// Searches the nodes from the last to the first, because later children are drawn above earlier ones, and all children
// above their parent.
SceneObject* CanvasWalk::ObjectAt(const UiRect& canvas, Vec2 screenPoint) const {
  const int first = canvas._node;
  for (int i = _nodes[first].end - 1; i >= first; --i) {
    if (!_nodes[i].takesPointer || !IsInside(_nodes[i], screenPoint)) continue;
    if (IsReached(i, first, screenPoint)) return _nodes[i].object;
  }
  return nullptr;
}

// Whether pointer events at this point reach the node. Checks the node and its parents up to the canvas node `first`.
bool CanvasWalk::IsReached(int node, int first, Vec2 screenPoint) const {
  for (; node >= first; node = _nodes[node].parent) {
    const UiRect& rect = *_nodes[node].rect;
    if (rect._group && !rect._group->BlocksPointer()) return false;
    if (rect._mask && !IsInside(_nodes[node], screenPoint)) return false;
    // This node belongs to another layer, which has its own place in the order and must be
    // searched from its own canvas.
    if (node != first && rect._canvas && rect._canvas->HasOwnOrder()) return false;
  }
  return true;
}

}  // namespace engine
