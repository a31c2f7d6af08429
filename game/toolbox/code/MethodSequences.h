#pragma once

#include <functional>
#include <vector>

#include "game/toolbox/code/BaseMethodSequence.h"

// A sequence whose steps all have the same type.
template <class Step>
class MethodSequenceOf : public BaseMethodSequence {
 public:
  MethodSequenceOf(engine::Component& holder, engine::Callback<> onStep, engine::Callback<> onEnd,
                   std::vector<Step> steps)
      : BaseMethodSequence(holder, std::move(onStep), std::move(onEnd)), _steps(std::move(steps)) {}

 protected:
  const std::vector<Step> _steps;
};

// Runs coroutines one after the other. Does not call `onStep`.
class MethodEnumeratorsSequence : public MethodSequenceOf<engine::Routine> {
 public:
  using MethodSequenceOf::MethodSequenceOf;

 private:
  engine::Routine OnProcess() override;
};

// Calls functions one after the other, each once per frame until it returns false.
class MethodLoopsSequence : public MethodSequenceOf<std::function<bool()>> {
 public:
  using MethodSequenceOf::MethodSequenceOf;

 private:
  engine::Routine OnProcess() override;
};

// Waits for conditions one after the other.
class MethodYieldsSequence : public MethodSequenceOf<engine::WaitUntil> {
 public:
  using MethodSequenceOf::MethodSequenceOf;

 private:
  engine::Routine OnProcess() override;
};
