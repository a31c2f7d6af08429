#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/render/Material.h"

namespace engine {

// A small picture that repeats over a surface: white, with patches on it.
struct PaintPattern {
  struct Patch {
    Rect area;  // within 0..1 from the top left; what reaches over an edge comes in at the other
    Color color;
    bool operator==(const Patch&) const = default;
  };
  std::vector<Patch> patches;
  float grain = 0;     // how much darker single points may be
  float blotches = 0;  // the same of soft patches, large and small
  bool operator==(const PaintPattern&) const = default;
};

// How a form looks. The colour goes into its corners, so that all paints of one finish are drawn at one go.
struct Paint {
  Color color;
  float smoothness = 0.3f, metallic = 0;
  float glow = 0;
  std::shared_ptr<const PaintPattern> pattern;
  float patternSize = 1;  // metres
  std::string tag;        // of colliders

  // Made once for all paints that need the same, and kept until the process ends. From any thread.
  Material& SharedMaterial() const;
};

}  // namespace engine
