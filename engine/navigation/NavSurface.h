#pragma once

#include <memory>

#include "engine/navigation/Navigation.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class NavMesh;

// Where one kind of agent can go. It is made when it starts or is first asked, of the colliders, links and obstacles in
// the same tree of objects, as they stand then; triggers and whatever has a rigid body do not count. Making it takes a
// moment, so it is kept on disk under the sum of all that went into it.
class NavSurface : public Component {
 public:
  std::string agentType = "Humanoid";
  int layerMask = 1;  // of the colliders that count

  NavSurface();
  ~NavSurface() override;
  int AgentTypeId() const;                   // -1 where there is no such kind
  bool WasKept() const { return _wasKept; }  // the surface came from the disk

  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<NavSurface>& is);

 private:
  friend class NavMesh;
  friend class NavObstacle;
  static std::vector<NavSurface*>& Active();
  NavMesh* Mesh();  // null where there is nothing to walk on

  std::unique_ptr<NavMesh> _mesh;
  bool _isMade = false, _wasKept = false;
};

// DropDown leads from its start to its end only.
ENGINE_ENUM(NavLinkKind, uint8_t, Manual, DropDown, JumpAcross);

// A way between two places that no surface joins: a ladder, a leap. The object's tag may say more. Both ends must lie
// at the surface.
class NavLink : public Component {
 public:
  std::string agentType = "Humanoid";
  NavLinkKind kind = NavLinkKind::Manual;
  Vec3 start, end;  // in the object's own space

  static void Describe(ClassBuilder<NavLink>& is);
};

// A box that no path leads through while it is enabled: a door, a gate. It counts where it stood when the surfaces
// were made. The colliders of its object and below it are no part of them.
class NavObstacle : public Component {
 public:
  Vec3 center, size{1, 2, 1};  // in the object's own space

  void OnEnable() override { TellSurfaces(); }
  void OnDisable() override { TellSurfaces(); }
  static void Describe(ClassBuilder<NavObstacle>& is);

 private:
  static void TellSurfaces();
};

}  // namespace engine
