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
  int end = 0;  // index after its last descendant
  bool isDirty = false;
  bool takesPointer = false;
  Vec2 size;
  float preferred[2] = {-1, -1};
};

// The visible area after all masks, in pixels from the upper left corner of the screen.
struct Clip {
  Rect area;
  Vec2 center;
  float radius = 0;  // 0: no circle
};

// The tree of objects that layouts work on. Nodes are indices in hierarchy order; 0 is the root. The layout runs for
// the whole horizontal axis (0) first and then for the vertical axis (1), because the height of a text depends on its
// width.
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
  // The size that the object has if no parent layout controls it.
  float OwnSize(int node, int axis);
  // Places the node in its parent. `start` is the distance from the left or the top edge.
  void Place(int node, int axis, float start, float size);

 protected:
  bool IsIgnored(int node) const;

  std::vector<LayoutNode> _nodes;
};

// Updates the layouts of a root canvas and everything below it, and draws its graphics.
class CanvasWalk : public Object, public LayoutPass {
 public:
  explicit CanvasWalk(UiRect& root);
  void ArrangeAll();
  // Updates the layouts. Called once a frame. Only updates what has changed since the last call, and rebuilds the nodes
  // if objects were added or removed. Repeats until the layouts cause no further changes.
  void Arrange();
  void MarkDirty(int node);  // marks a node whose layout must be updated
  // Call PrepareDrawing first; it computes what the nodes inherit. Draw draws the graphics from `canvas` downwards,
  // except canvases with their own order.
  void PrepareDrawing();
  void Draw(const UiRect& canvas) const;
  // Returns the topmost object from `canvas` downwards that receives pointer events at this point, or null.
  SceneObject* ObjectAt(const UiRect& canvas, Vec2 screenPoint) const;

 private:
  // State that a node passes on to its children.
  struct Inherited {
    float alpha = 1;
    Clip clip;
    bool isUsable = true;
  };

  bool IsReached(int node, int first, Vec2 screenPoint) const;
  void Gather(UiRect& rect, int parent);
  bool DependsOnChildren(int node) const;
  int TopOf(int node) const;
  // These functions handle `top` and all nodes below it.
  void ArrangePart(int top);
  void AdoptObjectPositions(int top);
  void ArrangeAlong(int top, int axis);
  void MoveObjects(int top);

  SceneObject& _root;
  HierarchyWatcher _tree;
  std::vector<int> _dirty, _parts;    // nodes to update, and the topmost nodes that depend on them
  std::vector<Inherited> _inherited;  // by node index
};

}  // namespace engine
