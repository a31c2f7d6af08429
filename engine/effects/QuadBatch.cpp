#include "engine/effects/QuadBatch.h"

#include "engine/effects/EffectTexture.h"
#include "engine/render/Sun.h"

namespace engine {

namespace {

std::vector<Vertex> corners;

}  // namespace

QuadBatch::QuadBatch(const EffectTexture& picture) : _variants(picture.Variants()) {
  corners.clear();
  if (const Sun* const sun = Sun::Current()) _toSun = -sun->Owner().Forward();
}

void QuadBatch::Add(const Quad& quad) {
  const Vec3 light{Dot(_toSun, quad.right.Normalized()), Dot(_toSun, quad.up.Normalized()), quad.glow};
  const float width = 1.0f / _variants, left = quad.variant % _variants * width;
  const uint32_t color = quad.color.ToBytes();
  corners.push_back({quad.center - quad.right + quad.up, light, {left, 0}, color});
  corners.push_back({quad.center + quad.right + quad.up, light, {left + width, 0}, color});
  corners.push_back({quad.center + quad.right - quad.up, light, {left + width, 1}, color});
  corners.push_back({quad.center - quad.right - quad.up, light, {left, 1}, color});
}

Mesh* QuadBatch::WriteTo(Mesh& mesh) const {
  if (corners.empty()) return nullptr;
  mesh.SetQuads(corners);
  return &mesh;
}

}  // namespace engine
