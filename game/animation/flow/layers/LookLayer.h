#pragma once

#include "engine/base/Curve.h"
#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/flow/data/AnimationData.h"

struct SpineRotationConstraintSetting {
  ConstraintSetting Head, Neck, Ribcage, Spine2, Spine1;
  static void Describe(engine::ClassBuilder<SpineRotationConstraintSetting>& is);
};

// How much an arm's targets follow the view direction.
struct IKTransformConstraintSetting {
  AxisWeight effectorPosition = AxisWeight::one(), effectorRotation = AxisWeight::one(),
             hintPosition = AxisWeight::one();
  static void Describe(engine::ClassBuilder<IKTransformConstraintSetting>& is);
};

// Bends spine and head towards the view direction, and moves the hands' targets around the neck accordingly. The
// targets are also rotated, but only while aiming. `weight` only switches the layer on or off.
class LookLayer : public BaseAnimationFlowLayer {
 public:
  SpineRotationConstraintSetting spineConstraintSettings;
  IKTransformConstraintSetting rightIKConstraintSettings, leftIKConstraintSettings;

  void SetAimState(bool isAim) { _isAim = isAim; }
  // `data` belongs to the held item. Null keeps the previous data.
  void SetBendAnimationOffsetData(AnimationData* data);

  // While aiming through optics, the hands move the optics in front of the eye instead of following the view direction.
  void SetOpticState(bool isOptic) { _isOptic = isOptic; }
  void SetZoomProgress(float progress) { _opticsTargetingProgress = opticsModelTargetingCurve.Evaluate(progress); }
  engine::Curve opticsModelTargetingCurve = engine::Curve::EaseInOut(0, 0, 1, 1);

  static void Describe(engine::ClassBuilder<LookLayer>& is);

 private:
  // The offsets for looking up or down, and the fraction of them that applies.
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
