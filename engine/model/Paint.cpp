/*
 * Turns a paint into a material that is shared by paints of equal finish. SharedMaterial reduces
 * the paint to a Finish and looks that up by value; for a new one it makes a material, whose
 * texture TextureOf caches and Draw computes pixel by pixel. Both caches only grow, and a deque
 * keeps its elements in place when it grows at the end, so references handed out earlier stay
 * valid. TextureOf takes no lock itself and relies on the one that SharedMaterial holds.
 */
#include "engine/model/Paint.h"

#include <algorithm>
#include <deque>
#include <mutex>
#include <optional>

namespace engine {

namespace {

constexpr int kPatternSize = 256;

// Returns smooth noise, 0..1, with `cells` random values along each side. It repeats without a seam.
float SmoothNoise(int x, int y, int cells) {
  // Wrapping by `cells` lets the last cell blend into the first: with 4 cells, column 4 has the
  // value of column 0.
  const auto valueAt = [cells](int column, int row) {
    uint32_t hash = (column % cells * 73856093u) ^ (row % cells * 19349663u) ^ (cells * 83492791u);
    hash = (hash ^ hash >> 13) * 1274126177u;
    return static_cast<float>(hash >> 24) / 255;
  };
  // `cells` must divide kPatternSize. With 4 cells a side is 64 pixels, so x = 100 lies in column
  // 1, 36/64 of the way across.
  const int side = kPatternSize / cells, column = x / side, row = y / side;
  const float across = SmoothStep(0, 1, static_cast<float>(x % side) / side);
  return Lerp(Lerp(valueAt(column, row), valueAt(column + 1, row), across),
              Lerp(valueAt(column, row + 1), valueAt(column + 1, row + 1), across),
              SmoothStep(0, 1, static_cast<float>(y % side) / side));
}

std::unique_ptr<Texture> Draw(const PaintPattern& pattern) {
  std::vector<uint32_t> pixels(kPatternSize * kPatternSize, 0xffffffff);
  // Shares up to 2 let a patch run past the edge and wrap: x 0.75 with width 0.5 covers 192 to
  // 319, and 256 to 319 land on 0 to 63.
  const auto texel = [](float share) { return RoundToInt(Clamp(share, 0.0f, 2.0f) * kPatternSize); };
  for (const auto& [area, color] : pattern.patches) {
    const uint32_t bytes = color.ToBytes();
    const int left = texel(area.x), right = texel(area.x + area.width), bottom = texel(area.y + area.height);
    for (int y = texel(area.y); y < bottom; ++y) {
      for (int x = left; x < right; ++x) pixels[y % kPatternSize * kPatternSize + x % kPatternSize] = bytes;
    }
  }
  // The fixed seed gives equal patterns equal pixels.
  uint32_t seed = 7;
  for (int i = 0; i < std::ssize(pixels); ++i) {
    seed = seed * 1664525 + 1013904223;
    float shade = 1 - pattern.grain * static_cast<float>(seed >> 24) / 255;
    if (pattern.blotches > 0) {
      const int x = i % kPatternSize, y = i / kPatternSize;
      // The weights add up to 1, so mottle stays within 0..1. A mottle of 0.6 is halfway from 0.35
      // to 0.85 and darkens by half of `blotches`.
      const float mottle = 0.4f * SmoothNoise(x, y, 4) + 0.35f * SmoothNoise(x, y, 16) + 0.25f * SmoothNoise(x, y, 64);
      shade *= 1 - pattern.blotches * InverseLerp(0.35f, 0.85f, mottle);
    }
    pixels[i] = Tinted(pixels[i], {shade, shade, shade});
  }
  return Texture::FromPixels(kPatternSize, kPatternSize, std::move(pixels));
}

Texture& TextureOf(const PaintPattern& pattern) {
  static auto& drawn = *new std::deque<std::pair<PaintPattern, std::unique_ptr<Texture>>>;
  const auto known = std::ranges::find_if(drawn, [&](const auto& entry) { return entry.first == pattern; });
  return *(known != drawn.end() ? *known : drawn.emplace_back(pattern, Draw(pattern))).second;
}

// The properties of a material that are not stored in the vertices.
struct Finish {
  float smoothness, metallic, glow;
  Color glowColor;
  bool isClear;
  Texture* texture;
  bool operator==(const Finish&) const = default;
};

}  // namespace

Material& Paint::SharedMaterial() const {
  static std::mutex mutex;
  const std::lock_guard lock(mutex);
  static auto& made = *new std::deque<std::pair<Finish, Material>>;
  // The colour counts only if the paint glows. Otherwise paints that differ just in an opaque
  // colour would each need a material.
  const Finish finish{
      smoothness, metallic, glow, glow > 0 ? color : Color(), color.a < 1, pattern ? &TextureOf(*pattern) : nullptr};
  const auto known = std::ranges::find_if(made, [&](const auto& entry) { return entry.first == finish; });
  if (known != made.end()) return known->second;
  Material& material = made.emplace_back(finish, Material(finish.isClear ? "Lit Transparent" : "Lit")).second;
  material.SetFloat("_Smoothness", smoothness);
  material.SetFloat("_Metallic", metallic);
  material.SetColor("_EmissionColor", finish.glowColor);
  material.SetFloat("_EmissionPower", glow);
  material.SetMainTexture(finish.texture);
  return material;
}

}  // namespace engine
