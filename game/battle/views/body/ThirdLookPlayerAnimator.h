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

// How one bone lies at rest, within its parent.
struct BonePoseItem {
  engine::HumanBone boneType = engine::HumanBone::None;
  engine::Vec3 localPosition;
  engine::Quat localRotation;
  static void Describe(engine::ClassBuilder<BonePoseItem>& is);
};

// Moves the legs of a fighter by how he is moved, and lets him fall when he dies: he is either animated or a rag doll.
class ThirdLookPlayerAnimator : public BasePlayerAnimator {
 public:
  // For whoever builds a template, while the bones are at rest: notes them and the object's other components.
  void InitBonePose(FootstepAudioPlayer* footsteps);
  // The fighter's bones pass through the capsule that others bump into.
  void Init(engine::Collider* characterCollider);

  // --- moving
  void UpdateLegs(float seconds);  // when he has been put in another place, for the time since the last one
  void ProvideMotionState(const PlayerMotionState& state);
  void ResetCharacterSpeed();
  bool IsInMotion() const;

  // --- his lives
  void Resurect();  // animated again, and standing still
  void Show();      // every bone has its length, and can be hit
  void Hide();
  // The fighter falls as he was moving, and the impulse pushes this bone.
  void Kill(const engine::Vec3& shotImpulse, engine::HumanBone bodyPart);
  bool IsRagDoll() const { return _isPhysicsEnabled; }
  float PhysicsActiveTime = 5;  // seconds, after which he stays as he lies

  // --- his bones
  using BasePlayerAnimator::GetBodyPart;
  const PlayerBone* GetBodyPart(engine::HumanBone type) const override { return (*playerSceletonHierarchy)[type]; }
  engine::SceneObject& PlayerSkeletonTransfrom() const;  // the hips, which go with the rag doll
  // Null for a skin that has the usual ones.
  BoneProportionsData* TrySetProportionBySkinName(std::string_view skinSystemName);
  void RecalculateJointAnchors();  // to where the bones are now

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<ThirdLookPlayerAnimator>& is);

 protected:
  // Where his legs go, to his right and ahead: shares of the gait's top speed, each within -1..1.
  virtual engine::Vec2 Gait() const { return speedFilter.MoveVectorThreasholded(); }

  engine::Ref<LCMLayer> _lcmLayer;
  engine::Ref<LegsBodyDampLayer> _legBodyDampLayer;
  int _crouchedValue = -1;  // in the pose

 private:
  bool IsAtLadder() const;
  void DriveLocomotionLayer();
  void TellLocomotionLayer(const engine::Pose& pose);
  void PhysicsState(bool isSimulated);
  void ColliderState(bool isSolid);
  void ResetRigPosition();
  void UpdateRagDoll();
  void BuckleKnees();
  void Push(const PlayerBone& bone, const engine::Vec3& impulse);

  // The clips' events.
  void FirstStepHandle();
  void SecondStepHandle();
  void Step(bool isSecond);

  engine::Ref<PlayerSceleton> playerSceletonHierarchy;
  std::vector<BonePoseItem> _defaultPose;
  engine::Ref<FootstepAudioPlayer> _footstepAudioPlayer;
  engine::Ref<WeaponProceduralAnimationController> _proceduralAnimationController;
  int _airborneValue = -1;  // in the pose

  SpeedFilterSmooth speedFilter;
  bool _isPhysicsEnabled = false;
  float _physicsTimeActivity = 0;
  bool _isSecondStepNext = false;
};
