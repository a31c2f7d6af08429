#pragma once

#include "engine/render/Mesh.h"

namespace engine {

class EffectTexture;

// Collects quads in the vertex format of the particle shader. Only one batch may be filled at a time, because all of
// them share a buffer.
class QuadBatch {
 public:
  struct Quad {
    Vec3 center, right, up;  // `right` and `up` lead from the centre to the middle of an edge
    Color color;
    float glow = 0;
    int variant = 0;
  };

  explicit QuadBatch(const EffectTexture& picture);
  void Add(const Quad& quad);
  // Writes the quads to the mesh, and returns it. Null if there are none.
  Mesh* WriteTo(Mesh& mesh) const;

 private:
  const int _variants;
  Vec3 _toSun = Vec3::Up();
};

}  // namespace engine
