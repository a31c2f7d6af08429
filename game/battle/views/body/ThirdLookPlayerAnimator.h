#pragma once

#include <vector>

#include "game/battle/views/body/BasePlayerAnimator.h"
#include "game/battle/views/body/SpeedFilterSmooth.h"

class BoneProportionsData;
class FootstepAudioPlayer;
class LCMLayer;
class LegsBodyDampLayer;
class WeaponProceduralAnimationController;
struct PlayerMotionState;

// The rest pose of one bone, relative to its parent.
struct BonePoseItem {
  engine::HumanBone boneType = engine::HumanBone::None;
  engine::Vec3 localPosition;
  engine::Quat localRotation;
  static void Describe(engine::ClassBuilder<BonePoseItem>& is);
};

// Animates the legs of a fighter according to the movement. When the fighter dies, the body becomes a ragdoll.
class ThirdLookPlayerAnimator : public BasePlayerAnimator {
 public:
  // For code that builds templates. Call it while the bones are at rest, because it stores their pose. It also finds
  // the other components on the object.
  void InitBonePose(FootstepAudioPlayer* footsteps);
  // `characterCollider`: the capsule that others collide with. The fighter's bones ignore it.
  void Init(engine::Collider* characterCollider);

  // --- Movement
  void UpdateLegs(float seconds);  // call it after moving the fighter; `seconds`: time since the last call
  void ProvideMotionState(const PlayerMotionState& state);
  void ResetCharacterSpeed();
  bool IsInMotion() const;
  float crouchStateProgress() const;  // 0: standing; 1: crouching

  // --- Life cycle
  void Resurect();  // ends the ragdoll, and animates the fighter standing still
  void Show();      // resets the bones, and lets shots hit them
  void Hide();
  // Turns the body into a ragdoll, which keeps part of the fighter's velocity. `shotImpulse` pushes the bone
  // `bodyPart`.
  void Kill(const engine::Vec3& shotImpulse, engine::HumanBone bodyPart);
  bool IsRagDoll() const { return _isPhysicsEnabled; }
  float PhysicsActiveTime = 5;  // seconds; then the ragdoll stops moving

  // --- Bones
  using BasePlayerAnimator::GetBodyPart;
  const PlayerBone* GetBodyPart(engine::HumanBone type) const override { return (*playerSceletonHierarchy)[type]; }
  engine::SceneObject& PlayerSkeletonTransfrom() const;  // the hips, which move with the ragdoll
  // Null if the skin has the default proportions.
  BoneProportionsData* TrySetProportionBySkinName(std::string_view skinSystemName);
  void RecalculateJointAnchors();  // moves the anchors of the ragdoll's joints to the bones

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<ThirdLookPlayerAnimator>& is);

 protected:
  // Movement to the right and forward, relative to the gait's top speed. Each is within -1 to 1.
  virtual engine::Vec2 Gait() const { return speedFilter.MoveVectorThreasholded(); }

  engine::Ref<LCMLayer> _lcmLayer;
  engine::Ref<LegsBodyDampLayer> _legBodyDampLayer;

 private:
  bool IsAtLadder() const;
  void DriveLocomotionLayer();
  void UpdateLocomotionWeights(const engine::Pose& pose);
  void PhysicsState(bool isSimulated);
  void ColliderState(bool isSolid);
  void ResetRigPosition();
  void UpdateRagDoll();
  void BuckleKnees();
  void Push(const PlayerBone& bone, const engine::Vec3& impulse);

  // Animation events.
  void FirstStepHandle();
  void SecondStepHandle();
  void Step(bool isSecond);

  engine::Ref<PlayerSceleton> playerSceletonHierarchy;
  std::vector<BonePoseItem> _defaultPose;
  engine::Ref<FootstepAudioPlayer> _footstepAudioPlayer;
  engine::Ref<WeaponProceduralAnimationController> _proceduralAnimationController;
  // Indices, in the pose, of the values for crouching and for being in the air.
  int _crouchedValue = -1, _airborneValue = -1;

  SpeedFilterSmooth speedFilter;
  bool _isPhysicsEnabled = false;
  float _physicsTimeActivity = 0;
  bool _isSecondStepNext = false;
};
