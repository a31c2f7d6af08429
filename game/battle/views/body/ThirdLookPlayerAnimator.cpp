#include "game/battle/views/body/ThirdLookPlayerAnimator.h"
#include "game/animation/flow/layers/IKLayer.h"
#include "game/animation/flow/poses/RetargetingLayer.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/flow/layers/LCMLayer.h"
#include "game/animation/flow/layers/LegsBodyDampLayer.h"
#include "game/animation/rig/BoneProportionsData.h"
#include "game/animation/states/PlayerAnimatorKey.h"
#include "game/assets/audio/AudioPlayers.h"
#include "game/battle/config/Settings.h"
#include "game/battle/contracts/PlayerMotionState.h"
#include "game/battle/views/body/WeaponProceduralAnimationController.h"
#include "game/core/config/Configuration.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

namespace {

// Metres per second. Below `kMinMoveSpeed`, the fighter stands still. Above the maximum for running or crouching, the
// fastest movement animation is played faster.
constexpr float kMinMoveSpeed = 0.05f, kMaxRunSpeed = 6, kMaxCrouchSpeed = 3;

// The progress (0 to 1) within the cycle of the first of these states that is playing or being faded in.
std::optional<float> CycleOf(const Animator& animator, std::initializer_list<AnimatorName> states) {
  constexpr int kLayer = PlayerAnimatorKey::kLocomotionLayer;
  for (const AnimatorStateInfo& state : {animator.CurrentState(kLayer), animator.NextState(kLayer)}) {
    const auto isIt = [&](AnimatorName name) { return state.IsName(name); };
    if (std::ranges::any_of(states, isIt)) return std::fmod(state.normalizedTime, 1.0f);
  }
  return {};
}

}  // namespace

void ThirdLookPlayerAnimator::InitBonePose(FootstepAudioPlayer* footsteps) {
  _animator = GetComponent<Animator>();
  playerSceletonHierarchy = GetComponent<PlayerSceleton>();
  _proceduralAnimationController = GetComponent<WeaponProceduralAnimationController>();
  _footstepAudioPlayer = footsteps;
  _defaultPose.clear();
  for (const PlayerBone& bone : playerSceletonHierarchy->Bones()) {
    _defaultPose.push_back({bone.type, bone.boneTransform->LocalPosition(), bone.boneTransform->LocalRotation()});
  }
}

void ThirdLookPlayerAnimator::Init(Collider* characterCollider) {
  AnimationFlowCore& flowCore = *GetComponent<AnimationFlowCore>();
  _lcmLayer = flowCore.GetFlowLayer<LCMLayer>();
  _legBodyDampLayer = flowCore.GetFlowLayer<LegsBodyDampLayer>();
  if (_legBodyDampLayer) {
    _legBodyDampLayer->StepsEvent.RemoveReceiver(*this);
    _legBodyDampLayer->StepsEvent.Add(this, [this](bool) { Step(_isSecondStepNext); });
  }
  _crouchedValue = _animator->GetPose().FindValue("Crouched");
  _airborneValue = _animator->GetPose().FindValue("Airborne");
  flowCore.OnPoseBegun.Remove(this, &ThirdLookPlayerAnimator::UpdateLocomotionWeights);
  flowCore.OnPoseBegun.Add(this, &ThirdLookPlayerAnimator::UpdateLocomotionWeights);
  for (const PlayerBone& bone : playerSceletonHierarchy->Bones()) {
    if (bone.collider && characterCollider) bone.collider->IgnoreCollision(*characterCollider);
  }
}

// --- Movement

bool ThirdLookPlayerAnimator::IsInMotion() const {
  return speedFilter.Speed() > kMinMoveSpeed;
}

float ThirdLookPlayerAnimator::crouchStateProgress() const {
  return _crouchedValue < 0 ? 0 : Clamp01(_animator->GetPose().Value(_crouchedValue));
}

