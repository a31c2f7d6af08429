#pragma once

#include "game/animation/states/IAnimatorController.h"

// Rotates its object steadily. An axis whose speed is not above 0 is not changed.
class Rotator : public engine::Component {
 public:
  engine::Vec3 speedVector;  // degrees in 1/60 second
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<Rotator>& is);

 private:
  engine::Vec3 _angles;
};

// Rotates its object around its forward axis during a part of an animator state.
class AdvancedRotator : public engine::Component {
 public:
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<AdvancedRotator>& is);

 private:
  engine::Ref<IAnimatorControllerMono> animator;
  int activeLayer = 0;
  std::string stateName;
  // Normalised time of the state at which the rotation starts and ends.
  float _rotateTimingMin = 0.01f, _rotateTimingMax = 0.91f;
  float _anglePerTime = 0.01f;  // degrees from the start to the end of the rotation
};
