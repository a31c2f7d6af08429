#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/render/Material.h"

namespace engine {

// A small texture that repeats over a surface: white, with coloured patches.
struct PaintPattern {
  struct Patch {
    Rect area;  // 0..1 from the top left; a patch that crosses an edge continues at the opposite one
    Color color;
    bool operator==(const Patch&) const = default;
  };
  std::vector<Patch> patches;
  float grain = 0;     // 0..1: how much darker single pixels may be
  float blotches = 0;  // 0..1: how much darker soft spots of various sizes may be
  bool operator==(const PaintPattern&) const = default;
};

// The appearance of a primitive. Its colour is stored in the vertices, so that all paints with the same finish are
// drawn in one call.
struct Paint {
  Color color;
  float smoothness = 0.3f, metallic = 0;
  float glow = 0;
  std::shared_ptr<const PaintPattern> pattern;
  float patternSize = 1;  // metres
  std::string tag;        // tag of colliders that have this paint

  // Paints with the same finish share a material, which is never freed. Can be called on any thread.
  Material& SharedMaterial() const;
};

}  // namespace engine
