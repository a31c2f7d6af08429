// This folder creates the whole figure of a fighter, which represents other fighters, and the local player seen over
// the shoulder.

#include "engine/audio/AudioSource.h"
#include "engine/effects/BlobShadow.h"
#include "engine/effects/EffectTexture.h"
#include "engine/model/ModelInstance.h"
#include "engine/scene/Template.h"
#include "engine/storage/Resources.h"
#include "game/animation/rig/BoneShaker.h"
#include "game/animation/weapon/ThirdLookControllers.h"
#include "game/assets/audio/AudioPlayers.h"
#include "game/battle/contracts/AssistTarget.h"
#include "game/battle/hands/carried/WeaponEffectController.h"
#include "game/battle/players/remote/ThirdLookBattlePlayerHandsContainer.h"
#include "game/battle/views/body/BotColdWeaponAnimationsController.h"
#include "game/battle/views/body/ThirdLookPlayerAnimator.h"
#include "game/battle/views/body/ThirdLookWeaponAnimatorV2.h"
#include "game/battle/views/body/WeaponProceduralAnimationController.h"
#include "game/battle/views/wear/NearFading.h"
#include "game/battle/views/wear/PlayerAppearance.h"
#include "game/battle/views/wear/RespawnShaderAnimator.h"
#include "game/battle/weapons/PlayerBodyPart.h"

using namespace engine;

namespace {

// A capsule along a bone. Shots hit it while the fighter lives, and it becomes part of the ragdoll after the death. The
// limits are rotations from the rest pose, in degrees. In this pose the limbs hang down, so a positive rotation around
// x bends the upper body forwards and swings a limb back.
struct RagdollPart {
  HumanBone bone, hangsOn;
  PlayerHitZone zone;
  Vec3 center;
  float radius, height;  // metres
  float mass;            // kilograms
  Vec3 lowLimits, highLimits;
};

std::span<const RagdollPart> RagdollParts() {
  using enum HumanBone;
  using enum PlayerHitZone;
  // clang-format off
  static constexpr RagdollPart kParts[] = {
      {Hips,          None,          NUTS,       {0, -0.03f, 0.01f},  0.16f,  0.32f, 14,   {}, {}},
      {Spine,         Hips,          BASE,       {0, 0.09f, 0.005f},  0.17f,  0.34f, 12,   {-15, -25, -15}, {40, 25, 15}},
      {UpperChest,    Spine,         BASE,       {0, 0.03f, 0},       0.185f, 0.37f, 16,   {-20, -30, -15}, {35, 30, 15}},
      {Head,          UpperChest,    HEAD,       {0, 0.09f, 0.012f},  0.125f, 0.3f,  5,    {-45, -60, -30}, {45, 60, 30}},
      {LeftUpperArm,  UpperChest,    LEFT_HAND,  {0, -0.125f, 0},     0.075f, 0.39f, 3,    {-140, -80, -85}, {45, 80, 25}},
      {RightUpperArm, UpperChest,    RIGHT_HAND, {0, -0.125f, 0},     0.075f, 0.39f, 3,    {-140, -80, -25}, {45, 80, 85}},
      {LeftLowerArm,  LeftUpperArm,  LEFT_HAND,  {0, -0.18f, 0},      0.06f,  0.42f, 2.2f, {-140, -10, -5}, {0, 10, 5}},
      {RightLowerArm, RightUpperArm, RIGHT_HAND, {0, -0.18f, 0},      0.06f,  0.42f, 2.2f, {-140, -10, -5}, {0, 10, 5}},
      {LeftUpperLeg,  Hips,          LEFT_LEG,   {0, -0.23f, 0},      0.105f, 0.5f,  8,    {-95, -30, -40}, {25, 30, 8}},
      {RightUpperLeg, Hips,          RIGHT_LEG,  {0, -0.23f, 0},      0.105f, 0.5f,  8,    {-95, -30, -8}, {25, 30, 40}},
      {LeftLowerLeg,  LeftUpperLeg,  LEFT_LEG,   {0, -0.19f, 0},      0.085f, 0.5f,  5,    {4, -5, -3}, {140, 5, 3}},
      {RightLowerLeg, RightUpperLeg, RIGHT_LEG,  {0, -0.19f, 0},      0.085f, 0.5f,  5,    {4, -5, -3}, {140, 5, 3}},
  };
  // clang-format on
  return kParts;
}

// The reaction of a bone to a hit: the degrees by which it turns away from the shot, and how many of its parents turn
// with it. Limbs have negative angles, because they hang down from their joints, while all other bones stand on theirs.
struct Flinch {
  HumanBone bone;
  float degrees;
  int parents;
};
constexpr Flinch kFlinches[] = {{HumanBone::Hips, 4, 0},           {HumanBone::Chest, 13, 1},
                                {HumanBone::Head, 20, 2},          {HumanBone::LeftUpperArm, -9, 0},
                                {HumanBone::RightUpperArm, -9, 0}, {HumanBone::LeftUpperLeg, -11, 0},
                                {HumanBone::RightUpperLeg, -11, 0}};

// Adds everything that a fighter's figure needs to the animated body: animation, hit colliders, clothing, sounds and
// effects.
class FigureTemplate {
 public:
  // `bodyPart` is the component that identifies the owner of a hit collider. The local player and other fighters have
  // different ones.
  FigureTemplate(SceneObject& root, const ClassInfo& bodyPart)
      : _root(root), _model(*root.GetComponent<ModelInstance>()), _bodyPart(bodyPart) {
    AddRagdoll();
    AddFlinches();
    AddAssistTargets();
    AddWear();
    AddShadow();
    AddDrivers();
    AddHands();
    AddSounds();
  }

