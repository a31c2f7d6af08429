#pragma once

#include <typeinfo>
#include <vector>

#include "engine/animation/Animator.h"
#include "game/animation/flow/FlowRig.h"

// This folder adapts a fighter's clips to the weapon, the view direction and the shots. First the clips of the legs
// pose the skeleton. Then each layer changes that pose or the targets of the limbs, and the last layer bends the limbs
// to their targets. templates/Fighter/AnimatedBody.json lists the layers in their order.

// Base class of the layers. Layers do not call each other: they share the pose and the rig.
class BaseAnimationFlowLayer : public engine::Component {
 public:
  float weight = 1;  // strength of the layer, 0 to 1; some layers ignore it
  static void Describe(engine::ClassBuilder<BaseAnimationFlowLayer>& is);

 protected:
  friend class AnimationFlowCore;

  // Called by AnimationFlowCore::DeployLayers. Layers look up their bones here, and declare the bones whose positions
  // they change.
  virtual void OnInitialize(engine::Pose&, const FlowRigStreamData&) {}
  // Called once a frame, but not while the pose is calculated. Layers raise their events here.
  virtual void UpdateLayerQueued() {}
  // Called in every frame before `Process`, even if no camera sees the fighter and `Process` is not called.
  virtual void Advance(float) {}
  // `deltaSeconds` is the time since the last pose.
  virtual void Process(engine::Pose& pose, FlowRigStreamData& rig, float deltaSeconds) = 0;
  virtual void DisableLayer() {}  // called by AnimationFlowCore::DisposeLayers
};

// Runs the layers on an animator's pose while this component is enabled. The layers need not be enabled themselves.
class AnimationFlowCore : public engine::Component, public engine::PoseLayer {
 public:
  // May only be changed while `IsDeployed` returns false.
  std::vector<engine::Ref<BaseAnimationFlowLayer>> animationFlowLayers;
  InverseKinematicsHandles rightIKSettings, leftIKSettings, rightLegIKSettings, leftLegIKSettings;
  LookEffectorHandle lookEffectorSettings;
  FlowCharacterSceletonData sceletonData;  // if empty, DeployLayers finds the bones by their names
  bool IsLateUpdate = false;               // true: the layers raise their events in OnLateFrame, not in OnFrame
  // Raised when the clips have made a pose, before the layers change it.
  engine::Event<const engine::Pose&> OnPoseBegun;

  // Returns the first layer of exactly this class, or null.
  template <class T>
  T* GetFlowLayer() const {
    return static_cast<T*>(FindLayer(typeid(T)));
  }

  // The pitch in degrees: down is positive. The getter returns 0 to 360.
  float UpDownRotation() const { return lookEffectorSettings.UpDownLocalRotation(); }
  void SetUpDownRotation(float degrees) { lookEffectorSettings.SetUpDownLocalRotation(degrees); }
  // Sets the optics of the held weapon. While the fighter aims through them, they are moved in front of the eye. Null
  // keeps the previous optics.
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
  bool _isDisposeOnDisable = true;  // false: disabling this component does not stop the layers
  FlowRigStreamData _streamRig;
  bool _isDeployed = false;
};
