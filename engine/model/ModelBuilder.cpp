/*
 * Collects primitives in piles, one for each owner node and level of detail, and merges each pile
 * into one mesh at the end. A node must be added before the styles that refer to it. AddPrimitive
 * makes the collider first and then the triangles of each level, which AddLook places, colours and
 * binds to bones. `_places` runs parallel to the model's nodes and holds their places in the model
 * without scale; the other steps use it to change between model and node space. Finish moves the
 * model out, so a builder serves for one model.
 */
#include "engine/model/ModelBuilder.h"

#include <algorithm>
#include <numeric>

namespace engine {

using primitives::Triangles;
using Solidity = PrimitiveStyle::Solidity;

namespace {

constexpr float kFinenessPerLevel = 0.55f;  // factor of the fineness from one level of detail to the next
constexpr float kBodyFineness = 0.44f;      // for colliders; leaves narrow edges sharp

// Returns the rotation of a transform that may also scale and mirror.
Quat RotationOf(const Mat4& place, const Vec3& flip = Vec3::One()) {
  // Two axes fix a rotation, so scale and a mirrored x axis have no effect. A `flip` of -1 turns a
  // mirrored y or z axis back.
  return Quat::Look(place.TransformVector({0, 0, flip.z}), place.TransformVector({0, flip.y, 0}));
}

// Sets the texture coordinates from the position in the model, not in the primitive, so that patterns continue from one
// wall to the next.
void SetPatternCoordinates(Triangles& triangles, float size) {
  // Each triangle gets its own directions, so corners can no longer be shared. The loop also
  // relies on three successive vertices forming a triangle.
  triangles.Unweld();
  for (size_t i = 0; i + 2 < triangles.vertices.size(); i += 3) {
    const std::span corners(&triangles.vertices[i], 3);
    const Vec3 face = Cross(corners[1].position - corners[0].position, corners[2].position - corners[0].position);
    // True for faces up to about 48 degrees from level. A roof of 45 degrees has a share of 0.5
    // and is thus patterned like a floor.
    const bool isLevel = face.y * face.y > 0.45f * face.SqrLength();
    const Vec3 across = isLevel ? Vec3::Right() : (Cross(face, Vec3::Up()) / face.Length()).Normalized();
    const Vec3 down = isLevel ? -Vec3::Forward() : -Vec3::Up();
    // One repeat of the pattern covers `size` units: with a size of 2, a point 3 units along gets
    // the coordinate 1.5.
    for (Vertex& corner : corners) corner.uv = Vec2{Dot(corner.position, across), Dot(corner.position, down)} / size;
  }
}

void Colour(Triangles& triangles, const PrimitiveStyle& style) {
  // The surface of a glowing paint is dark, because most of its colour comes from the emitted light.
  const Color color = style.paint.color * (style.paint.glow > 0 ? 0.2f : style.shade);
  // The factor is for the colour only, so the alpha is taken from the paint again.
  const uint32_t bytes = color.WithAlpha(style.paint.color.a).ToBytes();
  for (Vertex& vertex : triangles.vertices) vertex.color = bytes;
  if (style.fade == 1) return;
  const Bounds extent = triangles.Extent();
  for (Vertex& vertex : triangles.vertices) {
    // The foot gets the factor `fade` and the top gets 1: with a fade of 0.6, the middle has 0.8.
    const float shade = Lerp(style.fade, 1, InverseLerp(extent.Min().y, extent.Max().y, vertex.position.y));
    vertex.color = Tinted(bytes, {shade, shade, shade});
  }
}

// Darkens the lowest `height` metres, like dirt that rain has splashed up from the street. The vertices must have their
// colour already.
void AddDirt(Triangles& triangles, float height) {
  constexpr Color kDirtColor{0.62f, 0.6f, 0.55f};
  const float foot = triangles.Extent().Min().y;
  for (Vertex& vertex : triangles.vertices) {
    vertex.color = Tinted(vertex.color, Lerp(kDirtColor, Color(), InverseLerp(foot, foot + height, vertex.position.y)));
  }
}

}  // namespace

ModelBuilder::ModelBuilder(Kind kind) : _kind(kind), _places(1) {
  // The root exists from the start, with its entry in `_places`, so that index 0 is valid in both
  // lists.
  _model.nodes.emplace_back();
}

int ModelBuilder::AddNode(std::string name, const PrimitiveStyle& style) {
  // Nodes carry no scale. That of the style goes into the vertices instead, when AddLook
  // transforms them.
  const Mat4 place = Mat4::TRS(style.place.Position(), RotationOf(style.place, style.flip), Vec3::One());
  const Mat4 local = _places[style.node].Inverse() * place;
  // This reference is valid only until push_back, which may move the nodes. The new node is
  // complete before that happens.
  const Model::Node& parent = _model.nodes[style.node];
  _model.nodes.push_back({.name = std::move(name),
                          .parent = style.node,
                          .position = local.Position(),
                          .rotation = RotationOf(local),
                          .layer = style.layer,
                          .castsShadow = parent.castsShadow,
                          .levelOwner = parent.levelOwner});
  _places.push_back(place);
  return static_cast<int>(_places.size()) - 1;
}

// Returns the cost in triangles, summed over the collider and all levels of detail.
size_t ModelBuilder::AddPrimitive(const PrimitivePlan& form, const PrimitiveStyle& style) {
  size_t made = style.solidity != Solidity::Ghost ? AddBody(form, style) : 0;
  // Unseen and trigger primitives consist of a collider only, as does everything in a model of
  // bodies.
  if (_kind == Kind::Bodies || style.solidity == Solidity::Unseen || style.solidity == Solidity::Trigger) return made;
  // Bones get no meshes of their own. Their primitives go to the nearest ancestor that is not a
  // bone, which needs a root that is not one either.
  int owner = style.node;
  while (_model.nodes[owner].isBone) owner = _model.nodes[owner].parent;
  // Without level heights there is still level 0.
  const int levels = std::max<int>(1, _model.nodes[_model.nodes[owner].levelOwner].levelHeights.size());
  for (int level = style.firstLevel; level < levels && level <= style.lastLevel; ++level) {
    // A fineness of 1 becomes 0.55 at level 1 and about 0.3 at level 2.
    Triangles triangles = form.Make(style.fineness * std::pow(kFinenessPerLevel, level));
    made += triangles.indices.size() / 3;
    AddLook(std::move(triangles), style, owner, _piles[{owner, level}]);
  }
  return made;
}

void ModelBuilder::AddLook(Triangles triangles, const PrimitiveStyle& style, int owner, Pile& pile) const {
  // From here to the weights, positions are in model space, which the pattern, the dirt and the
  // joints rely on.
  triangles.Transform(style.place);
  // Colours are stored in vertices only. Without a cut at the upper edge of the dirt, a tall wall
  // would be tinted up to its top.
  if (style.dirtHeight > 0) triangles.CutAt(triangles.Extent().Min().y + style.dirtHeight);
  if (style.paint.pattern) SetPatternCoordinates(triangles, style.paint.patternSize);
  Colour(triangles, style);
  if (style.dirtHeight > 0) AddDirt(triangles, style.dirtHeight);
  // Welding comes after the last change to colours and coordinates and before vertices are
  // counted, since it changes their number and the indices.
  triangles.Weld();
  const auto first = static_cast<uint32_t>(pile.vertexCount);
  if (style.node != owner || !style.chain.empty()) {
    pile.hasBones = true;
    // Earlier pieces without bones have left no weights. This fills the gap, so that weights and
    // vertices keep the same index: after 100 such vertices, the first 100 weights all name the
    // owner.
    pile.weights.resize(first, {{static_cast<uint16_t>(owner)}});
    for (const Vertex& vertex : triangles.vertices) pile.weights.push_back(Weigh(vertex.position, style));
  }
  const Mat4 toOwner = _places[owner].Inverse();
  // Must follow Weigh, which compares the vertices with joints in model space.
  if (owner != 0) triangles.Transform(toOwner);

  for (const PrimitiveStyle::ShapeChange& change : style.shapes) {
    auto shape = std::ranges::find(pile.skin.shapes, change.shape, &MeshSkin::Shape::name);
    // Primitives that name the same shape add to one list of moves, so a single shape can change
    // several parts of the mesh.
    if (shape == pile.skin.shapes.end()) shape = pile.skin.shapes.insert(shape, {change.shape});
    // The shift is given in the primitive's own space, so it is scaled and turned along with the
    // primitive.
    const Vec3 shift = (toOwner * style.place).TransformVector(change.shift);
    for (uint32_t i = 0; i < triangles.vertices.size(); ++i) {
      shape->moves.push_back({first + i, shift + triangles.vertices[i].normal * change.swell});
    }
  }

  Material* const material = &style.paint.SharedMaterial();
  const auto known = std::ranges::find(pile.materials, material);
  // Taken before push_back, which invalidates the iterator. For a new material, it is the index
  // that the material is about to get.
  const size_t part = known - pile.materials.begin();
  if (known == pile.materials.end()) pile.materials.push_back(material);
  pile.vertexCount += triangles.vertices.size();
  pile.pieces.push_back({std::move(triangles), part});
}

// Distributes the weight of a point along the chain: at each joint, a fraction passes on to the next bone. It depends
// on how far beyond the joint the point is.
MeshSkin::Weights ModelBuilder::Weigh(const Vec3& point, const PrimitiveStyle& style) const {
  if (style.chain.empty()) return {{static_cast<uint16_t>(style.node)}};
  // Beyond the end of the chain, the last joint is repeated.
  const auto joint = [&](size_t i) { return _places[style.chain[std::min(i, style.chain.size() - 1)]].Position(); };
  MeshSkin::Weights result{.weights = {}};
  float left = 1;
  for (size_t i = 0; i < style.chain.size() && left > 0; ++i) {
    float onward = 0;
    if (i + 1 < style.chain.size()) {
      // The mean direction of the bones before and after the joint, so that the border between
      // them halves the bend.
      const Vec3 way =
          ((joint(i + 1) - joint(i)).Normalized() + (joint(i + 2) - joint(i + 1)).Normalized()).Normalized();
      // Rises from 0 at `softness` before the joint to 1 at `softness` beyond it. A point level
      // with the joint leaves half its weight on this bone and passes on the other half.
      onward = SmoothStep(0, 1, InverseLerp(-style.softness, style.softness, Dot(point - joint(i + 1), way)));
    }
    float weight = left * (1 - onward);
    auto bone = static_cast<uint16_t>(style.chain[i]);
    left *= onward;
    // Keeps the four largest weights in descending order: a larger weight takes the slot, and the
    // one it displaces moves on to the next. Merge relies on this order when it stops at the first
    // zero.
    for (int slot = 0; slot < 4; ++slot) {
      if (weight <= result.weights[slot]) continue;
      std::swap(weight, result.weights[slot]);
      std::swap(bone, result.bones[slot]);
    }
  }
  // Weights that found no slot are missing from the sum, so the others are scaled up to give 1
  // again.
  const float sum = result.weights[0] + result.weights[1] + result.weights[2] + result.weights[3];
  for (float& weight : result.weights) weight /= sum;
  return result;
}

size_t ModelBuilder::AddBody(const PrimitivePlan& form, const PrimitiveStyle& style) {
  using Kind = PrimitivePlan::Kind;
  using Form = Model::Body::Form;
  Model::Body& body = _model.bodies.emplace_back();
  body.node = style.node;
  body.tag = style.tag.empty() ? style.paint.tag : style.tag;
  body.layer = style.layer;
  body.isTrigger = style.solidity == Solidity::Trigger;

  const Mat4 place = _places[style.node].Inverse() * style.place, upright = place * form.Lying();
  // The length of a transformed unit axis is the scale along it, so mirroring does not make a size
  // negative.
  const auto stretch = [&](const Vec3& axis) { return upright.TransformVector(axis).Length(); };
  const Vec3 size = form.size * Vec3{stretch(Vec3::Right()), stretch(Vec3::Up()), stretch(Vec3::Forward())};
  const auto isSameSize = [](float a, float b) { return std::fabs(a - b) < 1e-3f; };
  // A simple form must keep its shape when scaled: a ball needs three equal sizes, a capsule a
  // round cross-section. A ball of 1 by 1 by 1.5 therefore becomes triangles.
  body.form = form.IsDeformed()                                                                     ? Form::Triangles
              : form.kind == Kind::Box                                                              ? Form::Box
              : form.kind == Kind::Ball && isSameSize(size.x, size.y) && isSameSize(size.x, size.z) ? Form::Ball
              : form.kind == Kind::Capsule && isSameSize(size.x, size.z)                            ? Form::Capsule
                                                                                                    : Form::Triangles;
  if (body.form != Form::Triangles) {
    body.position = upright.Position();
    body.rotation = RotationOf(upright);
    body.size = size;
    return 12;  // a simple shape costs as much as the 12 triangles of a box
  }
  Triangles triangles = form.Make(kBodyFineness);
  // The vertices themselves are moved into the node's space, so position and rotation keep their
  // defaults.
  triangles.Transform(place);
  body.mesh = std::make_unique<Mesh>(triangles.vertices, std::move(triangles.indices));
  return body.mesh->Indices().size() / 3;
}

Model::Look ModelBuilder::Merge(Pile& pile, int owner) const {
  Model::Look look{.mesh = std::make_unique<Mesh>(), .materials = std::move(pile.materials)};
  std::vector<Vertex> vertices;
  vertices.reserve(pile.vertexCount);
  // At first the number of indices of each material. Later the position at which the next index of each material is
  // stored.
  std::vector<int> ends(look.materials.size());
  for (const Pile::Piece& piece : pile.pieces) ends[piece.part] += static_cast<int>(piece.triangles.indices.size());
  std::vector<int> starts(ends.size());
  // With 9 indices for the first material and 12 for the second, the starts are 0 and 9, and the
  // list holds 21.
  std::exclusive_scan(ends.begin(), ends.end(), starts.begin(), 0);
  std::vector<uint32_t> indices(ends.empty() ? 0 : starts.back() + ends.back());
  ends = starts;
  for (const auto& [triangles, part] : pile.pieces) {
    const auto first = static_cast<uint32_t>(vertices.size());
    // Each material writes to its own range, so its triangles end up together in whatever order
    // the pieces came. Adding `first` accounts for the vertices of earlier pieces.
    for (const uint32_t index : triangles.indices) indices[ends[part]++] = first + index;
    vertices.insert(vertices.end(), triangles.vertices.begin(), triangles.vertices.end());
  }
  // Pieces added after the last one with bones have no weights yet.
  if (pile.hasBones) pile.weights.resize(vertices.size(), {{static_cast<uint16_t>(owner)}});
  std::vector<int> boneOfNode(_places.size(), -1);
  for (MeshSkin::Weights& hang : pile.weights) {
    // Nodes that carry weight become bones of the mesh, numbered in order of first use, and the
    // weights change from node indices to these numbers.
    for (int slot = 0; slot < 4 && hang.weights[slot] > 0; ++slot) {
      const int node = hang.bones[slot];
      if (boneOfNode[node] < 0) {
        boneOfNode[node] = static_cast<int>(look.bones.size());
        look.bones.push_back(node);
        // The matrix takes a point at rest from the owner's space to that of the bone.
        pile.skin.bones.push_back({_model.nodes[node].name, _places[node].Inverse() * _places[owner]});
      }
      hang.bones[slot] = static_cast<uint16_t>(boneOfNode[node]);
    }
  }
  look.mesh->SetTriangles(vertices, std::move(indices), std::move(starts));
  // Fighters are loaded with many skins. Their meshes differ, but can share positions and bone weights.
  look.mesh->ShareEqualData();
  if (pile.hasBones) {
    pile.skin.weights = SharedList(std::move(pile.weights));
    pile.skin.weights.ShareEqualData();
  }
  // Shapes need a skin even if the mesh has no bones.
  if (pile.hasBones || !pile.skin.shapes.empty()) look.mesh->SetSkin(std::move(pile.skin));
  return look;
}

Model ModelBuilder::Finish() {
  // Merge looks up names and places by node index and empties the pile, so it runs once for each
  // pile, after all nodes are known.
  for (auto& [key, pile] : _piles) {
    const auto [node, level] = key;
    _model.nodes[node].looks.emplace_back(Merge(pile, node)).level = level;
    pile = {};  // frees the memory early, because maps are large
  }
  return std::move(_model);
}

}  // namespace engine
