#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/utils/RangeData.h"

// Turns the object `_target` with a viewer's model. Drags change the wanted angles, and the object turns smoothly
// towards them while this component is enabled. All angles are local to the object, in degrees.
class View3DRotator : public engine::Component {
 public:
  void AddVelocity(float addY, float addX);  // call it for each drag event
  void SetTarget(float y, float x, float z);
  void ResetVelocity();  // stops the movement at the current angles
  engine::Vec3 WantedAngles() const { return {_x.angle, _y.angle, _z.angle}; }

  // Whether drags turn the model around this axis.
  void SetXModifyState(bool isOn) { _x.isModifyEnabled = isOn; }
  void SetYModifyState(bool isOn) { _y.isModifyEnabled = isOn; }

  // A limit has no effect until it is switched on.
  void SetXAngleLimit(float from, float to) { _x.limit = {from, to}; }
  void SetYAngleLimit(float from, float to) { _y.limit = {from, to}; }
  void SetZAngleLimit(float from, float to) { _z.limit = {from, to}; }
  void SetXAngleLimitState(bool isOn) { _x.SetLimitState(isOn); }
  void SetYAngleLimitState(bool isOn) { _y.SetLimitState(isOn); }
  void SetZAngleLimitState(bool isOn) { _z.SetLimitState(isOn); }

  void OnEnable() override { ResetVelocity(); }
  void OnDisable() override { ResetVelocity(); }
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<View3DRotator>& is);

 private:
  struct Axis {
    void Want(float degrees);
    void SetLimitState(bool isOn);
    void StayAt(float current, float middleWithoutLimits);

    bool isModifyEnabled = false, isLimitsEnabled = false;
    float angle = 0;
    RangeData<float> limit;
  };

  engine::Ref<engine::SceneObject> _target;
  float _lerpSpeed = 4;                                  // fraction of the remaining angle per second
  float _yMaxVelocityValue = 9, _xMaxVelocityValue = 4;  // maximum degrees per drag event at 60 frames per second
  Axis _x, _y{.isModifyEnabled = true}, _z;
};
