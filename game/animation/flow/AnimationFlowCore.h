#pragma once

#include <typeinfo>
#include <vector>

#include "engine/animation/Animator.h"
#include "game/animation/flow/FlowRig.h"

// This folder fits what a fighter's clips say to his weapon, his look and his shots. The clips of his legs have posed
// him; then each of the layers changes that pose or the targets of his limbs, and the last one bends the limbs to them.
// templates/Fighter/AnimatedBody.json lists them in their order.

// One of these steps. No layer calls another: they share the pose and the rig.
class BaseAnimationFlowLayer : public engine::Component {
 public:
  float weight = 1;  // for those that blend
  static void Describe(engine::ClassBuilder<BaseAnimationFlowLayer>& is);

 protected:
  friend class AnimationFlowCore;

  // Called each time the core deploys: the place to look bones up, and to name those whose position is moved.
  virtual void OnInitialize(engine::Pose&, const FlowRigStreamData&) {}
  // Once a frame, outside the making of the pose: the place to raise events.
  virtual void UpdateLayerQueued() {}
  // Later in each frame, also when no pose is made, because nobody would see it.
  virtual void Advance(float) {}
  // The time counts from the last pose.
  virtual void Process(engine::Pose& pose, FlowRigStreamData& rig, float deltaSeconds) = 0;
  virtual void DisableLayer() {}  // when the core has stopped
};

// Runs the layers on an animator's pose while it is enabled, whether they are enabled themselves or not.
class AnimationFlowCore : public engine::Component, public engine::PoseLayer {
 public:
  std::vector<engine::Ref<BaseAnimationFlowLayer>> animationFlowLayers;  // changed only while it is not deployed
  InverseKinematicsHandles rightIKSettings, leftIKSettings, rightLegIKSettings, leftLegIKSettings;
  LookEffectorHandle lookEffectorSettings;
  FlowCharacterSceletonData sceletonData;  // left empty, the bones are found by their names
  bool IsLateUpdate = false;               // when the layers raise their events
  // The clips have made a pose, and the layers are about to change it.
  engine::Event<const engine::Pose&> OnPoseBegun;

  // The first of exactly this class, or null.
  template <class T>
  T* GetFlowLayer() const {
    return static_cast<T*>(FindLayer(typeid(T)));
  }

  // How he looks up or down: degrees, down is positive. It reads within 0..360.
  float UpDownRotation() const { return lookEffectorSettings.UpDownLocalRotation(); }
  void SetUpDownRotation(float degrees) { lookEffectorSettings.SetUpDownLocalRotation(degrees); }
  // What of the held weapon comes before the eye when he aims through optics. Null changes nothing.
  void SetOpticsTransform(engine::SceneObject* optics);

  void DeployLayers();
  void DisposeLayers();
  bool IsDeployed() const { return _isDeployed; }

  void OnEnable() override { DeployLayers(); }
  void OnFrame() override;
  void OnLateFrame() override;
  void OnDisable() override;
  void OnDestroy() override { DisposeLayers(); }
  static void Describe(engine::ClassBuilder<AnimationFlowCore>& is);

 private:
  BaseAnimationFlowLayer* FindLayer(const std::type_info& type) const;
  void InitStreamData(engine::Pose& pose);
  void UpdateLayerQueue();
  void Advance(float deltaSeconds) override;
  void Process(engine::Pose& pose, float deltaSeconds) override;

  engine::Ref<engine::Animator> _animator;
  bool _isDisposeOnDisable = true;  // else the layers go on posing him
  FlowRigStreamData _streamRig;
  bool _isDeployed = false;
};
