// Sends random messages to the client's listener. For each it must raise an event, or throw a WireError. The seeds are
// written by the test BattleRecords.DISABLED_WriteTheFuzzersSeeds.

#include "engine/scene/FrameLoop.h"
#include "game/net/realtime/Authentication.h"
#include "tests/game/net/battle/RecordingListener.h"

using namespace engine;

// The linker needs this function of the game. It is not used here, because no client signs in.
Dictionary AuthenticationTable() {
  return {};
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  static RecordingListener& listener = *new RecordingListener;
  Log::SetConsole(false);
  try {
    listener.Take({data, size});
  } catch (const WireError&) {
    return 0;
  }
  listener.heard.clear();
  FrameLoop::Step();  // runs queued tasks, which would otherwise pile up
  return 0;
}
