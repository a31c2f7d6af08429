#pragma once

#include "engine/ui/Atlas.h"
#include "engine/ui/Text.h"

namespace engine {

// The letters of the game's typefaces. Lengths are fractions of the font size unless they are in pixels.
class Fonts {
 public:
  // By default, the folder "fonts" next to the program. Before the first letter is asked for.
  static void SetFolder(std::string folder);
  // The face's file; empty where it cannot be read. Another face then stands in for it.
  static std::string FileOf(FontFace face);
  // What is wrong with the files, in words for the player; empty when nothing is.
  static const std::string& Damage();

  struct Metrics {
    float ascent = 0, descent = 0;  // from the baseline, both positive
  };
  static const Metrics& Of(FontFace face);
  static float Advance(FontFace face, char32_t character);
  static float Kerning(FontFace face, char32_t left, char32_t right);

  // A letter's picture for a font size in pixels. `fraction` is where in its pixel the letter begins, 0..1.
  struct Glyph {
    Atlas::Region region;   // empty for a blank
    int left = 0, top = 0;  // pixels from the pen to the picture: to the right, and up to its upper edge
  };
  static const Glyph& Find(FontFace face, char32_t character, float pixelSize, float fraction);
};

}  // namespace engine
