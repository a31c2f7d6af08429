/*
 * Counts shown adverts against a limit.
 */
#include "game/platform/ADSSource.h"

#include "engine/base/Format.h"

using namespace engine;

std::string ADSLimit::ToString() const {
  return Format("cur:{0} max:{1}", CurrentCount, MaxCount);
}

// Overrides call this to spend one use: at 5 of 5 it returns false and leaves SrcZone unchanged.
bool ADSSource::Show(ADSType type) {
  if (!Limit.Can()) return false;
  SrcZone = Format("{0:D}", type);
  Limit.Use();
  return true;
}

std::string ADSSource::ToString() const {
  return Format("[{0}] {1} Limit:{2}", TypeName(), SrcType, Limit);
}
