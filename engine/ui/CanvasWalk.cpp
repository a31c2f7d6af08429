#include "engine/ui/CanvasWalk.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Drawing.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Selectable.h"

namespace engine {

namespace {

constexpr size_t kAhead = 8;  // objects

float& Along(Vec2& v, int axis) {
  return axis ? v.y : v.x;
}
float Along(const Vec2& v, int axis) {
  return axis ? v.y : v.x;
}

}  // namespace

// --- layouts

float LayoutRun::Size(int node, int axis) const {
  return Along(_nodes[node].size, axis);
}

float LayoutRun::ParentSize(int node, int axis) const {
  if (_nodes[node].parent >= 0) return Size(_nodes[node].parent, axis);
  const UiRect* const parent = _nodes[node].rect->ParentRect();
  return parent ? Along(parent->Size(), axis) : 0;
}

bool LayoutRun::IsIgnored(int node) const {
  for (const LayoutPart* part = _nodes[node].rect->_layout; part; part = part->_next) {
    if (part->IsIgnored()) return true;
  }
  return false;
}

float LayoutRun::Preferred(int node, int axis) {
  if (_nodes[node].preferred[axis] >= 0) return _nodes[node].preferred[axis];
  UiRect& rect = *_nodes[node].rect;
  float preferred = -1;
  for (LayoutPart* part = rect._layout; part; part = part->_next) {
    const float wish = part->Preferred(*this, node, axis);
    // What somebody has set by hand counts for more than the content.
    if (wish >= 0 && (preferred < 0 || dynamic_cast<LayoutElement*>(part))) preferred = wish;
  }
  if (preferred < 0 && rect._graphic) {
    preferred = Along(rect._graphic->PreferredSize(axis ? Size(node, 0) : std::numeric_limits<float>::max()), axis);
  }
  for (const LayoutPart* part = rect._layout; part; part = part->_next) {
    if (part->Limit(axis) >= 0) preferred = std::min(preferred, part->Limit(axis));
  }
  return _nodes[node].preferred[axis] = std::max(0.0f, preferred);
}

float LayoutRun::Flexible(int node, int axis) const {
  float flexible = 0;
  for (const LayoutPart* part = _nodes[node].rect->_layout; part; part = part->_next) {
    flexible = std::max(flexible, part->Flexible(axis));
  }
  return flexible;
}

float LayoutRun::OwnSize(int node, int axis) {
  for (LayoutPart* part = _nodes[node].rect->_layout; part; part = part->_next) {
    const float size = part->OwnSize(*this, node, axis);
    if (size >= 0) return size;
  }
  return Size(node, axis);
}

void LayoutRun::Place(int node, int axis, float start, float size) {
  UiRect& rect = *_nodes[node].rect;
  const float edge = axis ? 1.0f : 0.0f, pivot = Along(rect._pivot, axis);
  Along(rect._anchorMin, axis) = Along(rect._anchorMax, axis) = edge;
  Along(rect._sizeDelta, axis) = size;
  Along(rect._anchoredPosition, axis) = axis ? -start - (1 - pivot) * size : start + pivot * size;
  Along(_nodes[node].size, axis) = size;
}

CanvasWalk::CanvasWalk(UiRect& root) : _root(root.Owner()), _tree(_root) {}

void CanvasWalk::Gather(UiRect& rect, int parent) {
  const int index = static_cast<int>(_nodes.size());
  _nodes.push_back({.object = &rect.Owner(), .rect = &rect, .parent = parent});
  for (SceneObject& child : rect.Owner().Children()) {
    if (child.IsActiveSelf()) Gather(UiRect::Of(child), index);
  }
  _nodes[index].end = static_cast<int>(_nodes.size());
}

void CanvasWalk::TakeMoves() {
  for (size_t i = 0; i < _nodes.size(); ++i) {
    // They are seldom in the processor's cache, which takes longer than all that is done here.
    if (i + kAhead < _nodes.size()) {
      const LayoutNode& later = _nodes[i + kAhead];
      __builtin_prefetch(&later.rect->_anchorMin);
      __builtin_prefetch(&later.rect->_layout);
      __builtin_prefetch(&later.object->LocalPosition());
    }
    LayoutNode& node = _nodes[i];
    const UiRect& rect = *node.rect;
    if (node.parent >= 0) {
      const LayoutNode& above = _nodes[node.parent];
      node.size = above.size * (rect._anchorMax - rect._anchorMin) + rect._sizeDelta;
      rect.TakeMove(above.size, above.rect->_pivot);
    } else {
      node.size = rect.Size();
      rect.TakeMove();
    }
    node.preferred[0] = node.preferred[1] = -1;
    __builtin_prefetch(rect._layout);
  }
}

void CanvasWalk::ArrangeAlong(int axis) {
  for (int i = 0; i < static_cast<int>(_nodes.size()); ++i) {
    LayoutNode& node = _nodes[i];
    UiRect& rect = *node.rect;
    if (node.parent >= 0) {
      Along(node.size, axis) =
          Size(node.parent, axis) * Along(rect._anchorMax - rect._anchorMin, axis) + Along(rect._sizeDelta, axis);
    }
    if (!rect._layout) continue;
    const float size = OwnSize(i, axis);
    Along(rect._sizeDelta, axis) += size - Size(i, axis);
    Along(node.size, axis) = size;
    for (LayoutPart* part = rect._layout; part; part = part->_next) part->Arrange(*this, i, axis);
  }
}

void CanvasWalk::Arrange() {
  if (_tree.TakeChange()) {
    _nodes.clear();
    Gather(UiRect::Of(_root), -1);
  }
  TakeMoves();
  ArrangeAlong(0);
  ArrangeAlong(1);
  for (LayoutNode& node : _nodes) {
    if (node.parent >= 0) {
      node.rect->MoveObject(_nodes[node.parent].size, _nodes[node.parent].rect->_pivot);
    } else if (!node.rect->_canvas) {
      node.rect->Changed();
    }
  }
}

// --- pictures

void CanvasWalk::PrepareDrawing() {
  const float width = static_cast<float>(Renderer::Width()), height = static_cast<float>(Renderer::Height());
  _given.resize(_nodes.size());
  for (size_t i = 0; i < _nodes.size(); ++i) {
    const LayoutNode& node = _nodes[i];
    const UiRect& rect = *node.rect;
    Inherited& own = _given[i];
    own = node.parent >= 0 ? _given[node.parent] : Inherited{1, {.area = {0, 0, width, height}}, true};
    if (rect._group) {
      own.alpha *= rect._group->Alpha();
      own.isUsable &= rect._group->IsInteractable();
    }
    if (rect._selectable) own.alpha *= rect._selectable->Show(own.isUsable);
    if (rect._mask) {
      Rect area = rect.ScreenRect();
      area.y = height - area.y - area.height;
      own.clip.area = Intersection(own.clip.area, area);
      if (rect._mask->isRound) own.clip = {own.clip.area, area.Center(), std::min(area.width, area.height) / 2};
    }
  }
}

void CanvasWalk::Draw(const UiRect& canvas) const {
  const auto first = std::ranges::find(_nodes, &canvas, &LayoutNode::rect) - _nodes.begin();
  for (int i = static_cast<int>(first), end = _nodes[first].end; i < end; ++i) {
    const LayoutNode& node = _nodes[i];
    if (i != first && node.rect->_canvas && node.rect->_canvas->HasOwnOrder()) {
      i = node.end - 1;
    } else if (node.rect->_graphic) {
      // A mask does not cut its own picture.
      const Clip& clip = node.rect->_mask && node.parent >= 0 ? _given[node.parent].clip : _given[i].clip;
      Graphic::Drawing::Show(*node.rect->_graphic, node.size, _given[i].alpha, clip);
    }
  }
}

}  // namespace engine
