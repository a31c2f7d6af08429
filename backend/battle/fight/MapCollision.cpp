/*
 * Answers questions about the geometry of a map: whether a line is free, where a thrown ball hits,
 * where the ground is, and whether a fighter can get from one point to another. The constructor
 * merges the solid bodies of a model into one mesh with a triangle tree, and keeps enlarged boxes
 * around ladders separately. The queries send rays or balls through that tree. Path questions
 * build on them and go from cheap to costly: a straight line, then single corners, then a grid
 * search. Without a tree, nothing blocks and no ground is found.
 */
#include "backend/battle/fight/MapCollision.h"

#include <algorithm>
#include <array>
#include <map>
#include <set>

#include "engine/model/Model.h"
#include "engine/physics/Sweep.h"
#include "engine/physics/TriangleTree.h"

using namespace engine;

namespace backend {

namespace {

constexpr int kDefaultLayer = 0, kSceneryLayer = 6;

bool IsSolid(const Model::Body& body) {
  return !body.isTrigger && (body.layer == kDefaultLayer || body.layer == kSceneryLayer);
}

// Adds the triangles of the collider `body`. Spheres and capsules become slightly smaller than they are, so that a shot
// just past them is not refused.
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

// Reads each map at the first request and keeps it. The reference stays valid when other maps are
// added, because std::map does not move its elements. If there is no model, the empty object is
// kept as well.
const MapCollision& MapCollision::Of(const std::string& systemName) {
  // Never destroyed.
  static auto& maps = *new std::map<std::string, MapCollision>;
  auto found = maps.find(systemName);
  if (found == maps.end())
    found = maps.try_emplace(systemName, Model::ReadBodies("Models/Maps/" + systemName).get()).first;
  return found->second;
}

MapCollision::MapCollision(const Model* model) : _mesh(std::make_unique<Mesh>()) {
  if (!model) return;
  std::vector<Mat4> places;
  std::vector<bool> areActive;
  for (const Model::Node& node : model->nodes) {
    const Mat4 own = Mat4::TRS(node.position, node.rotation, Vec3::One());
    // Parents must precede their children in `nodes`, because the parent's finished matrix is read
    // here.
    places.push_back(node.parent < 0 ? own : places[node.parent] * own);
    areActive.push_back(node.isActive && (node.parent < 0 || areActive[node.parent]));
  }
  for (const Model::Body& body : model->bodies) {
    if (!areActive[body.node]) continue;
    if (IsSolid(body)) AppendBody(*_mesh, body, places[body.node]);
    // Bodies that are not solid get here, too, so a ladder that is only a trigger also counts.
    if (body.tag != "Ladder") continue;
    constexpr float kArmsLength = 1;
    Mesh ladder;
    AppendBody(ladder, body, places[body.node]);
    _ladders.push_back(ladder.LocalBounds());
    _ladders.back().extents += Vec3::One() * kArmsLength;
  }
  if (!_mesh->Indices().empty()) _tree = TriangleTree::Of(*_mesh);
}

MapCollision::~MapCollision() = default;

bool MapCollision::IsLineFree(const Vec3& from, const Vec3& to) const {
  const Sweep ray{from, (to - from).Normalized()};
  if (!_tree || ray.direction == Vec3()) return true;
  float reach = Distance(from, to);
  bool isFree = true;
  _tree->ForEachOnWay(ray, reach, [&](const Triangle& wall) {
    if (IntersectTriangle(ray, wall[0], wall[1], wall[2]).distance > reach) return;
    isFree = false;
    // One wall settles the answer. From now on the callback dismisses all triangles that do not
    // touch the start.
    reach = 0;
  });
  return isFree;
}

std::optional<ThrowFlight::Hit> MapCollision::FindBounce(const Vec3& from, const Vec3& step, float radius) const {
  const Sweep ball{from, step.Normalized(), radius};
  if (!_tree || ball.direction == Vec3()) return std::nullopt;
  float reach = step.Length();
  Contact nearest;
  _tree->ForEachOnWay(ball, reach, [&](const Triangle& wall) {
    const Contact contact = IntersectTriangle(ball, wall[0], wall[1], wall[2]);
    if (contact.distance > reach || contact.distance >= nearest.distance) return;
    nearest = contact;
    reach = contact.distance;
  });
  if (nearest.normal == Vec3()) return std::nullopt;
  // Gives the point of contact, not the ball's centre. A ball with radius 0.1 that flies along x
  // to a wall at x = 5 stops with its centre at 4.9; subtracting the normal (-1, 0, 0) times 0.1
  // gives 5.
  return ThrowFlight::Hit{from + ball.direction * nearest.distance - nearest.normal * radius, nearest.normal};
}

std::optional<Vec3> MapCollision::GroundBelow(const Vec3& point, float depth) const {
  if (!_tree) return std::nullopt;
  const Sweep ray{point, Vec3::Up() * -1};
  float reach = depth;
  _tree->ForEachOnWay(ray, reach, [&](const Triangle& ground) {
    reach = std::min(reach, IntersectTriangle(ray, ground[0], ground[1], ground[2]).distance);
  });
  // `reach` only shrinks, so this is the highest ground below the point. Ground exactly at `depth`
  // counts as none.
  return reach < depth ? std::optional(ray.origin + ray.direction * reach) : std::nullopt;
}

bool MapCollision::CanStandAt(const Vec3& feet) const {
  constexpr float kKneeHeight = 0.5f, kShoulderHalfWidth = 0.35f;
  // How far below the feet the ground may be. This allows for fighters who jump or stand on another fighter.
  constexpr float kMaxGroundDepth = 2.2f;
  if (!_tree || std::ranges::any_of(_ladders, [&](const Bounds& ladder) { return ladder.Contains(feet); })) return true;
  // Tries the centre and four points around it, so that a fighter on the edge of a roof still has
  // ground. The rays start 0.5 above the feet and are 2.7 long, so they also find ground that is
  // slightly above the feet.
  return std::ranges::any_of(
      std::array<Vec3, 5>{{{}, {1, 0, 0}, {-1, 0, 0}, {0, 0, 1}, {0, 0, -1}}}, [&](const Vec3& side) {
        return GroundBelow(feet + side * kShoulderHalfWidth + Vec3::Up() * kKneeHeight, kKneeHeight + kMaxGroundDepth)
            .has_value();
      });
}

// --- paths

namespace {

// Metres. Only walls at this height block a fighter. He can jump over lower obstacles, and crouch below higher ones.
constexpr float kBeltHeight = 0.75f;

}  // namespace

bool MapCollision::IsOpen(const Vec3& from, const Vec3& to) const {
  return IsLineFree(from + Vec3::Up() * kBeltHeight, to + Vec3::Up() * kBeltHeight);
}

// `direction` must have length 1, or the result is not in metres. A free way gives `maxMetres`.
float MapCollision::ClearDistance(const Vec3& from, const Vec3& direction, float maxMetres) const {
  const Sweep ray{from + Vec3::Up() * kBeltHeight, direction};
  float reach = maxMetres;
  if (!_tree) return reach;
  _tree->ForEachOnWay(ray, reach, [&](const Triangle& wall) {
    reach = std::min(reach, IntersectTriangle(ray, wall[0], wall[1], wall[2]).distance);
  });
  return reach;
}

bool MapCollision::IsReachable(const Vec3& from, const Vec3& to, float maxMetres) const {
  // A free straight line is accepted whatever its length; `maxMetres` limits only the detours.
  if (IsOpen(from, to)) return true;
  // The fighter may have walked round a corner, but the moves from there were lost. Try paths with a single corner.
  const Vec3 aside = Cross(Vec3::Up(), to - from).Normalized();
  for (const float share : {0.5f, 0.1f, 0.9f}) {
    for (const Vec3& detour :
         {aside * 0.5f, aside * -0.5f, Vec3::Up() * 1.2f, aside * 1.2f, aside * -1.2f, aside * 2.5f, aside * -2.5f}) {
      const Vec3 corner = Lerp(from, to, share) + detour;
      // For points 4 m apart and a limit of 5, a corner 1.2 m beside the middle makes a way of
      // 4.66 m and is tried. One 2.5 m aside makes 6.40 m and is skipped.
      const bool isNear = Distance(from, corner) + Distance(corner, to) <= maxMetres;
      if (isNear && IsOpen(from, corner) && IsOpen(corner, to)) return true;
    }
  }
  constexpr float kMaxOneCornerMetres = 3;  // shorter paths have at most one corner, and were tried above
  return maxMetres > kMaxOneCornerMetres && HasPath(from, to, maxMetres);
}

// Searches a path on the ground with the A* algorithm.
bool MapCollision::HasPath(const Vec3& from, const Vec3& to, float maxMetres) const {
  constexpr float kStepMetres = 0.7f, kMaxRiseMetres = 1.3f, kMaxFallMetres = 30, kArrivalDistance = 1.5f;
  constexpr int kMaxSteps = 250;
  struct Place {
    Vec3 feet;
    float way = 0;
  };
  // Whether a fighter can get from `one` to `next`, which may be higher or lower.
  const auto passes = [this](const Vec3& one, const Vec3& next) {
    // The way bends at the greater height: a climb goes up first and then across, a fall goes
    // across first and then down. A direct line would cut through the edge of the step.
    const Vec3 over = one.y > next.y ? Vec3{next.x, one.y, next.z} : Vec3{one.x, next.y, one.z};
    return IsOpen(one, over) && IsOpen(over, next);
  };
  std::multimap<float, Place> open{{Distance(from, to), {from}}};
  std::set<std::pair<int, int>> known{{0, 0}};
  for (int step = 0; step < kMaxSteps && !open.empty(); ++step) {
    const Place place = open.extract(open.begin()).mapped();
    if (Distance(place.feet, to) <= kArrivalDistance && passes(place.feet, to)) return true;
    // Visits the 3 x 3 cells around the place: turn 0 is (-1, -1), turn 5 is (1, 0). Turn 4 is the
    // place's own cell, which is already known.
    for (int turn = 0; turn < 9; ++turn) {
      const Vec3 ahead = place.feet + Vec3{kStepMetres * (turn % 3 - 1), 0, kStepMetres * (turn / 3 - 1)};
      const auto cell =
          std::pair(RoundToInt((ahead.x - from.x) / kStepMetres), RoundToInt((ahead.z - from.z) / kStepMetres));
      if (known.contains(cell)) continue;
      const auto ground = GroundBelow(ahead + Vec3::Up() * kMaxRiseMetres, kMaxRiseMetres + kMaxFallMetres);
      if (!ground || !passes(place.feet, *ground)) continue;
      // Only horizontal metres use up the limit, so falls and climbs cost nothing. The order of
      // the search uses the distance in space.
      const float way = place.way + Vec2{ahead.x - place.feet.x, ahead.z - place.feet.z}.Length();
      const float whole = way + Distance(*ground, to);
      if (way + Vec2{to.x - ahead.x, to.z - ahead.z}.Length() > maxMetres + kArrivalDistance) continue;
      // A cell becomes known only after it has passed all tests. If a wall blocks it from one
      // side, it can still be entered from another.
      known.insert(cell);
      open.emplace(whole, Place{*ground, way});
    }
  }
  // Also reached when the steps run out, so false does not prove that there is no path.
  return false;
}

}  // namespace backend
