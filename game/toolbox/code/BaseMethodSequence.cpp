#include "game/toolbox/code/BaseMethodSequence.h"

using namespace engine;

void BaseMethodSequence::PlaySequence(bool forceRestart) {
  if (IsPlaying() && !forceRestart) return;
  StopSequence();
  // Steps without waiting times end during this call, and a handler may have started the next run by then.
  if (const RoutineHandle run = _holder->StartRoutine(Run()); run.IsRunning()) _sequenceRoutine = run;
}

void BaseMethodSequence::StopSequence() {
  std::exchange(_sequenceRoutine, {}).Stop();
}

Routine BaseMethodSequence::Run() {
  co_await OnProcess();
  _sequenceRoutine = {};
  _onEndSequence();
}
