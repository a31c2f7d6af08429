/*
 * Runs a handler after a number of frames or seconds, as a coroutine started on this component.
 */
#include "game/battle/contracts/GameGlobalRoutineHost.h"

using namespace engine;

namespace {

// The handler is taken by value so that the coroutine owns it while suspended; a reference could
// dangle once the caller has returned.
Routine CallAfterFrames(int frameCount, Callback<> handler) {
  for (int i = 0; i < frameCount; ++i) co_await NextFrame();
  handler();
}

Routine CallAfterSeconds(float delay, Callback<> handler) {
  co_await WaitSeconds(delay);
  handler();
}

}  // namespace

ENGINE_DESCRIBE(GameGlobalRoutineHost) {}

RoutineHandle GameGlobalRoutineHost::WaitSomeFrames(int frameCount, Callback<> handler) {
  return StartRoutine(CallAfterFrames(frameCount, std::move(handler)));
}

RoutineHandle GameGlobalRoutineHost::WaitSomeSeconds(float delay, Callback<> handler) {
  return StartRoutine(CallAfterSeconds(delay, std::move(handler)));
}
