#pragma once

#include "engine/ui/Atlas.h"
#include "engine/ui/Text.h"

namespace engine {

// Metrics and images of the letters. Lengths are fractions of the font size unless they are in pixels.
class Fonts {
 public:
  // Sets the folder of the font files. By default, it is "fonts" next to the program. Call it before the first letter
  // is used.
  static void SetFolder(std::string folder);
  // The path of the font file. Empty if it cannot be read; another face is then used instead.
  static std::string FileOf(FontFace face);
  // A message for the player if font files are damaged, otherwise empty.
  static const std::string& Damage();

  struct Metrics {
    float ascent = 0, descent = 0;  // from the baseline, both positive
  };
  static const Metrics& Of(FontFace face);
  static float Advance(FontFace face, char32_t character);
  static float Kerning(FontFace face, char32_t left, char32_t right);

  // The image of a letter for a font size in pixels. `fraction` is the horizontal position within the pixel, 0 to 1.
  struct Glyph {
    Atlas::Region region;   // empty for a space
    int left = 0, top = 0;  // pixels from the pen position to the left and upper edges of the image
  };
  static const Glyph& Find(FontFace face, char32_t character, float pixelSize, float fraction);
};

}  // namespace engine
