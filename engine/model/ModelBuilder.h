#pragma once

#include <map>

#include "engine/model/Model.h"
#include "engine/model/Paint.h"
#include "engine/model/PrimitivePlan.h"
#include "engine/render/MeshSkin.h"

namespace engine {

// The properties of a line in a model file. A line inherits them from the line below which it is indented.
struct PrimitiveStyle {
  enum class Solidity { Ghost, Solid, Unseen, Trigger };
  struct ShapeChange {
    std::string shape;
    float swell = 0;
    Vec3 shift;
  };

  Mat4 place;               // transform from the primitive to the model
  Vec3 flip = Vec3::One();  // -1 for each mirrored axis
  int node = 0;

  Paint paint;
  float shade = 1, fade = 1, fineness = 1;
  float dirtHeight = 0;  // metres above the bottom of the primitive
  int firstLevel = 0, lastLevel = 99;

  Solidity solidity = Solidity::Ghost;
  std::string tag;
  int layer = 0;

  std::vector<int> chain;  // indices of the bones that bend the primitive
  float softness = 0.04f;  // metres before and after a joint within which the surface bends
  std::vector<ShapeChange> shapes;
};

// Collects nodes and primitives, and merges them into a model.
class ModelBuilder {
 public:
  enum class Kind { Whole, Bodies };  // everything, or only the colliders

  explicit ModelBuilder(Kind kind);

  // Adds a node below the style's node, with the style's transform. Nodes have no scale; it is applied to their
  // triangles.
  int AddNode(std::string name, const PrimitiveStyle& style);
  Model::Node& NodeAt(int index) { return _model.nodes[index]; }
  int FindNode(std::string_view name) const { return _model.FindNode(name); }
  const Mat4& PlaceOf(int node) const { return _places[node]; }

  size_t AddPrimitive(const PrimitivePlan& form,
                      const PrimitiveStyle& style);  // returns the number of triangles
  Model Finish();

 private:
  // The triangles that will be merged into one mesh.
  struct Pile {
    struct Piece {
      primitives::Triangles triangles;
      size_t part = 0;  // index of its material
    };
    std::vector<Piece> pieces;
    std::vector<Material*> materials;
    size_t vertexCount = 0;
    MeshSkin skin;
    // Contain indices of nodes; Merge replaces them by indices of the mesh's bones.
    std::vector<MeshSkin::Weights> weights;
    bool hasBones = false;
  };

  void AddLook(primitives::Triangles triangles, const PrimitiveStyle& style, int owner, Pile& pile) const;
  size_t AddBody(const PrimitivePlan& form, const PrimitiveStyle& style);
  MeshSkin::Weights Weigh(const Vec3& point, const PrimitiveStyle& style) const;
  Model::Look Merge(Pile& pile, int owner) const;

  const Kind _kind;
  Model _model;
  std::vector<Mat4> _places;                   // transforms of the nodes, relative to the model
  std::map<std::pair<int, int>, Pile> _piles;  // by node and level of detail
};

}  // namespace engine
