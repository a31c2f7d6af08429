#include "game/toolbox/code/BaseMethodSequence.h"

using namespace engine;

void BaseMethodSequence::PlaySequence(bool forceRestart) {
  if (IsPlaying() && !forceRestart) return;
  StopSequence();
  // Steps without a wait end inside this call, and whoever hears of it may have started the next run.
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
