#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/Component.h"

// A fixed sequence of steps that runs over several frames, as a routine of its holder.
class BaseMethodSequence : public engine::Object {
 public:
  BaseMethodSequence(engine::Component& holder, engine::Callback<> onStep, engine::Callback<> onEnd)
      : OnSequenceStep(std::move(onStep)), _holder(&holder), _onEndSequence(std::move(onEnd)) {}

  // One that runs goes on, unless it is to start over.
  void PlaySequence(bool forceRestart);
  void StopSequence();  // nobody hears of this end
  bool IsPlaying() const { return _sequenceRoutine.IsRunning(); }

 protected:
  virtual engine::Routine OnProcess() = 0;  // the steps
  const engine::Callback<> OnSequenceStep;  // for them to call after each

 private:
  engine::Routine Run();

  engine::Ref<engine::Component> _holder;
  engine::Callback<> _onEndSequence;
  engine::RoutineHandle _sequenceRoutine;
};
