#include "engine/base/Time.h"
#include "engine/render/Texture.h"
#include "engine/ui/Image.h"

using namespace engine;

// Slowly rotating light rays behind a reward, in the graphic's colour.
class LightRays : public RawImage {
 public:
  void OnCreate() override;
  void OnFrame() override;
  static void Describe(ClassBuilder<LightRays>& is);

 private:
  float _speed = 6;  // degrees per second
  std::unique_ptr<Texture> _light;
};

ENGINE_DESCRIBE(LightRays) {
  is.Base<RawImage>();
  is.Fields<&LightRays::_speed>();
}

void LightRays::OnCreate() {
  constexpr int kSide = 192;
  std::vector<uint32_t> pixels;
  for (int i = 0; i < kSide * kSide; ++i) {
    const Vec2 place = Vec2(static_cast<float>(i % kSide), static_cast<float>(i / kSide)) / (kSide / 2.0f) - Vec2{1, 1};
    const float angle = std::atan2(place.y, place.x);
    // Combines broad and narrow rays around a bright centre.
    const float rays = 0.5f + 0.3f * std::cos(9 * angle) + 0.2f * std::cos(14 * angle + 1);
    const float glow = SmoothStep(1, 0, place.Length()), core = SmoothStep(0.5f, 0, place.Length());
    pixels.push_back(Color(1, 1, 1, glow * Lerp(rays * rays, 1.0f, core)).ToBytes());
  }
  _light = Texture::FromPixels(kSide, kSide, std::move(pixels));
  SetTexture(_light.get());
}

void LightRays::OnFrame() {
  Owner().SetLocalEulerAngles({0, 0, std::fmod(Time::UnscaledNow() * _speed, 360.0f)});
}
