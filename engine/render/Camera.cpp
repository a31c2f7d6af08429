/*
 * Turns a camera's fields and its object's pose into matrices, frusta and conversions between
 * world, viewport and screen points. Enabled cameras enter a shared list, which Active sorts by
 * depth when needed and from which Main and IsWatched answer for the whole scene. RenderToTexture
 * redirects the camera for one drawing and restores its target afterwards.
 */
#include "engine/render/Camera.h"

#include <algorithm>

#include "engine/describe/ClassInfo.h"
#include "engine/render/Environment.h"
#include "engine/render/Renderer.h"
#include "engine/render/SceneDrawer.h"
#include "engine/render/Sun.h"

namespace engine {

constinit Event<> Camera::OnRenderToTexture;  // constinit, because static initialisers in other files add handlers

namespace {

constexpr float kShadowLength = 12;  // metres; long enough to reach from a roof to the ground

std::vector<Camera*> active;
// Set only while RenderToTexture draws; Main returns it during that time.
Camera* renderingToTexture = nullptr;

}  // namespace

Frustum::Frustum(const Mat4& m) {
  const auto row = [&](int r) { return Vec4{m.m[r][0], m.m[r][1], m.m[r][2], m.m[r][3]}; };
  // A point is in view when its clip coordinates x, y and z lie between -w and w. Each of the six
  // conditions, such as w + x >= 0, is a sum or difference of matrix rows. The planes are not
  // normalised.
  _planes = {row(3) + row(0), row(3) - row(0), row(3) + row(1), row(3) - row(1), row(3) + row(2), row(3) - row(2)};
}

bool Frustum::Sees(const Bounds& bounds) const {
  return std::ranges::all_of(_planes, [&](const Vec4& plane) {
    const Vec3 normal{plane.x, plane.y, plane.z};
    const Vec3 reach{std::fabs(normal.x), std::fabs(normal.y), std::fabs(normal.z)};
    // Tests the corner of the box that lies farthest along the normal. With normal (1,0,0), w = 0,
    // a centre at x = -1 and an extent of 2, it gives 1, so the box passes. A box near an edge of
    // the frustum may pass although it is outside.
    return Dot(normal, bounds.center) + Dot(reach, bounds.extents) + plane.w >= 0;
  });
}

bool Frustum::Sees(const Vec3& from, const Vec3& to, float radius) const {
  return std::ranges::all_of(_planes, [&](const Vec4& plane) {
    const Vec3 normal{plane.x, plane.y, plane.z};
    // The distance to a plane changes linearly along the path, so its maximum is at one of the
    // ends. The radius is scaled by the normal's length because the planes are not normalised.
    return std::max(Dot(normal, from), Dot(normal, to)) + normal.Length() * radius + plane.w >= 0;
  });
}

Vec2 Camera::PictureSize() const {
  const Texture* picture = target.Get();
  return picture ? Vec2{static_cast<float>(picture->Width()), static_cast<float>(picture->Height())}
                 : Vec2{static_cast<float>(Renderer::Width()), static_cast<float>(Renderer::Height())};
}

float Camera::Aspect() const {
  const Vec2 size = PictureSize() * viewport.Size();
  // An aspect set by hand wins. Otherwise a 1920 by 1080 target with a viewport of half its width
  // gives 960 / 1080, about 0.89. A height of zero gives 1.
  return _aspect > 0 ? _aspect : size.y > 0 ? size.x / size.y : 1;
}

Mat4 Camera::View() const {
  // Leaves out the object's scale, which would distort the view.
  return Mat4::TRS(Owner().Position(), Owner().Rotation(), Vec3::One()).Inverse();
}
Mat4 Camera::Projection() const {
  return Mat4::Perspective(fieldOfView, Aspect(), nearPlane, farPlane);
}

Vec3 Camera::WorldToViewport(const Vec3& world) const {
  const Vec3 seen = View().TransformPoint(world);
  // Half the height of the view at the point's depth: with 60 degrees and z = 10, about 5.77.
  // Behind the camera it is negative, which mirrors x and y, so callers must check z.
  const float height = std::tan(fieldOfView * kDegToRad / 2) * seen.z;
  if (height == 0) return {0.5f, 0.5f, seen.z};
  return {0.5f + seen.x / (height * Aspect()) / 2, 0.5f + seen.y / height / 2, seen.z};
}

Vec3 Camera::ViewportToWorld(const Vec3& viewportPoint) const {
  const float height = std::tan(fieldOfView * kDegToRad / 2) * viewportPoint.z;
  const Vec3 seen{(viewportPoint.x - 0.5f) * 2 * height * Aspect(), (viewportPoint.y - 0.5f) * 2 * height,
                  viewportPoint.z};
  return Owner().Position() + Owner().Rotation() * seen;
}

Ray Camera::ViewportToRay(Vec2 viewportPoint) const {
  const Vec3 origin = ViewportToWorld({viewportPoint.x, viewportPoint.y, nearPlane});
  // The direction runs from the camera through the near plane, so nearPlane must be greater than
  // 0.
  return {origin, (origin - Owner().Position()).Normalized()};
}

Vec3 Camera::WorldToScreen(const Vec3& world) const {
  const Vec3 point = WorldToViewport(world);
  const Vec2 size = PictureSize();
  return {(viewport.x + point.x * viewport.width) * size.x, (viewport.y + point.y * viewport.height) * size.y, point.z};
}

Ray Camera::ScreenToRay(Vec2 screen) const {
  const Vec2 size = PictureSize();
  // Undoes WorldToScreen: on a target 1920 wide, with viewport x and width both 0.5, pixel 1440
  // becomes (0.75 - 0.5) / 0.5 = 0.5. The viewport must not have a zero width or height.
  return ViewportToRay(
      {(screen.x / size.x - viewport.x) / viewport.width, (screen.y / size.y - viewport.y) / viewport.height});
}

std::unique_ptr<Texture> Camera::RenderToTexture(int width, int height) {
  if (!Renderer::IsOpen()) return nullptr;
  OnRenderToTexture();
  std::unique_ptr<Texture> picture = Texture::Clear(width, height);
  // PictureSize reads the target, so the aspect follows the new texture while it is drawn.
  const Ref<Texture> before = std::exchange(target, Ref<Texture>(picture.get()));
  renderingToTexture = this;
  SceneDrawer::DrawOnto(*this, *picture);
  renderingToTexture = nullptr;
  target = before;
  return picture;
}

// Returns the list itself, so cameras must not be enabled or disabled while a caller iterates over
// it.
const std::vector<Camera*>& Camera::Active() {
  // stable_sort allocates memory, so it is only called if the order has changed.
  if (!std::ranges::is_sorted(active, {}, &Camera::depth)) std::ranges::stable_sort(active, {}, &Camera::depth);
  return active;
}

Camera* Camera::Main() {
  // While a camera renders to a texture, it counts as the main one, so that trails and particles face it.
  if (renderingToTexture) return renderingToTexture;
  Camera *first = nullptr, *eye = nullptr;
  for (Camera* camera : Active()) {
    if (camera->target) continue;
    if (camera->Owner().Tag() == "MainCamera") eye = camera;
    if (!first) first = camera;
  }
  return eye ? eye : first;
}

bool Camera::IsWatched(const SceneObject& object, float reach) {
  const Vec3 place = object.Position();
  const Sun* const sun = Sun::Current();
  const Vec3 shadow = sun ? place + sun->Owner().Forward() * kShadowLength : place;
  // Tests a sphere moved from the object to the end of its shadow. Without active cameras
  // everything counts as watched.
  return active.empty() ||
         std::ranges::any_of(active, [&](const Camera* camera) { return camera->Sight().Sees(place, shadow, reach); });
}

void Camera::OnEnable() {
  active.push_back(this);
}
void Camera::OnDisable() {
  std::erase(active, this);
}

ENGINE_DESCRIBE(Camera) {
  is.Base<Component>();
  is.Fields<&Camera::fieldOfView, &Camera::nearPlane, &Camera::farPlane, &Camera::cullingMask, &Camera::clear,
            &Camera::background, &Camera::depth, &Camera::viewport, &Camera::target, &Camera::isPreview,
            &Camera::ownSun, &Camera::ownAir, &Camera::_aspect>();
}

}  // namespace engine
