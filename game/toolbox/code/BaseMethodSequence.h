#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/Component.h"

// A fixed sequence of steps that runs as a coroutine of its holder.
class BaseMethodSequence : public engine::Object {
 public:
  BaseMethodSequence(engine::Component& holder, engine::Callback<> onStep, engine::Callback<> onEnd)
      : OnSequenceStep(std::move(onStep)), _holder(&holder), _onEndSequence(std::move(onEnd)) {}

  // Starts the sequence. If it is already running, it continues unless `forceRestart` is true.
  void PlaySequence(bool forceRestart);
  void StopSequence();  // does not call any handlers
  bool IsPlaying() const { return _sequenceRoutine.IsRunning(); }

 protected:
  virtual engine::Routine OnProcess() = 0;  // implements the steps
  const engine::Callback<> OnSequenceStep;  // must be called by OnProcess after each step

 private:
  engine::Routine Run();

  engine::Ref<engine::Component> _holder;
  engine::Callback<> _onEndSequence;
  engine::RoutineHandle _sequenceRoutine;
};
