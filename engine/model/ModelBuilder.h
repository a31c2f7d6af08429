#pragma once

#include <map>

#include "engine/model/Model.h"
#include "engine/model/Paint.h"
#include "engine/model/PrimitivePlan.h"
#include "engine/render/MeshSkin.h"

namespace engine {

// What a line of a model takes over from those that it is indented below.
struct PrimitiveStyle {
  enum class Solidity { Ghost, Solid, Unseen, Trigger };
  struct ShapeChange {
    std::string shape;
    float swell = 0;
    Vec3 shift;
  };

  Mat4 place;               // within the model
  Vec3 flip = Vec3::One();  // which axes the mirrors have turned round
  int node = 0;

  Paint paint;
  float shade = 1, fade = 1, fineness = 1;
  float dirtHeight = 0;  // metres above the form's foot
  int firstLevel = 0, lastLevel = 99;

  Solidity solidity = Solidity::Ghost;
  std::string tag;
  int layer = 0;

  std::vector<int> chain;  // of bones
  float softness = 0.04f;  // metres on either side of a joint
  std::vector<ShapeChange> shapes;
};

// Gathers nodes and forms, and merges them into a model.
class ModelBuilder {
 public:
  enum class Kind { Whole, Bodies };  // with its looks, or only what collides

  explicit ModelBuilder(Kind kind);

  // At the style's place, below its node. A node has no scale: that goes into its triangles.
  int AddNode(std::string name, const PrimitiveStyle& style);
  Model::Node& NodeAt(int index) { return _model.nodes[index]; }
  int FindNode(std::string_view name) const { return _model.FindNode(name); }
  const Mat4& PlaceOf(int node) const { return _places[node]; }

  size_t AddPrimitive(const PrimitivePlan& form,
                      const PrimitiveStyle& style);  // answers how many triangles it has made
  Model Finish();

 private:
  // What becomes one mesh.
  struct Pile {
    struct Piece {
      primitives::Triangles triangles;
      size_t part = 0;  // which of the materials it has
    };
    std::vector<Piece> pieces;
    std::vector<Material*> materials;
    size_t vertexCount = 0;
    MeshSkin skin;
    std::vector<MeshSkin::Weights> weights;  // of nodes, not yet of bones
    bool hasBones = false;
  };

  void AddLook(primitives::Triangles triangles, const PrimitiveStyle& style, int owner, Pile& pile) const;
  size_t AddBody(const PrimitivePlan& form, const PrimitiveStyle& style);
  MeshSkin::Weights Weigh(const Vec3& point, const PrimitiveStyle& style) const;
  Model::Look Merge(Pile& pile, int owner) const;

  const Kind _kind;
  Model _model;
  std::vector<Mat4> _places;                   // of the nodes, within the model
  std::map<std::pair<int, int>, Pile> _piles;  // by node and level of detail
};

}  // namespace engine
