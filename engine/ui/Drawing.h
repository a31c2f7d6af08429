#pragma once

#include <vector>

#include "engine/render/Renderer.h"
#include "engine/ui/CanvasWalk.h"
#include "engine/ui/Graphic.h"

namespace engine {

// The cached vertices of a graphic and their positions on the screen. Both are only updated after a change.
struct Graphic::Drawing {
  // Draws the graphic if it has changed, and shows it. `clip` is relative to the upper left corner of the screen.
  static void Show(Graphic& graphic, Vec2 size, float alpha, const Clip& clip);

 private:
  // Transforms vertex positions from the space of the graphic to the screen.
  struct Placing {
    Vec2 right{1, 0}, up{0, 1}, origin;
    float screenHeight = 0;
    bool operator==(const Placing&) const = default;
    bool IsUpright() const;
  };

  void Redraw(Graphic& graphic, Vec2 newSize, Vec2 newPivot, float newScale);
  void Place(const Placing& newPlacing, const Color& newTint);
  void CutToCircle(const Clip& clip);  // clips the vertices that Place has computed

  std::vector<Vertex2D> corners;  // vertices, as in Painter::Corners
  size_t beneath = 0;             // how many of the first `corners` belong to an effect, such as a shadow
  Ref<Texture> texture;
  bool usesAtlas = true;
  int atlasGeneration = 0, atlasHeight = 0, materialVersion = 0;
  Color materialTint;
  Vec2 size, pivot;
  float scale = 0;      // pixels per canvas unit of this drawing
  float lastScale = 0;  // scale in the previous frame

  std::vector<Vertex2D> onScreen;
  Rect bounds;
  Placing placing;
  Color tint;
  Vec3 circle;  // the clip's center and radius
};

Rect Intersection(const Rect& a, const Rect& b);

}  // namespace engine
