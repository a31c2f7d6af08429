#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"

// This folder draws scenes: cameras, meshes, materials, textures, sprites and lights, and the components that render
// them.

namespace engine {

class Environment;
class Sun;

// How a camera prepares its target before it draws: fills it with the sky or with one colour, clears only the depth (so
// that the camera draws on top), or leaves it unchanged.
ENGINE_ENUM(CameraClear, uint8_t, Sky, Color, Depth, Nothing);

// The six planes of a camera's or light's view frustum.
class Frustum {
 public:
  explicit Frustum(const Mat4& viewProjection);
  bool Sees(const Bounds& bounds) const;
  // Whether a moving sphere is visible anywhere along its path.
  bool Sees(const Vec3& from, const Vec3& to, float radius) const;

 private:
  std::array<Vec4, 6> _planes;  // pointing inwards
};

// Looks along its object's forward axis. Cameras draw in the order of `depth`, lowest first.
class Camera : public Component {
 public:
  float fieldOfView = 60;  // vertical, in degrees
  float nearPlane = 0.1f, farPlane = 500;
  uint32_t cullingMask = 0xffffffff;  // one bit for each layer
  CameraClear clear = CameraClear::Sky;
  Color background{0.2f, 0.3f, 0.4f, 1};
  float depth = 0;
  // The part of the target that the camera fills: position from the bottom left and size, as fractions of the target.
  Rect viewport{0, 0, 1, 1};
  // If set, the camera renders into this texture in each frame, instead of on the screen.
  Ref<Texture> target;
  // Draws without shadows, ambient occlusion and bloom, which take about half of the rendering time. Cameras with a
  // `target` always draw without them.
  bool isPreview = false;
  // Replace the sun, lighting and fog of the scene, for example to show a single model. With `ownSun`, only objects on
  // the layers of `cullingMask` cast shadows.
  Ref<Sun> ownSun;
  Ref<Environment> ownAir;
  // Colour matrix for the final image, applied in linear colour space. If several cameras share a target, the first
  // filter is used.
  std::optional<Mat4> filter;

  // Width divided by height. By default, it follows from the target's viewport. SetAspect(0) restores this default.
  float Aspect() const;
  void SetAspect(float aspect) { _aspect = aspect; }

  // Viewport points run from (0, 0) at the bottom left of the viewport to (1, 1); their z is the distance in front of
  // the camera. Screen points are in pixels from the bottom left of the whole target, with the same z.
  Vec3 WorldToViewport(const Vec3& world) const;
  Vec3 ViewportToWorld(const Vec3& viewport) const;
  Ray ViewportToRay(Vec2 viewport) const;  // starts at the near plane
  Vec3 WorldToScreen(const Vec3& world) const;
  Ray ScreenToRay(Vec2 screen) const;

  Mat4 View() const;  // from world space to camera space, where the camera looks along +z
  Mat4 Projection() const;
  Frustum Sight() const { return Frustum(Projection() * View()); }
  bool Sees(const Bounds& bounds) const { return Sight().Sees(bounds); }

  // Renders once into a new texture. Returns null without a graphics driver.
  std::unique_ptr<Texture> RenderToTexture(int width, int height);
  // Raised before RenderToTexture draws, for objects that are only updated while an active camera sees them.
  static Event<> OnRenderToTexture;

  // The active cameras in drawing order.
  static const std::vector<Camera*>& Active();
  // The player's view: the camera on the screen with the tag "MainCamera", or the last drawn if there are several.
  // Without one, the first camera on the screen, or null.
  static Camera* Main();

  // Whether an active camera may see anything within `reach` metres of the object, or its shadow. Objects that are not
  // watched may be updated less often.
  static bool IsWatched(const SceneObject& object, float reach);

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Camera>& is);

 private:
  Vec2 PictureSize() const;

  float _aspect = 0;
};

}  // namespace engine