 private:
  SceneObject& Bone(HumanBone bone) const { return *_model.FindBone(bone); }

  static SceneObject& AddChild(SceneObject& parent, std::string_view name, const Vec3& position) {
    SceneObject& child = SceneObject::Create(name, &parent);
    child.SetLocalPosition(position);
    return child;
  }

  void MarkAsBodyPart(SceneObject& bone, PlayerHitZone zone) const {
    bone.SetTag("PlayerCollider");
    static_cast<BasePlayerBodyPart&>(*bone.AddComponent(_bodyPart)).SetHitZone(zone);
  }

  void AddRagdoll() {
    constexpr float kReach = 1.5f;  // from the hips to the toes or a raised hand
    Bone(HumanBone::Hips).AddComponent<LimbCluster>().radius = kReach;
    for (const RagdollPart& part : RagdollParts()) {
      SceneObject& bone = Bone(part.bone);
      bone.AddComponent<CapsuleCollider>().SetCapsule(part.center, part.radius, part.height);
      MarkAsBodyPart(bone, part.zone);
      Rigidbody& body = bone.AddComponent<Rigidbody>();
      body.mass = part.mass;
      body.drag = 0.1f;
      body.friction = 0.9f;
      body.interpolates = true;
      body.SetKinematic(true);
      if (part.hangsOn == HumanBone::None) continue;
      Joint& joint = bone.AddComponent<Joint>();
      joint.connectedBody = Bone(part.hangsOn).GetComponent<Rigidbody>();
      joint.restAngles = Vec3();
      joint.lowLimits = part.lowLimits;
      joint.highLimits = part.highLimits;
    }
    for (const auto& [foot, zone] : {std::pair{HumanBone::LeftFoot, PlayerHitZone::LEFT_LEG},
                                     std::pair{HumanBone::RightFoot, PlayerHitZone::RIGHT_LEG}}) {
      Bone(foot).AddComponent<BoxCollider>().SetBox({0, -0.04f, 0.06f}, {0.11f, 0.1f, 0.28f});
      MarkAsBodyPart(Bone(foot), zone);
    }
    _root.AddComponent<PlayerSceleton>().InitAllBones();
  }

  void AddFlinches() {
    for (const Flinch& flinch : kFlinches) {
      Bone(flinch.bone).AddComponent<BoneTransformWeight>();
      BoneShaker& shaker = Bone(flinch.bone).AddComponent<BoneShaker>();
      shaker.shakePower = flinch.degrees;
      shaker.involvedParentsLevel = flinch.parents;
      shaker.compensationPrecision = 0;
      shaker.shakeSpeed = 0.34f;
      shaker.returnSpeed = 0.075f;
    }
  }

