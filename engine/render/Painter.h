#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"

namespace engine {

// Cuts a convex polygon along the line through `point` with the normal `side`. `kept` gets the part to which the normal
// points.
void KeepSide(std::span<const Vertex2D> polygon, Vec2 point, Vec2 side, std::vector<Vertex2D>& kept);
// Splits a convex polygon into triangles. Each is stored as a quad with a repeated corner.
void AddPolygon(std::span<const Vertex2D> polygon, std::vector<Vertex2D>& corners);

// Collects the rectangles of a 2D graphic, in pixels relative to its pivot, with y up. The caller rotates and positions
// them.
class Painter {
 public:
  Painter(std::vector<Vertex2D>& corners, const Rect& area, float scale)
      : _corners(corners), _area(area), _scale(scale) {}

  const Rect& Area() const { return _area; }  // the whole rectangle of the graphic
  float Scale() const { return _scale; }      // pixels for each canvas unit

  // Adds a rectangle with the part `uv` of the texture, measured from its top left. The colour can be a vertical
  // gradient.
  void Add(const Rect& area, const Rect& uv, const Color& top, const Color& bottom);
  void Add(const Rect& area, const Rect& uv, const Color& color) { Add(area, uv, color, color); }
  // Adds a rectangle with nine-slicing: the borders keep their width and only the middle stretches. `widths` are the
  // borders on the screen in pixels, `uvWidths` the borders in the texture as fractions of it.
  void AddSliced(const Rect& area, const Rect& uv, const SpriteBorder& widths, const SpriteBorder& uvWidths,
                 const Color& top, const Color& bottom);
  // Adds a sprite with its texture, sliced if it has a border.
  void Add(const Rect& area, const Sprite& sprite, const Color& color);
  // Radial fill: keeps the sector from 12 o'clock over `amount` (0 to 1) of a turn, clockwise unless `isReversed`.
  void CutSector(const Rect& area, float amount, bool isReversed);
  // Clips what was added before this call to `area`.
  void Cut(const Rect& area);

  // The next two functions read material properties for 2D graphics. Material.h lists these properties.
  static float ShownSector(const Material* material);  // for CutSector; 1 shows everything
  void TintSides(const Material& material);            // applies to everything that was added before this call

  // The vertices, four for each rectangle: upper left, upper right, lower right, lower left.
  std::vector<Vertex2D>& Corners() { return _corners; }

  // Sets the one texture of all rectangles. Null: the atlas with the glyphs and shapes.
  void SetTexture(Texture* texture) { _texture = texture; }
  Texture* GetTexture() const { return _texture; }

 private:
  std::vector<Vertex2D>& _corners;
  Rect _area;
  float _scale;
  Texture* _texture = nullptr;
};

}  // namespace engine
