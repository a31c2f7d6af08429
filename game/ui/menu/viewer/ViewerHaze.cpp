#include "engine/render/SpriteRenderer.h"
#include "engine/render/Texture.h"

using namespace engine;

// A round spot with a soft edge, one metre wide. ItemRarityFogTextureV2 sets its colour.
class ViewerHaze : public SpriteRenderer {
 public:
  void OnCreate() override;
  static void Describe(ClassBuilder<ViewerHaze>& is);

 private:
  float _strength = 0.5f;  // alpha in the centre
  std::unique_ptr<Texture> _texture;
  std::unique_ptr<Sprite> _spot;
};

ENGINE_DESCRIBE(ViewerHaze) {
  is.Base<SpriteRenderer>();
  is.Fields<&ViewerHaze::_strength>();
}

void ViewerHaze::OnCreate() {
  constexpr int kSide = 100;  // pixels per metre
  std::vector<uint32_t> pixels;
  for (int i = 0; i < kSide * kSide; ++i) {
    const Vec2 place = Vec2(static_cast<float>(i % kSide), static_cast<float>(i / kSide)) / (kSide / 2.0f) - Vec2{1, 1};
    pixels.push_back(Color(1, 1, 1, _strength * SmoothStep(1, 0, place.Length())).ToBytes());
  }
  _texture = Texture::FromPixels(kSide, kSide, std::move(pixels));
  _spot = Sprite::Make("Haze", _texture.get(), {0, 0, kSide, kSide});
  SetSprite(_spot.get());
}
