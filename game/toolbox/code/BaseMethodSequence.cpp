#include "game/toolbox/code/BaseMethodSequence.h"

using namespace engine;

void BaseMethodSequence::PlaySequence(bool forceRestart) {
  if (IsPlaying() && !forceRestart) return;
  StopSequence();
  // A sequence without waiting times ends during StartRoutine. Its end handler may have started the next run, whose
  // handle must not be overwritten.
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