// Whether the fighter is next to a ladder. The server does not tell whether a fighter is climbing, only that he is not
// on the ground.
bool ThirdLookPlayerAnimator::IsAtLadder() const {
  constexpr float kMaxDistance = 0.8f, kChestHeight = 1;  // metres
  const Vec3 from = Owner().Position() + Vec3::Up() * kChestHeight;
  const auto isLadder = [&](const Vec3& way) {
    const RaycastHit hit =
        Physics::Raycast({from, way}, kMaxDistance, LayersHelper::Mask(LayersHelper::IGNORE_RAYCAST));
    return hit && hit.collider->Owner().Tag() == "Ladder";
  };
  const Vec3 ahead = Owner().Forward(), aside = Owner().Right();
  return isLadder(ahead) || isLadder(-ahead) || isLadder(aside) || isLadder(-aside);
}

void ThirdLookPlayerAnimator::UpdateLegs(float seconds) {
  namespace Key = PlayerAnimatorKey;
  speedFilter.Update(Owner().Position(), Owner().Rotation(), seconds);
  if (!Owner().IsActive()) return;
  Animator& legs = *_animator;
  const float speed = speedFilter.Speed();
  legs.SetBool(Key::IsMove, IsInMotion());
  legs.SetFloat(Key::Speed, speed);
  legs.SetFloat(Key::WalkRun, speedFilter.WalkRunBlend());
  legs.SetFloat(Key::Pace, std::max(1.0f, speed / (legs.GetBool(Key::Crouch) ? kMaxCrouchSpeed : kMaxRunSpeed)));
  // On the ground, keep the last falling speed, because the landing animation uses it.
  if (!legs.GetBool(Key::IsGrounded)) {
    legs.SetFloat(Key::DeltaY, speedFilter.Velocity().y);
    legs.SetBool(Key::IsClimb, IsAtLadder());
  }

  const Vec2 direction = Gait();
  Move(direction, speedFilter.AnimationDumping);
  if (_lcmLayer) _lcmLayer->moveVector = Vec2{Round(direction.x * 100), Round(direction.y * 100)} / 100;
  if (_legBodyDampLayer) {
    const AnimatorStateInfo state = legs.CurrentState(Key::kLocomotionLayer);
    _legBodyDampLayer->isProcessEqualizer = state.IsName(Key::Idle) || state.IsName(Key::IdleCrouchStateHash);
  }
}

void ThirdLookPlayerAnimator::ProvideMotionState(const PlayerMotionState& state) {
  if (!Owner().IsActive()) return;
  _animator->SetBool(PlayerAnimatorKey::Crouch, state.Crouch);
  _animator->SetBool(PlayerAnimatorKey::IsGrounded, !state.InAir);
  _proceduralAnimationController->SetCrouchState(state.Crouch);
  _proceduralAnimationController->SetGroundedState(!state.InAir);
}

void ThirdLookPlayerAnimator::ResetCharacterSpeed() {
  namespace Key = PlayerAnimatorKey;
  speedFilter.Reset(Owner().Position());
  for (const AnimatorName parameter : {Key::Speed, Key::WalkRun, Key::DeltaZ, Key::DeltaX, Key::IsMove}) {
    _animator->SetFloat(parameter, 0);
  }
}

void ThirdLookPlayerAnimator::OnFrame() {
  if (_isPhysicsEnabled) UpdateRagDoll();
  if (_lcmLayer && _animator->IsEnabled()) DriveLocomotionLayer();
}

// Updates how far the fighter is crouched or in the air. The animation clips contain these values, and they are blended
// like the bones.
void ThirdLookPlayerAnimator::UpdateLocomotionWeights(const Pose& pose) {
  if (!_lcmLayer) return;
  _lcmLayer->SetCrouchBlendWeight(pose.Value(_crouchedValue));
  _lcmLayer->SetJumpBlendWeight(pose.Value(_airborneValue));
}

void ThirdLookPlayerAnimator::DriveLocomotionLayer() {
  namespace Key = PlayerAnimatorKey;
  Animator& legs = *_animator;
  LCMLayer& layer = *_lcmLayer;
  const auto follow = [&](float& cycle, std::initializer_list<AnimatorName> states) {
    cycle = CycleOf(legs, states).value_or(cycle);
  };
  follow(layer.moveNormalizedTime, {Key::MoveStateHash, Key::ReadyForwardRunState});
  follow(layer.jumpNormalizedTime, {Key::JumpStateHash});
  follow(layer.crouchNormalizedTime, {Key::MoveCrouchStateHash, Key::IdleCrouchStateHash});
}