  void AddAssistTargets() {
    const auto add = [&](HumanBone bone, float height, BodyTargetType type) {
      AddChild(Bone(bone), Format("Target{0}", type), {0, height, 0}).AddComponent<AssistTarget>().BodyTargetType =
          type;
    };
    add(HumanBone::Hips, -0.03f, BodyTargetType::Nuts);
    add(HumanBone::UpperChest, 0, BodyTargetType::Body);
    add(HumanBone::Head, 0.09f, BodyTargetType::Head);
  }

  void AddWear() {
    ThirdLookWearSlotsControler& slots = _root.AddComponent<ThirdLookWearSlotsControler>();
    slots.hasRimLight = true;
    slots.InitHolders();
    _root.AddComponent<ThirdLookWearController>();
    _root.AddComponent<PlayerAppearance>();
    _root.AddComponent<RespawnShaderAnimator>();
    _root.AddComponent<NearFading>();
  }

  // Adds a dark spot on the ground below the figure. It is a child of the hips, so that it stays with the body when the
  // fighter falls.
  void AddShadow() {
    BlobShadow& shadow = AddChild(Bone(HumanBone::Hips), "Shadow", {}).AddComponent<BlobShadow>();
    shadow.picture = Resources::Load<EffectTexture>("Effects/Blob");
    shadow.size = 1.5f;
    shadow.caster = &_root;
  }

  void AddDrivers() {
    _root.AddComponent<WeaponProceduralAnimationController>();
    _root.AddComponent<ThirdLookWeaponAnimatorV2>();
    _root.AddComponent<ThirdLookPlayerAnimator>().InitBonePose(
        &AddSource(_root, "Footsteps", 2, 28).Owner().AddComponent<FootstepAudioPlayer>());
  }

  void AddHands() {
    _root.AddComponent<ThirdLookBattlePlayerHandsContainer>().InitContainers();
    _root.AddComponent<WeaponEffectController>();
    _root.AddComponent<BotColdWeaponAnimationsController>();
  }

  void AddSounds() {
    AddSource(Bone(HumanBone::UpperChest), "Audio", 6, 160);
    AddSource(Bone(HumanBone::Head), "Speaker", 4, 45).Owner().AddComponent<VoiceAudioPlayer>();
    AudioSource& flamer = AddSource(Bone(HumanBone::UpperChest), "FlamerAudio", 5, 60);
    flamer.isLooping = true;
    _root.GetComponent<ThirdLookWeaponAnimatorV2>()->_flamerShotAudioSource = &flamer;
  }

  // Adds a child object with a sound source of its own, because components such as FootstepAudioPlayer set the pitch
  // and volume of the source on their object.
  static AudioSource& AddSource(SceneObject& parent, std::string_view name, float metresAtFullVolume,
                                float metresHeard) {
    AudioSource& source = AddChild(parent, name, {}).AddComponent<AudioSource>();
    source.isInWorld = true;
    source.playsOnWake = false;
    source.minDistance = metresAtFullVolume;
    source.maxDistance = metresHeard;
    return source;
  }

  SceneObject& _root;
  const ModelInstance& _model;
  const ClassInfo& _bodyPart;
};

// Registers the figure as a template. Other templates that start with a copy of it can refer to its parts.
void DefineFigure(std::string_view path, const ClassInfo& bodyPart) {
  Templates::Define(path, [type = &bodyPart](SceneObject& holder) {
    SceneObject& figure = *Templates::Instantiate("Fighter/AnimatedBody", &holder);
    figure.SetName("Figure");
    FigureTemplate(figure, *type);
    ThirdLookControllers::Preload();
  });
}

[[maybe_unused]] const bool areFiguresDefined = (DefineFigure("Fighter/Others", ClassOf<ThirdLookPlayerBodyPart>()),
                                                 DefineFigure("Fighter/Own", ClassOf<TopDownPlayerBodyPart>()), true);

}  // namespace
