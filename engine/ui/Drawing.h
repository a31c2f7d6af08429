#pragma once

#include <vector>

#include "engine/render/Renderer.h"
#include "engine/ui/CanvasWalk.h"
#include "engine/ui/Graphic.h"

namespace engine {

// What a graphic drew last, and how it lies on the screen. Both are made anew only when something changed.
struct Graphic::Drawing {
  // Clip and bounds are counted from the screen's upper left.
  static void Show(Graphic& graphic, Vec2 size, float alpha, const Clip& clip);

 private:
  // Where the rectangle's own pixels go.
  struct Placing {
    Vec2 right{1, 0}, up{0, 1}, origin;
    float screenHeight = 0;
    bool operator==(const Placing&) const = default;
    bool IsUpright() const;
  };

  void Redraw(Graphic& graphic, Vec2 newSize, Vec2 newPivot, float newScale);
  void Place(const Placing& newPlacing, const Color& newTint);
  void CutToCircle(const Clip& clip);  // what was just placed

  std::vector<Vertex2D> corners;  // as drawn: see Painter
  size_t beneath = 0;             // so many of them come first, and are an effect's
  Ref<Texture> texture;
  bool usesAtlas = true;
  int atlasGeneration = 0, atlasHeight = 0, materialVersion = 0;
  Color materialTint;
  Vec2 size, pivot;
  float scale = 0;      // pixels for one canvas unit, as drawn
  float lastScale = 0;  // that of the last frame

  std::vector<Vertex2D> onScreen;
  Rect bounds;
  Placing placing;
  Color tint;
  Vec3 circle;  // the clip's center and radius
};

Rect Intersection(const Rect& a, const Rect& b);

}  // namespace engine
