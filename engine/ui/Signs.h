#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/render/Sprite.h"
#include "engine/ui/Atlas.h"
#include "engine/ui/Theme.h"

namespace engine {

class Painter;

// A vector image. It is rendered at the size at which an Image shows it, and has no texture of its own.
class Sign : public Sprite {
 public:
  // One layer of shapes. Positions are in the sign's units, from its upper left corner.
  struct Layer {
    std::vector<std::vector<Vec2>> forms;
    Color top, bottom;
    float stroke = 0;     // line width; 0: filled
    bool erases = false;  // removes what the layers below have drawn
  };
  Sign(Vec2 size, std::vector<Layer> layers);
  // A sign that shows a shape of the theme and stretches like it, for button backgrounds.
  Sign(Shape shape, const Color& color);
  ~Sign() override;

  const std::vector<Layer>& Layers() const { return _layers; }
  // Renders the sign. Returns RGBA pixels, top row first.
  std::vector<uint32_t> ToPixels(int width, int height) const;
  void Draw(Painter& painter, const Rect& area, const Color& tint) const;
  // The texture that Draw uses for large sizes. Rendering it takes milliseconds, so let a worker thread prepare it
  // while a scene loads.
  Texture& LargePicture(Vec2 pixels) const;
  void PrepareLargePicture(Vec2 pixels) const;
  // Pixels for each unit of the sign in the result of AsPicture.
  static constexpr float kPicturePixels = 6;
  // Returns a sprite with a texture, for renderers that need one.
  Sprite& AsPicture() const;

 private:
  Texture& FindLarge(Vec2 pixels) const;

  struct AtlasEntry {
    int width, height;
    Atlas::Region region;
  };

  std::vector<Layer> _layers;
  Shape _shape = Shape::Plain;
  Color _color;
  mutable std::vector<AtlasEntry> _atlasEntries;
  mutable int _atlasGeneration = 0;
  mutable std::vector<std::unique_ptr<Texture>> _large;
  mutable std::unique_ptr<Texture> _pictureTexture;
  mutable std::unique_ptr<Sprite> _picture;
};

// The signs of "assets/signs/*.txt". A line without indentation starts a sign and lists its names. The indented lines
// below it draw it, on a square of 24 units unless they say otherwise:
//
//   IconLock Lock                              // a comment
//     white stroke 2.4 arc 12 9 4.5 -90 90     // degrees, clockwise from the top
//     white>#c0c8d0 box 5 10 14 11 2           // from one colour down to another; x y width height [radius]
//     cut circle 12 15 1.7
//
// A line consists of a paint, optionally "stroke WIDTH" for outlines, and any number of shapes. A paint is a colour as
// in Theme::ParseColor, two of them for a vertical gradient, or "cut", which erases. Shapes are those above, "star X Y
// OUTER INNER POINTS", "poly X Y X Y ..." and "line", an open poly; in both, "q X Y" is the control point of a curve to
// the next point. Other lines are "size WIDTH HEIGHT", "shape THEMESHAPE COLOUR", and "use NAME X Y SCALE [PAINT]".
// "use" inserts another sign. It must be defined earlier in this file, or in a file that precedes it alphabetically.
class Signs {
 public:
  static const SpriteAtlas& All();
  // Adds the signs in `text`. A sign that cannot be read is skipped, and its line is logged.
  static void Read(std::string_view text, std::string_view nameForErrors, SpriteAtlas& atlas);
};

}  // namespace engine
