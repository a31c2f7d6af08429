/*
 * Collects the colliders, links and obstacles below the root object into a NavSource, and gets the
 * mesh from the disk cache or else from BuildNavMesh. The first call of Mesh does this work,
 * whether it comes from OnStart or from an earlier query. Enabled surfaces share one list, through
 * which NavMesh::Find searches them and obstacles reach their meshes. OnDisable leaves the list
 * and drops the mesh.
 */
#include "engine/navigation/NavSurface.h"

#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/device/App.h"
#include "engine/navigation/NavBuilder.h"
#include "engine/navigation/NavMesh.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"

namespace engine {

namespace {

namespace fs = std::filesystem;

// Returns the mesh from a cache file, or an empty text if the file is missing or damaged. The file begins with a hash
// of the rest, because the code that reads meshes does not check its input.
std::string ReadCached(const fs::path& file) {
  std::ifstream stream(file, std::ios::binary);
  uint64_t sum = 0;
  stream.read(reinterpret_cast<char*>(&sum), sizeof sum);
  std::string bytes(std::istreambuf_iterator<char>(stream), {});
  // A missing file yields no bytes, so the result is empty whatever the hash is.
  return HashOf(bytes) == sum ? bytes : "";
}

// Stores a mesh in a cache file. If this fails, the mesh is built again the next time.
void WriteCached(const fs::path& file, const std::string& bytes) {
  std::error_code error;
  fs::create_directories(file.parent_path(), error);
  // Writing to a file of this process and renaming it afterwards keeps other processes from
  // reading a half-written mesh.
  const fs::path unfinished = Format("{0}.{1}", file.string(), getpid());
  const uint64_t sum = HashOf(bytes);
  // The temporary stream closes at the end of this statement, so the data is written out before
  // the rename.
  std::ofstream(unfinished, std::ios::binary).write(reinterpret_cast<const char*>(&sum), sizeof sum) << bytes;
  fs::rename(unfinished, file, error);
}

// Colliders of obstacles are left out so that the ground below them gets polygons, which can be
// switched later. The shift is evaluated before the &: a mask of 8 includes layer 3, as 8 >> 3 & 1
// is 1.
bool IsGround(const Collider& collider, int layerMask) {
  const SceneObject& object = collider.Owner();
  return collider.IsActiveAndEnabled() && !collider.IsTrigger() && layerMask >> object.Layer() & 1 &&
         !collider.AttachedBody() && !object.GetComponentInParent<NavObstacle>();
}

}  // namespace

// Defined here, where NavMesh is a complete type that unique_ptr can delete.
NavSurface::NavSurface() = default;
NavSurface::~NavSurface() = default;

std::vector<NavSurface*>& NavSurface::Active() {
  // This list is never destroyed. When the program exits, static objects may still contain surfaces, which remove
  // themselves from it.
  static auto& active = *new std::vector<NavSurface*>;
  return active;
}

int NavSurface::AgentTypeId() const {
  const NavAgentType* const type = Navigation::FindAgentType(agentType);
  return type ? type->id : -1;
}

// The surface can be found from now on, even though its mesh may not exist yet.
void NavSurface::OnEnable() {
  Active().push_back(this);
}
void NavSurface::OnStart() {
  Mesh();
}
// Clearing _isMade lets the next call of Mesh read the scene again.
void NavSurface::OnDisable() {
  std::erase(Active(), this);
  _mesh.reset();
  _isMade = false;
}

NavMesh* NavSurface::Mesh() {
  // The flag is set before the work, so a failure is remembered too: later calls return null
  // without trying again until the surface is disabled.
  if (std::exchange(_isMade, true)) return _mesh.get();
  const NavAgentType* const type = Navigation::FindAgentType(agentType);
  if (!type) {
    Log::Error("[NavSurface] There is no kind of agent \"{0}\"", agentType);
    return nullptr;
  }

  const SceneObject& root = Owner().Root();
  NavSource source{.agent = *type};
  for (Collider* collider : root.GetComponentsInChildren<Collider>()) {
    if (IsGround(*collider, layerMask)) collider->AddConvexParts(collider->WorldBounds(), source.convexParts);
  }
  // This list and source.links must stay in the same order, because polygons store an index that
  // is valid for both. The same holds for the obstacles below.
  std::vector<Ref<NavLink>> links;
  for (NavLink* link : root.GetComponentsInChildren<NavLink>()) {
    if (link->agentType != agentType || !link->IsEnabled()) continue;
    const SceneObject& object = link->Owner();
    source.links.push_back(
        {object.TransformPoint(link->start), object.TransformPoint(link->end), link->kind != NavLinkKind::DropDown});
    links.push_back(link);
  }
  std::vector<Ref<NavObstacle>> obstacles;
  // Disabled obstacles are included, unlike disabled links. Their polygons get an area of their
  // own, so enabling them later needs no new mesh.
  for (NavObstacle* obstacle : root.GetComponentsInChildren<NavObstacle>(true)) {
    const SceneObject& object = obstacle->Owner();
    // The box takes half sizes: {1, 2, 1} at scale 1 becomes {0.5, 1, 0.5}.
    source.obstacles.push_back(
        {object.TransformPoint(obstacle->center), obstacle->size * object.LossyScale() / 2, object.Rotation()});
    obstacles.push_back(obstacle);
  }

  const fs::path file = Format("{0}navigation/{1}", App::DataFolder(), source.Hash());
  std::string bytes = ReadCached(file);
  _wasLoadedFromDisk = !bytes.empty();
  if (!_wasLoadedFromDisk) {
    bytes = BuildNavMesh(source);
    // An empty result is not stored, so a place without ground is built anew each time.
    if (!bytes.empty()) WriteCached(file, bytes);
  }
  _mesh = NavMesh::Read(std::move(bytes), std::move(links), std::move(obstacles));
  if (!_mesh) Log::Warning("[NavSurface] There is nothing in \"{0}\" for a {1} to walk on", root.Name(), agentType);
  return _mesh.get();
}

ENGINE_DESCRIBE(NavSurface) {
  is.Base<Component>();
  is.Fields<&NavSurface::agentType, &NavSurface::layerMask>();
}

ENGINE_DESCRIBE(NavLink) {
  is.Base<Component>();
  is.Fields<&NavLink::agentType, &NavLink::kind, &NavLink::start, &NavLink::end>();
}

void NavObstacle::NotifySurfaces() {
  for (NavSurface* surface : NavSurface::Active()) {
    // Uses _mesh instead of Mesh(), so that an obstacle does not trigger a build. A mesh that is
    // made later applies the obstacles in Read.
    if (surface->_mesh) surface->_mesh->ApplyObstacles();
  }
}

ENGINE_DESCRIBE(NavObstacle) {
  is.Base<Component>();
  is.Fields<&NavObstacle::center, &NavObstacle::size>();
}

}  // namespace engine
