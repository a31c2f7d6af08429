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

// This folder draws scenes: cameras, meshes, materials, textures and sprites, the light, and the renderers that put
// them on objects.

namespace engine {

class Environment;
class Sun;

// What a camera does before it draws: the sky, one colour, only the depth (its things lie over what is there), nothing.
ENGINE_ENUM(CameraClear, uint8_t, Sky, Color, Depth, Nothing);

// The six sides of what a camera or a light sees.
class Frustum {
 public:
  explicit Frustum(const Mat4& viewProjection);
  bool Sees(const Bounds& bounds) const;
  bool Sees(const Vec3& from, const Vec3& to, float radius) const;  // a ball on its way, anywhere

 private:
  std::array<Vec4, 6> _planes;  // inwards
};

// Looks along its object's forward. Cameras draw by their depth, low ones first.
class Camera : public Component {
 public:
  float fieldOfView = 60;  // degrees from bottom to top
  float nearPlane = 0.1f, farPlane = 500;
  uint32_t cullingMask = 0xffffffff;  // one bit a layer
  CameraClear clear = CameraClear::Sky;
  Color background{0.2f, 0.3f, 0.4f, 1};
  float depth = 0;
  Rect viewport{0, 0, 1, 1};  // the part of the picture that it fills, from the bottom left
  // Draws into this picture, in each frame, and not on the screen. Such a camera is a preview.
  Ref<Texture> target;
  // A preview goes without shadows, darkened corners and glow of its own, which cost as much as the rest.
  bool isPreview = false;
  // For a studio: in place of the scene's light and air. Under its own sun only what it sees casts shadows.
  Ref<Sun> ownSun;
  Ref<Environment> ownAir;
  // Mixes red, green and blue of the finished picture, as light. Of the cameras that share a picture, the first with a
  // filter decides.
  std::optional<Mat4> filter;

  // Of the picture's width to its height, unless it was set. 0 goes back to the picture's.
  float Aspect() const;
  void SetAspect(float aspect) { _aspect = aspect; }

  // Viewport points run from (0, 0) at the bottom left to (1, 1); their z is the distance ahead of the camera. Screen
  // points are the same in pixels of the whole picture.
  Vec3 WorldToViewport(const Vec3& world) const;
  Vec3 ViewportToWorld(const Vec3& viewport) const;
  Ray ViewportToRay(Vec2 viewport) const;  // from the near plane
  Vec3 WorldToScreen(const Vec3& world) const;
  Ray ScreenToRay(Vec2 screen) const;

  Mat4 View() const;  // from the world to the camera, which looks along +z
  Mat4 Projection() const;
  Frustum Sight() const { return Frustum(Projection() * View()); }
  bool Sees(const Bounds& bounds) const { return Sight().Sees(bounds); }

  // Draws once, now, into a new picture. Null without a graphics driver.
  std::unique_ptr<Texture> RenderToTexture(int width, int height);
  // Before any such picture: for things that are kept up to date only while an active camera sees them.
  static Event<> OnTakePicture;

  // The active cameras, in the order in which they draw.
  static const std::vector<Camera*>& Active();
  // The eye through which the world is seen now: of the active ones that draw on the screen and whose object has the
  // tag "MainCamera", the one that draws last, and so over the others. Else the first that draws there; or null.
  static Camera* Main();

  // Whether somebody may see what stays within these metres of an object, or its shadow. What nobody watches may move
  // in fewer and longer steps.
  static bool IsWatched(const SceneObject& object, float reach);

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Camera>& is);

 private:
  Vec2 PictureSize() const;

  float _aspect = 0;
};

}  // namespace engine
