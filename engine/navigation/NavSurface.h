#pragma once

#include <memory>

#include "engine/navigation/Navigation.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class NavMesh;

// The area in which one type of agent can walk. It is built when the component starts or is first needed, from the
// colliders, links and obstacles in the same object tree at that time. Triggers and colliders with a rigid body are
// ignored. Building takes a moment, so the result is saved on disk, with a hash of all input as its name.
class NavSurface : public Component {
 public:
  std::string agentType = "Humanoid";
  int layerMask = 1;  // layers of the colliders to include

  NavSurface();
  ~NavSurface() override;
  int AgentTypeId() const;  // -1 if there is no such type
  bool WasLoadedFromDisk() const { return _wasLoadedFromDisk; }

  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<NavSurface>& is);

 private:
  friend class NavMesh;
  friend class NavObstacle;
  static std::vector<NavSurface*>& Active();
  NavMesh* Mesh();  // null if there is no walkable surface

  std::unique_ptr<NavMesh> _mesh;
  bool _isMade = false, _wasLoadedFromDisk = false;
};

// DropDown only leads from the start to the end.
ENGINE_ENUM(NavLinkKind, uint8_t, Manual, DropDown, JumpAcross);

// Connects two places that are not connected by a surface, such as the ends of a ladder or jump. The object's tag may
// specify it further. Both ends must be near the surface.
class NavLink : public Component {
 public:
  std::string agentType = "Humanoid";
  NavLinkKind kind = NavLinkKind::Manual;
  Vec3 start, end;  // in the object's own space

  static void Describe(ClassBuilder<NavLink>& is);
};

// A box that blocks paths while it is enabled, for example at a door or gate. Its position is read when the surfaces
// are built. The colliders of its object and children are not part of the surfaces.
class NavObstacle : public Component {
 public:
  Vec3 center, size{1, 2, 1};  // in the object's own space

  void OnEnable() override { NotifySurfaces(); }
  void OnDisable() override { NotifySurfaces(); }
  static void Describe(ClassBuilder<NavObstacle>& is);

 private:
  static void NotifySurfaces();
};

}  // namespace engine
