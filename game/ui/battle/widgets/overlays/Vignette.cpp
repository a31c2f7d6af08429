/*
 * Computes a round gradient once, on creation, and shows it as the image's own texture.
 */
#include "game/ui/battle/widgets/overlays/Vignette.h"

#include "engine/render/Texture.h"

using namespace engine;

ENGINE_DESCRIBE(Vignette) {
  is.Base<RawImage>();
  is.Fields<&Vignette::_inner, &Vignette::_outer>();
}

Vignette::Vignette() = default;
Vignette::~Vignette() = default;

void Vignette::OnCreate() {
  constexpr int kSide = 64;
  std::vector<uint32_t> pixels(kSide * kSide);
  for (int i = 0; i < kSide * kSide; ++i) {
    const Vec2 place = Vec2{i % kSide + 0.5f, i / kSide + 0.5f} * (2.0f / kSide) - Vec2{1, 1};
    // With the defaults, a distance of 1 gives a strength of 0.57, which the smoothstep below
    // turns into an alpha of about 154 in the top byte.
    const float strength = Clamp01((place.Length() - _inner) / (_outer - _inner));
    pixels[i] = 0x00ffffff | static_cast<uint32_t>(255 * strength * strength * (3 - 2 * strength)) << 24;
  }
  _picture = Texture::FromPixels(kSide, kSide, std::move(pixels));
  SetTexture(_picture.get());
  SetPointerTarget(false);
}
