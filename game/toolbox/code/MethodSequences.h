#pragma once

#include <functional>
#include <vector>

#include "game/toolbox/code/BaseMethodSequence.h"

// A sequence whose steps are a list of one kind.
template <class Step>
class MethodSequenceOf : public BaseMethodSequence {
 public:
  MethodSequenceOf(engine::Component& holder, engine::Callback<> onStep, engine::Callback<> onEnd,
                   std::vector<Step> steps)
      : BaseMethodSequence(holder, std::move(onStep), std::move(onEnd)), _steps(std::move(steps)) {}

 protected:
  const std::vector<Step> _steps;
};

// Routines, each to its end. It tells of no single step.
class MethodEnumeratorsSequence : public MethodSequenceOf<engine::Routine> {
 public:
  using MethodSequenceOf::MethodSequenceOf;

 private:
  engine::Routine OnProcess() override;
};

// Functions, each called once a frame for as long as it answers true.
class MethodLoopsSequence : public MethodSequenceOf<std::function<bool()>> {
 public:
  using MethodSequenceOf::MethodSequenceOf;

 private:
  engine::Routine OnProcess() override;
};

// Conditions, each waited for.
class MethodYieldsSequence : public MethodSequenceOf<engine::WaitUntil> {
 public:
  using MethodSequenceOf::MethodSequenceOf;

 private:
  engine::Routine OnProcess() override;
};
