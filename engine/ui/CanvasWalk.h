#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/TreeWatch.h"

namespace engine {

class UiRect;

// One active object of a canvas while its layout runs.
struct LayoutNode {
  SceneObject* object = nullptr;
  UiRect* rect = nullptr;
  int parent = -1;
  int end = 0;  // the number after the last one below it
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
class LayoutRun {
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

// Goes through an object and all that is below it: first its layouts, then its pictures. It may do so in each frame,
// and looks for the objects again only when others have come or gone.
class CanvasWalk : public LayoutRun {
 public:
  explicit CanvasWalk(UiRect& root);
  void Arrange();
  // Then its pictures: first what they inherit, then those from a canvas down, without canvases of an own order.
  void PrepareDrawing();
  void Draw(const UiRect& canvas) const;

 private:
  // What an object and all above it leave to what lies below.
  struct Inherited {
    float alpha = 1;
    Clip clip;
    bool isUsable = true;
  };

  void Gather(UiRect& rect, int parent);
  void TakeMoves();
  void ArrangeAlong(int axis);

  SceneObject& _root;
  TreeWatch _tree;
  std::vector<Inherited> _given;  // by the nodes' numbers
};

}  // namespace engine
