#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "engine/base/Math.h"

namespace engine {

class Texture;

// The texture that holds all letters and theme shapes in use, so that a whole screen needs only a few draw calls.
class Atlas {
 public:
  struct Region {
    uint16_t x = 0, y = 0, width = 0, height = 0;
    Rect Uv() const;  // texture coordinates from the top left; valid until Height changes
  };
  // Adds a white image with this coverage per pixel. Returns an empty region when the texture is full: the atlas is
  // then cleared at the start of the next frame, which changes Generation and invalidates all regions.
  static Region Add(int width, int height, std::span<const uint8_t> coverage);
  static Region AddPixels(int width, int height, std::span<const uint32_t> rgba);  // like Add, for a coloured image
  // Adds an outline for the region `uv`: the area that eight copies cover if each is moved by `reach` pixels in another
  // direction. The result is larger than the region by `reach` on each side. Returns no value unless the region is
  // drawn at one texel per pixel; `size` is its size on the screen.
  static std::optional<Rect> Around(const Rect& uv, Vec2 size, Vec2 reach);
  static int Generation();
  static int Height();  // pixels; grows as regions are added
  static void BeginFrame();
  // Clears the atlas at the start of the next frame and shrinks it. Call it when the previous screens will not be shown
  // again soon.
  static void ClearNextFrame();
  static Rect White();  // the region for plain colours
  static Texture& GetTexture();
};

}  // namespace engine
