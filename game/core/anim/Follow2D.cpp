/*
 * Moves its object to the target's position plus Shift each frame, on the enabled axes only. The
 * target is either set directly or found by name below the object's parent.
 */
#include "game/core/anim/Follow2D.h"

#include "game/core/utils/Utils.h"

using namespace engine;

void Follow2D::OnFrame() {
  if (!FindTarget.empty() && Owner().Parent()) {
    const auto hasName = [&](const std::string& name) { return name == FindTarget; };
    if (SceneObject* const found = Utils::FindTransformRecursively(*Owner().Parent(), hasName)) {
      Target = found;
      // Clearing the name ends the search, which otherwise runs again each frame. A name that is
      // found replaces an existing target.
      FindTarget.clear();
    }
  }
  if (!Target) return;
  const Vec3 goal = Target->Position() + Shift, own = Owner().Position();
  Owner().SetPosition({FollowX ? goal.x : own.x, FollowY ? goal.y : own.y, FollowZ ? goal.z : own.z});
}

ENGINE_DESCRIBE(Follow2D) {
  is.Field("Target", &Follow2D::Target);
  is.Field("FindTarget", &Follow2D::FindTarget);
  is.Field("FollowX", &Follow2D::FollowX);
  is.Field("FollowY", &Follow2D::FollowY);
  is.Field("FollowZ", &Follow2D::FollowZ);
  is.Field("Shift", &Follow2D::Shift);
}
