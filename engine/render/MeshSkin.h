#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/SharedList.h"

namespace engine {

// The data for deforming a mesh: bones with their weights, and blend shapes.
struct MeshSkin {
  struct Bone {
    std::string name;
    Mat4 bindPose;  // from mesh space to bone space, in the rest pose
  };
  // The bones that move a point, and their weights. The largest weight comes first, and all add up to 1.
  struct Weights {
    std::array<uint16_t, 4> bones{};
    std::array<float, 4> weights{1, 0, 0, 0};
    bool operator==(const Weights&) const = default;
  };
  struct Shape {
    struct Move {
      uint32_t vertex;
      Vec3 by;
    };
    std::string name;
    std::vector<Move> moves;
  };

  std::vector<Bone> bones;
  SharedList<Weights> weights;  // one for each point, or none
  std::vector<Shape> shapes;
};

}  // namespace engine
