#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Object.h"
#include "engine/scene/HierarchyWatcher.h"

namespace engine {

class UiRect;

// One active object of a canvas.
struct LayoutNode {
  SceneObject* object = nullptr;
  UiRect* rect = nullptr;
  int parent = -1;
  int end = 0;  // the number after the last one below it
  bool isTold = false;
  bool takesPointer = false;
  Vec2 size;
  float preferred[2] = {-1, -1};
};

// What masks leave of the screen, in pixels from its upper left.
struct Clip {
  Rect area;
  Vec2 center;
  float radius = 0;  // 0: there is no circle
};

// What layouts see of the objects: numbers in hierarchy order, 0 for the one that the run began with. Everything is
// done along one axis after the other, 0 across and 1 down, so that a text knows its width before it is asked for its
// height.
class LayoutPass {
 public:
  template <class Visit>
  void ForEachChild(int node, Visit visit) const {
    for (int child = node + 1; child < _nodes[node].end; child = _nodes[child].end) {
      if (!IsIgnored(child)) visit(child);
    }
  }
  float Size(int node, int axis) const;
  float ParentSize(int node, int axis) const;
  float Preferred(int node, int axis);
  float Flexible(int node, int axis) const;
  // What it is without a layout above it.
  float OwnSize(int node, int axis);
  // Puts it into its parent, from the left or from the top.
  void Place(int node, int axis, float start, float size);

 protected:
  bool IsIgnored(int node) const;

  std::vector<LayoutNode> _nodes;
};

// Goes through an object and all that is below it: first its layouts, then its pictures.
class CanvasWalk : public Object, public LayoutPass {
 public:
  explicit CanvasWalk(UiRect& root);
  void ArrangeAll();
  // For each frame: only where something has changed since the last one. It looks for the objects again when others
  // have come or gone, and goes on with what its own work has changed until all is at rest.
  void Arrange();
  void MarkDirty(int node);  // that it has changed
  // Then its pictures: first what they inherit, then those from a canvas down, without canvases of an own order.
  void PrepareDrawing();
  void Draw(const UiRect& canvas) const;
  // Of the same ones, the topmost that takes the pointer there.
  SceneObject* ObjectAt(const UiRect& canvas, Vec2 screenPoint) const;

 private:
  // What an object and all above it leave to what lies below.
  struct Inherited {
    float alpha = 1;
    Clip clip;
    bool isUsable = true;
  };

  bool IsReached(int node, int first, Vec2 screenPoint) const;
  void Gather(UiRect& rect, int parent);
  bool GoesByChildren(int node) const;
  int TopOf(int node) const;
  // These are for one node and all below it.
  void ArrangePart(int top);
  void TakeMoves(int top);
  void ArrangeAlong(int top, int axis);
  void MoveObjects(int top);

  SceneObject& _root;
  HierarchyWatcher _tree;
  std::vector<int> _told, _parts;  // nodes
  std::vector<Inherited> _given;   // by the nodes' numbers
};

}  // namespace engine
