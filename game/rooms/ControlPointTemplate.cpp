/*
 * Builds the scene object of a control point in code and registers the builder during static
 * initialisation, so that it can be found by name. The builder hangs a box-shaped sign above the
 * object and a trail on a turning arm, then hands both to the ControlPoint component. The letters
 * for the sign are drawn into textures once and shared by all control points.
 */
#include "engine/render/LineRenderer.h"
#include "engine/scene/Template.h"
#include "game/animation/Rotators.h"
#include "game/rooms/ControlPoint.h"

using namespace engine;

namespace {

// A white letter on a dark tile, drawn in one stroke through these points of a square from 0 to 8.
class Letter {
 public:
  explicit Letter(const std::vector<Vec2>& stroke) {
    constexpr int kSize = 64;
    constexpr uint32_t kInk = 0xffffffff, kTile = 0xff4a3020;
    std::vector<uint32_t> pixels(kSize * kSize, kTile);
    for (int pixel = 0; pixel < kSize * kSize; ++pixel) {
      // Centre of the pixel in stroke units. One pixel is 8 / 64 = 0.125 wide, so pixel 65 (column
      // 1, row 1) lies at (0.1875, 0.1875).
      const Vec2 at = Vec2{pixel % kSize + 0.5f, pixel / kSize + 0.5f} * (8.0f / kSize);
      for (size_t i = 1; i < stroke.size(); ++i) {
        const Vec2 along = stroke[i] - stroke[i - 1], from = at - stroke[i - 1];
        // Offset from the nearest point of the segment. The clamp keeps that point between the two
        // ends, which rounds the caps. Neighbouring stroke points must differ, or this divides by
        // zero.
        const Vec2 beside = from - along * Clamp(Dot(from, along) / Dot(along, along), 0.0f, 1.0f);
        // Compares squares to avoid a root: 0.25 means a distance of 0.5, so a line is 1 unit or 8
        // pixels thick.
        if (Dot(beside, beside) < 0.25f) pixels[pixel] = kInk;
      }
    }
    _picture = Texture::FromPixels(kSize, kSize, std::move(pixels));
    material.SetMainTexture(_picture.get());
  }
  Material material{"Plain"};

 private:
  // Owns the texture, as the material is given only a plain pointer to it.
  std::unique_ptr<Texture> _picture;
};

ControlPointPill& AddPill(SceneObject& parent) {
  // The letters are static because each pill keeps pointers to their materials after this function
  // returns.
  static Letter a({{2, 6.5f}, {4, 1.5f}, {6, 6.5f}, {5.4f, 5}, {2.6f, 5}});
  static Letter b({{2.5f, 4},
                   {4.6f, 4},
                   {5.4f, 3.2f},
                   {5.4f, 2.3f},
                   {4.6f, 1.5f},
                   {2.5f, 1.5f},
                   {2.5f, 6.5f},
                   {4.9f, 6.5f},
                   {5.7f, 5.7f},
                   {5.7f, 4.8f},
                   {4.6f, 4}});
  static Letter c(
      {{5.8f, 2.2f}, {4.8f, 1.5f}, {3.4f, 1.5f}, {2.2f, 2.8f}, {2.2f, 5.2f}, {3.4f, 6.5f}, {4.8f, 6.5f}, {5.8f, 5.8f}});
  SceneObject& sign = SceneObject::Create("Pill", &parent);
  sign.SetLocalPosition({0, 2.5f, 0});
  sign.AddComponent<MeshRenderer>().SetSharedMesh(&Mesh::Box({0.8f, 0.8f, 0.8f}, 0.1f));
  ControlPointPill& pill = sign.AddComponent<ControlPointPill>();
  pill.Aletter = &a.material;
  pill.Bletter = &b.material;
  pill.Cletter = &c.material;
  return pill;
}

}  // namespace

void ControlPoint::BuildTemplate(SceneObject& object) {
  ControlPoint& point = object.AddComponent<ControlPoint>();
  point._pill = &AddPill(object);
  // The trail runs round the rim.
  SceneObject& arm = SceneObject::Create("Arm", &object);
  arm.AddComponent<Rotator>().speedVector = {0, 3, 0};
  point._trail = &SceneObject::Create("Trail", &arm).AddComponent<TrailRenderer>();
  point._trail->seconds = 2;
  point._trail->startWidth = 0.3f;
  point.UpdateTeamColor(0, 0);
}

// The comma expression calls Define for its effect and yields true, so initialising this constant
// registers the template.
[[maybe_unused]] static const bool isDefined = (Templates::Define("ControlPoint", &ControlPoint::BuildTemplate), true);
