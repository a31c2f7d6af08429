/*
 * Works through the steps of a sequence strictly in order within one coroutine, so a step that
 * never finishes holds up the later ones.
 */
#include "game/toolbox/code/MethodSequences.h"

using namespace engine;

Routine MethodEnumeratorsSequence::OnProcess() {
  for (const Routine& step : _steps) co_await step;
}

Routine MethodLoopsSequence::OnProcess() {
  for (const std::function<bool()>& step : _steps) {
    while (step()) co_await NextFrame();
    OnSequenceStep();
  }
}

Routine MethodYieldsSequence::OnProcess() {
  for (const WaitUntil& step : _steps) {
    co_await step;
    OnSequenceStep();
  }
}