// Animation events for steps. When two movement animations blend, the same foot may fire twice, so Step only accepts
// alternating feet.
void ThirdLookPlayerAnimator::FirstStepHandle() {
  Step(false);
}
void ThirdLookPlayerAnimator::SecondStepHandle() {
  Step(true);
}
void ThirdLookPlayerAnimator::Step(bool isSecond) {
  if (isSecond != _isSecondStepNext) return;
  _isSecondStepNext = !isSecond;
  if (!_footstepAudioPlayer) return;
  constexpr float kStartHeight = 0.4f, kMaxDistance = 1;  // metres
  const RaycastHit ground = Physics::Raycast({Owner().Position() + Vec3::Up() * kStartHeight, Vec3(0, -1, 0)},
                                             kMaxDistance, LayersHelper::Mask(LayersHelper::DEFAULT));
  _footstepAudioPlayer->PlayClip(ground ? ground.Object()->Tag() : "", isSecond);
}

// --- Life cycle

void ThirdLookPlayerAnimator::Resurect() {
  PhysicsState(false);
  ResetRigPosition();
  _animator->ResetParameters();
  _animator->Play(PlayerAnimatorKey::Idle, PlayerAnimatorKey::kLocomotionLayer, 0);
  _animator->firesEvents = true;
  ResetCharacterSpeed();
  _proceduralAnimationController->Spawn();
  _animator->SetEnabled(true);
}

void ThirdLookPlayerAnimator::Show() {
  ResetRigPosition();
  if (_animator->IsActiveAndEnabled()) _animator->Update(0);
  ColliderState(true);
}

void ThirdLookPlayerAnimator::Hide() {
  PhysicsState(false);
  ResetRigPosition();
  ResetCharacterSpeed();
  _animator->firesEvents = false;
  _animator->SetEnabled(false);
  ColliderState(false);
}

void ThirdLookPlayerAnimator::Kill(const Vec3& shotImpulse, HumanBone bodyPart) {
  constexpr float kMaxFallSpeed = 6, kKeptSpeedFraction = 0.6f;
  _animator->CatchUp();
  _proceduralAnimationController->Kill();
  _animator->SetEnabled(false);
  _animator->ResetParameters();
  RecalculateJointAnchors();
  PhysicsState(true);
  const Vec3 velocity = ClampLength(Owner().Rotation() * speedFilter.Velocity(), kMaxFallSpeed) * kKeptSpeedFraction;
  for (const PlayerBone& bone : playerSceletonHierarchy->Bones()) {
    if (bone.attachedRigidbody) bone.attachedRigidbody->SetVelocity(velocity);
  }
  BuckleKnees();
  const PlayerBone* const hit = GetBodyPart(bodyPart);
  if (hit && hit->attachedRigidbody && std::isfinite(shotImpulse.SqrLength())) Push(*hit, shotImpulse / 20);
}

// Updates the fall of the body. Once it is on the ground, a high drag keeps its round limbs from rolling for seconds.
void ThirdLookPlayerAnimator::UpdateRagDoll() {
  constexpr float kFallSeconds = 1.3f, kDragOnGround = 0.999999f;
  if ((_physicsTimeActivity += Time::Delta()) >= PhysicsActiveTime) return PhysicsState(false);
  if (_physicsTimeActivity < kFallSeconds) return;
  for (const PlayerBone& bone : playerSceletonHierarchy->Bones()) {
    if (bone.attachedRigidbody) bone.attachedRigidbody->angularDrag = kDragOnGround;
  }
}

// Bends the knees at the start of a fall. With straight legs, the body would fold at the hips and fall on its head.
void ThirdLookPlayerAnimator::BuckleKnees() {
  constexpr float kKneeTurnSpeed = 5, kSinkSpeed = 1.2f;  // radians and metres a second
  using enum HumanBone;
  for (const auto& [type, turn] : {std::pair{LeftUpperLeg, -kKneeTurnSpeed},
                                   {RightUpperLeg, -kKneeTurnSpeed},
                                   {LeftLowerLeg, kKneeTurnSpeed},
                                   {RightLowerLeg, kKneeTurnSpeed}}) {
    Rigidbody& body = *GetBodyPart(type)->attachedRigidbody;
    body.SetAngularVelocity(body.Owner().Right() * turn);
    body.SetVelocity(body.Velocity() + body.Owner().Forward() * kSinkSpeed);
  }
  Rigidbody& hips = *GetBodyPart(Hips)->attachedRigidbody;
  hips.SetVelocity(hips.Velocity() - Vec3::Up() * kSinkSpeed);
}

