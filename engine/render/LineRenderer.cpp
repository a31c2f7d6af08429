/*
 * Builds the ribbon anew whenever DrawnMesh is called, since its shape depends on the camera. The
 * derived classes supply the points and the space they are in; Band lays two vertices across each
 * point, at right angles to the path and to the line of sight. TrailRenderer collects its points
 * in OnLateFrame and drops them when they are too old.
 */
#include "engine/render/LineRenderer.h"

#include "engine/base/Time.h"
#include "engine/render/Camera.h"

namespace engine {

namespace {

constexpr Mat4 kWorld;

}  // namespace

Mesh* Band::DrawnMesh() const {
  const std::vector<Vec3> points = DrawnPoints();
  if (points.size() < 2) return nullptr;
  float length = 0;
  for (size_t i = 1; i < points.size(); ++i) length += Distance(points[i - 1], points[i]);
  // If all points coincide, `share` below would divide by zero.
  if (length <= 0) return nullptr;

  const Camera* const camera = Camera::Main();
  // Brings the eye into the space of the points. Without a main camera, the world's origin takes
  // its place.
  const Vec3 eye = DrawnPlace().Inverse().TransformPoint(camera ? camera->Owner().Position() : Vec3{});
  std::vector<Vertex> vertices;
  std::vector<uint32_t> indices;
  float distance = 0;
  Vec3 across;
  for (size_t i = 0; i < points.size(); ++i) {
    const Vec3& point = points[i];
    if (i > 0) distance += Distance(points[i - 1], point);
    const float share = distance / length;
    // From the previous to the next point, so that the ribbon bends evenly at a joint. The two
    // ends use their only segment.
    const Vec3 way = points[std::min(i + 1, points.size() - 1)] - points[i > 0 ? i - 1 : 0];
    // If points coincide, `way` has no direction. Then keep the direction of the previous point.
    if (const Vec3 side = Cross(way, eye - point).Normalized(); side != Vec3{}) across = side;
    const Vec3 half = across * (Lerp(startWidth, endWidth, share) / 2);
    const uint32_t color = Lerp(startColor, endColor, share).ToBytes();
    const Vec3 normal = (eye - point).Normalized();
    vertices.push_back({point + half, normal, {share, 0}, color});
    vertices.push_back({point - half, normal, {share, 1}, color});
    if (i == 0) continue;
    const auto last = static_cast<uint32_t>(vertices.size() - 1);
    // Joins this pair of vertices to the previous one. At the second point `last` is 3, which
    // gives the triangles 0, 2, 1 and 1, 2, 3.
    indices.insert(indices.end(), {last - 3, last - 1, last - 2, last - 2, last - 1, last});
  }
  _mesh.SetTriangles(vertices, std::move(indices));
  // Each call refills this same mesh, so the pointer shows only the latest shape.
  return &_mesh;
}

const Mat4& LineRenderer::DrawnPlace() const {
  return usesWorldSpace ? kWorld : Owner().LocalToWorld();
}

const Mat4& TrailRenderer::DrawnPlace() const {
  return kWorld;
}

void TrailRenderer::OnEnable() {
  Band::OnEnable();
  // Otherwise the trail would reach back to where the object was before it was disabled.
  Clear();
}

void TrailRenderer::OnLateFrame() {
  const Vec3 here = Owner().Position();
  if (_past.empty() || Distance(_past.back().point, here) >= minDistance) _past.push_back({here, Time::Now()});
  // While the object rests, its old points expire until nothing with a length is left to draw.
  std::erase_if(_past, [this](const PastPoint& past) { return past.time < Time::Now() - seconds; });
}

std::vector<Vec3> TrailRenderer::DrawnPoints() const {
  // Starting at the current position keeps the trail attached to the object between two recorded
  // points.
  std::vector<Vec3> points{Owner().Position()};
  for (auto past = _past.rbegin(); past != _past.rend(); ++past) points.push_back(past->point);
  return points;
}

ENGINE_DESCRIBE(Band) {
  is.Base<Visual>();
  is.Fields<&Band::startWidth, &Band::endWidth, &Band::startColor, &Band::endColor>();
}

ENGINE_DESCRIBE(LineRenderer) {
  is.Base<Band>();
  is.Fields<&LineRenderer::points, &LineRenderer::usesWorldSpace>();
}

ENGINE_DESCRIBE(TrailRenderer) {
  is.Base<Band>();
  is.Fields<&TrailRenderer::seconds, &TrailRenderer::minDistance>();
}

}  // namespace engine
