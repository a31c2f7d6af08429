#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"

namespace engine {

// Makes `kept` the part of a convex polygon that lies where `side` points from the line through `point`.
void KeepSide(std::span<const Vertex2D> polygon, Vec2 point, Vec2 side, std::vector<Vertex2D>& kept);
// As triangles, each with four corners like a rectangle.
void AddPolygon(std::span<const Vertex2D> polygon, std::vector<Vertex2D>& corners);

// Takes what a flat picture is made of: upright rectangles in pixels, counted from the pivot with y up. Whoever shows
// the picture turns and moves them.
class Painter {
 public:
  Painter(std::vector<Vertex2D>& corners, const Rect& area, float scale)
      : _corners(corners), _area(area), _scale(scale) {}

  const Rect& Area() const { return _area; }  // the picture's whole rectangle
  float Scale() const { return _scale; }      // pixels for one canvas unit

  // `uv` is counted from the picture's top left. The colour may run from the upper to the lower edge.
  void Add(const Rect& area, const Rect& uv, const Color& top, const Color& bottom);
  void Add(const Rect& area, const Rect& uv, const Color& color) { Add(area, uv, color, color); }
  // The edges keep their width and only the middle stretches. `widths` are the pixels of the edges on the screen,
  // `uvWidths` those parts of the picture.
  void AddSliced(const Rect& area, const Rect& uv, const SpriteBorder& widths, const SpriteBorder& uvWidths,
                 const Color& top, const Color& bottom);
  // A sprite with its texture, sliced if it has a border.
  void Add(const Rect& area, const Sprite& sprite, const Color& color);
  // Of what has been added, keeps the part that a clock's hand in this area has passed: from the top, clockwise or not.
  void CutSector(const Rect& area, float amount, bool isReversed);
  // Cuts off what has been added outside of this area.
  void Cut(const Rect& area);

  // What a material does to flat pictures, apart from its main colour: see Material.h.
  static float ShownSector(const Material* material);  // for CutSector; 1 is all
  void TintSides(const Material& material);            // of all that has been added

  // Four for each rectangle: upper left, upper right, lower right, lower left.
  std::vector<Vertex2D>& Corners() { return _corners; }

  // One picture for all; null is the atlas with the letters and shapes.
  void SetTexture(Texture* texture) { _texture = texture; }
  Texture* GetTexture() const { return _texture; }

 private:
  std::vector<Vertex2D>& _corners;
  Rect _area;
  float _scale;
  Texture* _texture = nullptr;
};

}  // namespace engine
