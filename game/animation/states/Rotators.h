#pragma once

#include "game/animation/states/IAnimatorController.h"

// Turns its object by so many degrees in every frame. An axis without a speed above 0 stays as it is.
class Rotator : public engine::Component {
 public:
  engine::Vec3 speedVector;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<Rotator>& is);

 private:
  engine::Vec3 _angles;
};

// Turns its object around its forward axis while an animator is inside a part of a state.
class AdvancedRotator : public engine::Component {
 public:
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<AdvancedRotator>& is);

 private:
  engine::Ref<IAnimatorControllerMono> animator;
  int activeLayer = 0;
  std::string stateName;
  float _rotateTimingMin = 0.01f, _rotateTimingMax = 0.91f;  // the part, in lengths of the state
  float _anglePerTime = 0.01f;                               // degrees over the whole part
};
