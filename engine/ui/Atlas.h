#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "engine/base/Math.h"

namespace engine {

class Texture;

// The one picture that holds all letters and theme shapes in use, so that a whole screen is drawn in a few calls.
class Atlas {
 public:
  struct Region {
    uint16_t x = 0, y = 0, width = 0, height = 0;
    Rect Uv() const;  // from the top left, until Height changes
  };
  // White, with this coverage for each pixel. Empty when the picture is full: it then starts anew with the next frame,
  // when Generation moves on and all regions from before are gone.
  static Region Add(int width, int height, std::span<const uint8_t> coverage);
  static Region AddPixels(int width, int height, std::span<const uint32_t> rgba);  // the same in colours
  // What eight copies of this part hide together that lie around it, `reach` pixels away: a part of its own, larger by
  // `reach` on each side. None where the part is not drawn pixel by pixel, as `size` on the screen tells.
  static std::optional<Rect> Around(const Rect& uv, Vec2 size, Vec2 reach);
  static int Generation();
  static int Height();  // it grows with what it holds
  static void BeginFrame();
  // With the next frame, in the least memory. Call it where the screens before do not come back soon.
  static void StartAnew();
  static Rect White();  // a part without any picture, for plain colours
  static Texture& GetTexture();
};

}  // namespace engine
