#pragma once

#include "engine/base/Curve.h"
#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/flow/data/AnimationData.h"

struct SpineRotationConstraintSetting {
  ConstraintSetting Head, Neck, Ribcage, Spine2, Spine1;
  static void Describe(engine::ClassBuilder<SpineRotationConstraintSetting>& is);
};

// How much an arm's targets follow the look.
struct IKTransformConstraintSetting {
  AxisWeight effectorPosition = AxisWeight::one(), effectorRotation = AxisWeight::one(),
             hintPosition = AxisWeight::one();
  static void Describe(engine::ClassBuilder<IKTransformConstraintSetting>& is);
};

// Bends spine and head towards where he looks, and swings the hands' targets around the neck with it. Only while he
// aims do they also turn. Its weight only switches it on.
class LookLayer : public BaseAnimationFlowLayer {
 public:
  SpineRotationConstraintSetting spineConstraintSettings;
  IKTransformConstraintSetting rightIKConstraintSettings, leftIKConstraintSettings;

  void SetAimState(bool isAim) { _isAim = isAim; }
  // The held item's; null keeps the last one.
  void SetBendAnimationOffsetData(AnimationData* data);

  // Through optics, both hands bring those before the eye in place of following the look.
  void SetOpticState(bool isOptic) { _isOptic = isOptic; }
  void SetZoomProgress(float progress) { _opticsTargetingProgress = opticsModelTargetingCurve.Evaluate(progress); }
  engine::Curve opticsModelTargetingCurve = engine::Curve::EaseInOut(0, 0, 1, 1);

  static void Describe(engine::ClassBuilder<LookLayer>& is);

 private:
  // The offsets for the side to which he looks, and how far towards that side's end.
  struct Pitch {
    const AimState& state;
    float share;
    engine::Quat Of(const engine::Quat& offset) const;
  };

  void Process(engine::Pose& pose, FlowRigStreamData& rig, float deltaSeconds) override;
  void SolveSpine(engine::Pose& pose, const FlowRigStreamData& rig, const Pitch& pitch) const;
  void SolveEffectors(engine::Pose& pose, FlowRigStreamData& rig, const AimingData& settings, const Pitch& pitch,
                      bool isAim) const;
  void SolveOptics(engine::Pose& pose, const FlowRigStreamData& rig) const;

  engine::Ref<AnimationData> _animationData;
  bool _isAim = false, _isOptic = false;
  float _opticsTargetingProgress = 1;
};