// Limits the impulse on each bone, because a light bone would be torn off. The rest is passed on to the bones that it
// is attached to.
void ThirdLookPlayerAnimator::Push(const PlayerBone& bone, const Vec3& impulse) {
  constexpr float kMaxPushSpeed = 5;  // metres a second
  Vec3 left = impulse;
  for (Rigidbody* body = bone.attachedRigidbody.Get(); body;) {
    const Vec3 taken = ClampLength(left, body->mass * kMaxPushSpeed);
    body->AddImpulse(taken);
    left -= taken;
    const Joint* const joint = body->GetComponent<Joint>();
    body = joint ? joint->connectedBody.Get() : nullptr;
  }
}

void ThirdLookPlayerAnimator::PhysicsState(bool isSimulated) {
  _isPhysicsEnabled = isSimulated;
  _physicsTimeActivity = 0;
  for (const PlayerBone& bone : playerSceletonHierarchy->Bones()) {
    Rigidbody* const body = bone.attachedRigidbody.Get();
    if (!body) continue;
    body->maxDepenetrationVelocity = Configuration::MaxDepenetrationVelocity;
    body->angularDrag = 0.85f;  // limbs should not keep spinning
    body->SetKinematic(!isSimulated);
    body->WakeUp();
    if (Joint* const joint = body->GetComponent<Joint>()) joint->SetEnabled(isSimulated);
  }
}

void ThirdLookPlayerAnimator::ColliderState(bool isSolid) {
  for (const PlayerBone& bone : playerSceletonHierarchy->Bones()) {
    if (bone.collider) bone.collider->SetEnabled(isSolid);
  }
}

void ThirdLookPlayerAnimator::ResetRigPosition() {
  for (const BonePoseItem& rest : _defaultPose) {
    SceneObject& bone = *GetBodyPart(rest.boneType)->boneTransform;
    bone.SetLocalPosition(rest.localPosition);
    bone.SetLocalRotation(rest.localRotation);
  }
}

// --- Bones

SceneObject& ThirdLookPlayerAnimator::PlayerSkeletonTransfrom() const {
  return *GetBodyPart(HumanBone::Hips)->boneTransform;
}

BoneProportionsData* ThirdLookPlayerAnimator::TrySetProportionBySkinName(std::string_view skinSystemName) {
  const auto& proportions = Settings::Instance().SkinProportions;
  const auto found = proportions.find(StringHash(skinSystemName));
  BoneProportionsData* const own = found != proportions.end() ? found->second.Get() : nullptr;
  if (auto* const retargeting = GetComponent<RetargetingLayer>()) retargeting->SetRetargetingData(own);
  if (auto* const solver = GetComponent<IKLayer>()) solver->enableProccessGlobalOffsetsInternal = own;
  return own;
}

void ThirdLookPlayerAnimator::RecalculateJointAnchors() {
  for (const PlayerBone& bone : playerSceletonHierarchy->Bones()) {
    Joint* const joint = bone.boneTransform->GetComponent<Joint>();
    if (!joint || !joint->connectedBody) continue;
    joint->SetConnectedAnchor(joint->connectedBody->Owner().InverseTransformPoint(bone.boneTransform->Position()));
  }
}

ENGINE_DESCRIBE(BonePoseItem) {
  is.Fields<&BonePoseItem::boneType, &BonePoseItem::localPosition, &BonePoseItem::localRotation>();
}

ENGINE_DESCRIBE(ThirdLookPlayerAnimator) {
  using Self = ThirdLookPlayerAnimator;
  is.Base<BasePlayerAnimator>();
  is.Fields<&Self::PhysicsActiveTime, &Self::playerSceletonHierarchy, &Self::_defaultPose, &Self::_footstepAudioPlayer,
            &Self::_proceduralAnimationController>();
  is.Methods<&Self::FirstStepHandle, &Self::SecondStepHandle>();
}
