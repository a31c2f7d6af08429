#include "engine/model/Paint.h"

#include <algorithm>
#include <deque>
#include <optional>

namespace engine {

namespace {

constexpr int kPatternSize = 256;

std::unique_ptr<Texture> Draw(const PaintPattern& pattern) {
  std::vector<uint32_t> pixels(kPatternSize * kPatternSize, 0xffffffff);
  const auto texel = [](float share) { return RoundToInt(Clamp(share, 0.0f, 2.0f) * kPatternSize); };
  for (const auto& [area, color] : pattern.patches) {
    const uint32_t bytes = color.ToBytes();
    const int left = texel(area.x), right = texel(area.x + area.width), bottom = texel(area.y + area.height);
    for (int y = texel(area.y); y < bottom; ++y) {
      for (int x = left; x < right; ++x) pixels[y % kPatternSize * kPatternSize + x % kPatternSize] = bytes;
    }
  }
  uint32_t seed = 7;
  for (uint32_t& pixel : pixels) {
    seed = seed * 1664525 + 1013904223;
    const float shade = 1 - pattern.grain * static_cast<float>(seed >> 24) / 255;
    pixel = Tinted(pixel, {shade, shade, shade});
  }
  return Texture::FromPixels(kPatternSize, kPatternSize, std::move(pixels));
}

Texture& TextureOf(const PaintPattern& pattern) {
  static auto& drawn = *new std::deque<std::pair<PaintPattern, std::unique_ptr<Texture>>>;
  const auto known = std::ranges::find_if(drawn, [&](const auto& entry) { return entry.first == pattern; });
  return *(known != drawn.end() ? *known : drawn.emplace_back(pattern, Draw(pattern))).second;
}

// What a material cannot take from the corners.
struct Finish {
  float smoothness, metallic, glow;
  Color glowColor;
  bool isClear;
  Texture* texture;
  bool operator==(const Finish&) const = default;
};

}  // namespace

Material& Paint::SharedMaterial() const {
  static auto& made = *new std::deque<std::pair<Finish, Material>>;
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
