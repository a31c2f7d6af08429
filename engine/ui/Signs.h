#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/render/Sprite.h"
#include "engine/ui/Atlas.h"
#include "engine/ui/Theme.h"

namespace engine {

class Painter;

// A picture that is written down as shapes, and drawn sharp at whatever size an Image gives it. It has no texture.
class Sign : public Sprite {
 public:
  // One coat of paint. Places are in the sign's own units, from its upper left.
  struct Layer {
    std::vector<std::vector<Vec2>> forms;
    Color top, bottom;
    float stroke = 0;     // 0: the forms are filled
    bool erases = false;  // takes paint away
  };
  Sign(Vec2 size, std::vector<Layer> layers);
  // One that is a shape of the theme in a colour, and stretches as that does: the backgrounds of buttons.
  Sign(Shape shape, const Color& color);
  ~Sign() override;

  const std::vector<Layer>& Layers() const { return _layers; }
  // RGBA, top row first.
  std::vector<uint32_t> ToPixels(int width, int height) const;
  void Draw(Painter& painter, const Rect& area, const Color& tint) const;
  // What Draw shows at a large size. Making it takes milliseconds: have it prepared by a worker thread while a scene
  // loads.
  Texture& LargePicture(Vec2 pixels) const;
  void PrepareLargePicture(Vec2 pixels) const;
  // With a texture, for what shows it at any size: so many pixels for each of its units.
  static constexpr float kPicturePixels = 6;
  Sprite& AsPicture() const;

 private:
  Texture& FindLarge(Vec2 pixels) const;

  struct Drawn {
    int width, height;
    Atlas::Region region;
  };

  std::vector<Layer> _layers;
  Shape _shape = Shape::Plain;
  Color _color;
  mutable std::vector<Drawn> _drawn;
  mutable int _atlasGeneration = 0;
  mutable std::vector<std::unique_ptr<Texture>> _large;
  mutable std::unique_ptr<Texture> _pictureTexture;
  mutable std::unique_ptr<Sprite> _picture;
};

// The signs of "assets/signs/*.txt". A line that is not indented names one, by one name or several; the lines below it
// paint it, on a square of 24 units unless it says otherwise:
//
//   IconLock Lock                              // a comment
//     white stroke 2.4 arc 12 9 4.5 -90 90     // degrees, clockwise from the top
//     white>#c0c8d0 box 5 10 14 11 2           // from one colour down to another; x y width height [radius]
//     cut circle 12 15 1.7
//
// A line is a paint (a colour as Theme::ParseColor reads it, two of them, or "cut"), "stroke WIDTH" for outlines, and
// any number of forms: those above, "star X Y OUTER INNER POINTS", "poly X Y X Y ..." and its open kind "line", in
// which "q X Y" bends the way to the next point. Other lines: "size WIDTH HEIGHT", "shape THEMESHAPE COLOUR", and
// "use NAME X Y SCALE [PAINT]" for a sign from further up or from a file whose name comes earlier.
class Signs {
 public:
  static const SpriteAtlas& All();
  // Adds those of a text. One that cannot be read is left out, with its line in the log.
  static void Read(std::string_view text, std::string_view nameForErrors, SpriteAtlas& atlas);
};

}  // namespace engine
