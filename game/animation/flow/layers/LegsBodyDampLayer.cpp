/*
 * Holds the feet and hips of a standing fighter at their old world yaw while he turns, then brings
 * them round in two steps. Advance moves the yaws and the step progress on in time; Process lets
 * Stand turn them into `_change`, the difference from the incoming pose, and applies it. Once he
 * moves, Stand no longer runs, and the last `_change` is applied with a shrinking share.
 * UpdateLayerQueued reports the steps from the same progress.
 */
#include "game/animation/flow/layers/LegsBodyDampLayer.h"

#include "game/animation/flow/data/AnimationDataManager.h"

using namespace engine;

namespace {

constexpr float kStanceFadeOutSeconds = 0.15f;

}  // namespace

void LegsBodyDampLayer::OnInitialize(Pose& pose, const FlowRigStreamData& rig) {
  _data = AnimationDataManager::Instance().characterData();
  // Stores the legs' targets relative to the root (bone 0), around which a fighter turns. The hips would be a bad
  // pivot, because they sway, and tilt when the fighter crouches.
  _activeBonesGroup = {0, {rig.leftLeg.effector, rig.leftLeg.hint, rig.rightLeg.effector, rig.rightLeg.hint}};
  _activeBonesGroup.Snapshot(pose, _originSnapshotGroup);
  _isStanding = _isStepping = _firstLegEventShooted = false;
  _change = {};
}

// Reports changes only: false when the progress passes 0.5, and true when the turn ends after
// that, also if it ends because the fighter moved off.
void LegsBodyDampLayer::UpdateLayerQueued() {
  const bool isFirstDown = _isStepping && _equalizerProgress > 0.5f;
  if (std::exchange(_firstLegEventShooted, isFirstDown) != isFirstDown) StepsEvent(!isFirstDown);
}

// Lets the feet follow the turns of a standing fighter. Runs even if the fighter is not visible, because the steps are
// audible.
void LegsBodyDampLayer::Advance(float deltaSeconds) {
  if (!isProcessEqualizer) {
    _isStanding = _isStepping = false;
    _change.share = std::max(_change.share - deltaSeconds / kStanceFadeOutSeconds, 0.0f);
    return;
  }
  const float facing = Owner().EulerAngles().y;
  // The first standing frame takes the current facing for both yaws, so that no old lag can start
  // a turn.
  if (!std::exchange(_isStanding, true)) _originYaw = _hipsYaw = facing;
  // Facing 30 and hips 0 give a lag of -30: beyond a threshold of 25, so a turn starts with the
  // left leg.
  if (const float lag = DeltaAngle(facing, _hipsYaw); !_isStepping && std::fabs(lag) >= _angleDiffThreshold) {
    _isStepping = true;
    _isLeftFirst = lag < 0;
    _equalizerProgress = 0;
  }
  if (_isStepping) Equalize(facing, deltaSeconds);
}

void LegsBodyDampLayer::Process(Pose& pose, FlowRigStreamData& rig, float) {
  const int hips = rig.Bone(SceletonBoneID::Hips);
  if (hips < 0 || !rig.HasLegs()) return;
  if (_isStanding) Stand(pose);

  if (const float share = _change.share; share > 0) {
    for (int i = 0; i < kTargetCount; ++i) {
      // `bones` and `_change.targets` share the order of the enum Target.
      const int target = _activeBonesGroup.bones[i];
      const Placement own = pose.PlaceOf(target), change = Lerp(Placement(), _change.targets[i], share);
      pose.SetPlace(target, {own.position + change.position, change.rotation * own.rotation});
    }
    pose[hips].position += _change.hipsShift * share;
    pose.Turn(hips, Quat::Euler(0, _change.hipsYaw * share, 0));
  }
  rig.SetBoneRotation(pose, SceletonBoneID::SpineRotor, _spineRotorRotation);
}

void LegsBodyDampLayer::Stand(const Pose& pose) {
  _originSnapshotGroup.relative.rotation = Quat::Euler(0, _originYaw, 0);
  _activeBonesGroup.UpdateRelatedSnapshot(pose, _originSnapshotGroup);
  PlaceLegs(pose);
  // Opposite to the turn: root at 30 and hips at 0 give -30, which holds the hips back.
  _change.hipsYaw = DeltaAngle(pose.RootInWorld().rotation.EulerAngles().y, _hipsYaw);
  _change.hipsShift = _isStepping ? Turn().hipsCurve.At(_equalizerProgress) * _equalizerProgress : Vec3();
  _change.share = 1;
}

void LegsBodyDampLayer::Equalize(float facing, float deltaSeconds) {
  // If the fighter keeps turning, the feet are dragged along.
  const float lag = DeltaAngle(facing, _originYaw);
  _originYaw = facing + Clamp(lag, -2 * _angleDiffThreshold, 2 * _angleDiffThreshold);
  _equalizerProgress += _hipsEqaulizerSpeed * deltaSeconds;
  _hipsYaw = _hipsEqaulizerSpeed > 0 ? LerpAngle(_originYaw, facing, _equalizerProgress) : facing;
  // With a threshold of 25, origin 0, facing 40 and progress 0.25 give 10, which lags by 30 and is
  // pulled up to 15.
  _hipsYaw = facing + Clamp(DeltaAngle(facing, _hipsYaw), -_angleDiffThreshold, _angleDiffThreshold);
  if (_equalizerProgress < 1) return;
  _isStepping = false;
  _originYaw = _hipsYaw = facing;
}

const TurnSettings& LegsBodyDampLayer::Turn() const {
  static const TurnSettings kWithoutTurn;
  if (!_data) return kWithoutTurn;
  return _isLeftFirst ? _data->standTurnSettings.leftTurn : _data->standTurnSettings.rightTurn;
}

void LegsBodyDampLayer::PlaceLegs(const Pose& pose) {
  const Placement toRoot = pose.RootInWorld().Inverse();
  for (int i = 0; i < kTargetCount; ++i) {
    const bool isFirst = (i == kLeftFoot || i == kLeftKnee) == _isLeftFirst, isFoot = i == kLeftFoot || i == kRightFoot;
    // The first leg uses the first half of the progress, the second leg the other half: at 0.75
    // they are at 1 and 0.5.
    const float step = _isStepping ? Clamp01(2 * _equalizerProgress - (isFirst ? 0 : 1)) : 0;
    const float lift = (isFoot ? Turn().footAltCurve : Turn().kneeAltCurve).Evaluate(step);
    const Placement own = pose.PlaceOf(_activeBonesGroup.bones[i]);
    const Placement place =
        Lerp(toRoot * _originSnapshotGroup.bones[i], {own.position + Vec3::Up() * lift, own.rotation}, step);
    // Stored as a difference, so that Process can scale it and add it to later poses.
    _change.targets[i] = {place.position - own.position, place.rotation * own.rotation.Inverse()};
  }
}

ENGINE_DESCRIBE(LegsBodyDampLayer) {
  using Self = LegsBodyDampLayer;
  is.Base<BaseAnimationFlowLayer>();
  is.Fields<&Self::_spineRotorRotation, &Self::_hipsEqaulizerSpeed, &Self::_angleDiffThreshold>();
}
