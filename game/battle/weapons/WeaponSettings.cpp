/*
 * Describes the fields of the marker components to the engine, moves markers between objects, and
 * fits a weapon's box to its meshes. Both MoveInfo methods rely on MoveMarker, which copies only
 * the fields that they list. A field added to one of these classes therefore has to be added to
 * its MoveInfo too, or its value is lost in the move.
 */
#include "game/battle/weapons/WeaponSettings.h"

#include "engine/base/Log.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/Visual.h"

using namespace engine;

ENGINE_DESCRIBE(WeaponSettings) {
  is.Fields<&WeaponSettings::DummyGO, &WeaponSettings::DummyRotation, &WeaponSettings::RigidBody,
            &WeaponSettings::Box>();
}
ENGINE_DESCRIBE(BattleWeaponPartInfo) {
  is.Fields<&BattleWeaponPartInfo::SystemName, &BattleWeaponPartInfo::Type>();
}
ENGINE_DESCRIBE(BoosterInfo) {
  is.Fields<&BoosterInfo::type>();
}

namespace {

// Reuses a marker that the target already has and overwrites its fields, so the target doesn't get
// a second one. The source is destroyed at the end, so callers must go on with the returned
// reference.
template <class Marker, class... Fields>
Marker& MoveMarker(Marker& from, SceneObject& target, Fields... fields) {
  Marker* const present = target.GetComponent<Marker>();
  // Without this check, a move to the same object would destroy the marker and return a dangling
  // reference.
  if (present == &from) return from;
  Marker& to = present ? *present : target.AddComponent<Marker>();
  ((to.*fields = from.*fields), ...);
  SceneObject::DestroyNow(&from);
  return to;
}

}  // namespace

WeaponSettings& WeaponSettings::MoveInfo(SceneObject& target) {
  using Self = WeaponSettings;
  return MoveMarker(*this, target, &Self::DummyGO, &Self::DummyRotation, &Self::RigidBody, &Self::Box);
}

BattleWeaponPartInfo& BattleWeaponPartInfo::MoveInfo(SceneObject& target) {
  return MoveMarker(*this, target, &BattleWeaponPartInfo::SystemName, &BattleWeaponPartInfo::Type);
}

void WeaponSettings::UpdateColliderCenter() {
  if (!Box) Box = Owner().GetComponentInChildren<BoxCollider>(true);
  if (!Box) return Log::Error("Cannot found _boxCollider");
  const std::vector<MeshRenderer*> renderers = Owner().GetComponentsInChildren<MeshRenderer>();
  // Starts as a point at the first mesh, not at the world origin, which would otherwise be
  // enclosed and stretch the box.
  Bounds bounds{(renderers.empty() ? Owner() : renderers.front()->Owner()).Position(), {}};
  for (MeshRenderer* const renderer : renderers) {
    // The renderers stay enabled after the call.
    renderer->SetEnabled(true);
    const Bounds seen = renderer->WorldBounds();
    // Skips meshes without a real size, whose diagonal is below 0.00001, so that they don't widen
    // the box.
    if ((seen.extents * 2).SqrLength() >= 1e-10f) bounds.Encapsulate(seen);
  }
  for (SceneObject& child : Box->Owner().Children()) child.SetPosition(child.Position() - bounds.center);
  // Doubles the half extent to a full size and takes out the object's scale: a half of 0.3 at
  // scale 2 gives 0.3. A scale of 0 counts as 1 to avoid a division by zero.
  const auto unscaled = [](float half, float scale) { return half * 2 / (scale != 0 ? scale : 1); };
  const Vec3 &half = bounds.extents, &scale = Owner().LocalScale();
  Box->SetBox({}, {unscaled(half.x, scale.x), unscaled(half.y, scale.y), unscaled(half.z, scale.z)});
}
