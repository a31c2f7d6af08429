#pragma once

#include "engine/render/Mesh.h"

namespace engine {

class EffectTexture;

// Collects rectangles as the particles' program takes them, for one mesh at a time. It keeps its memory.
class QuadBatch {
 public:
  struct Quad {
    Vec3 center, right, up;  // from the centre to the middle of an edge
    Color color;
    float glow = 0;
    int variant = 0;
  };

  explicit QuadBatch(const EffectTexture& picture);
  void Add(const Quad& quad);
  // Null where nothing was added.
  Mesh* Into(Mesh& mesh) const;

 private:
  const int _variants;
  Vec3 _toSun = Vec3::Up();
};

}  // namespace engine
