/*
 * Copies the position of a target plus a shift in each frame. The target is either assigned
 * directly or looked up by name, and an object found by name replaces the assigned one.
 */
#include "game/toolbox/animation/Follow2D.h"

#include "game/core/utils/Utils.h"

using namespace engine;

void Follow2D::OnFrame() {
  if (!FindTarget.empty() && Owner().Parent()) {
    const auto hasName = [&](const std::string& name) { return name == FindTarget; };
    if (SceneObject* const found = Utils::FindTransformRecursively(*Owner().Parent(), hasName)) {
      Target = found;
      // Ends the search, which would otherwise walk through the hierarchy in each frame.
      FindTarget.clear();
    }
  }
  if (!Target) return;
  const Vec3 goal = Target->Position() + Shift, own = Owner().Position();
  Owner().SetPosition({FollowX ? goal.x : own.x, FollowY ? goal.y : own.y, FollowZ ? goal.z : own.z});
}

ENGINE_DESCRIBE(Follow2D) {
  is.Fields<&Follow2D::Target, &Follow2D::FindTarget, &Follow2D::FollowX, &Follow2D::FollowY, &Follow2D::FollowZ,
            &Follow2D::Shift>();
}
