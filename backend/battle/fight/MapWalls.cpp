#include "backend/battle/fight/MapWalls.h"

#include <map>

#include "engine/model/Model.h"
#include "engine/physics/Sweep.h"
#include "engine/physics/TriangleTree.h"

using namespace engine;

namespace backend {

namespace {

bool StopsBullets(const Model::Body& body) {
  constexpr int kDefaultLayer = 0, kSceneryLayer = 6;
  return !body.isTrigger && (body.layer == kDefaultLayer || body.layer == kSceneryLayer);
}

// Round forms become triangles that lie just within them, so that a doubt is the shooter's.
void AppendBody(Mesh& walls, const Model::Body& body, const Mat4& node) {
  const auto place = [&](const Vec3& scale) { return node * Mat4::TRS(body.position, body.rotation, scale); };
  switch (body.form) {
    case Model::Body::Form::Box:
      return walls.Append(Mesh::Box(), place(body.size));
    case Model::Body::Form::Ball:
      return walls.Append(Mesh::Sphere(), place(body.size));
    case Model::Body::Form::Capsule:
      return walls.Append(Mesh::Capsule(body.size.x / 2, body.size.y), place(Vec3::One()));
    case Model::Body::Form::Triangles:
      return walls.Append(*body.mesh, place(Vec3::One()));
  }
}

}  // namespace

const MapWalls& MapWalls::Of(const std::string& systemName) {
  // They stay until the process ends.
  static auto& maps = *new std::map<std::string, MapWalls>;
  auto found = maps.find(systemName);
  if (found == maps.end())
    found = maps.try_emplace(systemName, Model::ReadBodies("Models/Maps/" + systemName).get()).first;
  return found->second;
}

MapWalls::MapWalls(const Model* model) : _mesh(std::make_unique<Mesh>()) {
  if (!model) return;
  std::vector<Mat4> places;
  std::vector<bool> areActive;
  for (const Model::Node& node : model->nodes) {
    const Mat4 own = Mat4::TRS(node.position, node.rotation, Vec3::One());
    places.push_back(node.parent < 0 ? own : places[node.parent] * own);
    areActive.push_back(node.isActive && (node.parent < 0 || areActive[node.parent]));
  }
  for (const Model::Body& body : model->bodies) {
    if (areActive[body.node] && StopsBullets(body)) AppendBody(*_mesh, body, places[body.node]);
  }
  if (!_mesh->Indices().empty()) _tree = TriangleTree::Of(*_mesh);
}

MapWalls::~MapWalls() = default;

bool MapWalls::IsFree(const Vec3& from, const Vec3& to) const {
  const Sweep ray{from, (to - from).Normalized()};
  if (!_tree || ray.direction == Vec3()) return true;
  float reach = Distance(from, to);
  bool isFree = true;
  _tree->ForEachOnWay(ray, reach, [&](const Triangle& wall) {
    if (MeetTriangle(ray, wall[0], wall[1], wall[2]).distance > reach) return;
    isFree = false;
    reach = 0;
  });
  return isFree;
}

}  // namespace backend
