/*
 * Shifts the left hand's target from its animated place to the one that the weapon's anchors ask
 * for, and blends whenever the visible weapon changes. SetWeapon may be called before
 * OnInitialize, which then hands the stored weapon to the new anchors.
 */
#include "game/animation/flow/layers/GripLayer.h"

#include "game/animation/flow/FlowObjectSampleData.h"

using namespace engine;

namespace {

constexpr float kGripBlendSeconds = 0.18f;

}  // namespace

WeaponAnchors::StandIn GripLayer::MagazineOf(const SceneObject* weapon) const {
  const auto* const sampler = weapon ? weapon->GetComponent<ObjectBindingSampler>() : nullptr;
  const FlowObjectSampleData* const offered = magazine && sampler ? sampler->FindBinding(magazine->Name()) : nullptr;
  return offered ? WeaponAnchors::StandIn{magazine, offered->targetTransform} : WeaponAnchors::StandIn{};
}

void GripLayer::SetWeapon(SceneObject* weapon) {
  _weapon = weapon;
  _parts.reset();
  if (weapon) _parts.emplace(*weapon);
  if (_anchors) return _anchors->SetWeapon(weapon, MagazineOf(weapon));
  MagazineOf(weapon).MoveToMagazine();
}

void GripLayer::OnInitialize(Pose& pose, const FlowRigStreamData&) {
  _anchors.emplace(pose).SetWeapon(_weapon.Get(), MagazineOf(_weapon.Get()));
}

// Puts the moved parts back, so that a fighter who dies while reloading drops a complete weapon.
void GripLayer::DisableLayer() {
  _anchors->SetWeapon(nullptr);
  _anchors.reset();
}

void GripLayer::Process(Pose& pose, FlowRigStreamData& rig, float deltaSeconds) {
  if (!rig.HasArms()) return;
  SceneObject* const seen = _weapon && _weapon->IsActive() ? _weapon.Get() : nullptr;
  // `_parts` has a value here, because SetWeapon fills it together with `_weapon`.
  if (seen && _parts->TakeChange()) _anchors->SetWeapon(seen, MagazineOf(seen));
  // The flag catches a weapon that was seen but whose reference has since become null: both
  // pointers are then equal.
  if (seen != _seenWeapon.Get() || _wasSeen != (seen != nullptr)) {
    _seenWeapon = seen;
    _wasSeen = seen;
    // This is the correction as last applied, even in the middle of a blend, so the hand starts
    // from where it was.
    _correctionBefore = _correction;
    _changeBlendRemaining = 1;
  }
  _changeBlendRemaining = std::max(_changeBlendRemaining - deltaSeconds / kGripBlendSeconds, 0.0f);

  const Placement weapon = pose.PlaceOf(rig.rightArm.effector);
  const Placement own = weapon.Inverse() * pose.PlaceOf(rig.leftArm.effector);
  // Without a visible weapon the correction fades to nothing, and the hand returns to the
  // animation.
  const Placement hand = seen ? _anchors->LeftHandOnWeapon(pose, own) : own;
  // If the hand should be at 0.16 on an axis and the animation has 0.10, the correction is 0.06.
  // Halfway through a blend from no correction, 0.03 is applied.
  _correction = Lerp(Placement{hand.position - own.position, hand.rotation * own.rotation.Inverse()}, _correctionBefore,
                     SmoothStep(0, 1, _changeBlendRemaining));
  pose.SetPlace(rig.leftArm.effector,
                weapon * Placement{own.position + _correction.position, _correction.rotation * own.rotation});
  // Receives the hand's goal, not the blended position.
  if (seen) _anchors->MoveParts(pose, hand.position);
}

ENGINE_DESCRIBE(GripLayer) {
  is.Base<BaseAnimationFlowLayer>();
  is.Fields<&GripLayer::magazine>();
}
