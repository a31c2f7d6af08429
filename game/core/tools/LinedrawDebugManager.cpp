/*
 * Collects coloured lines and counts down their remaining time.
 */
#include "game/core/tools/LinedrawDebugManager.h"

#include "engine/base/Time.h"

void LinedrawDebugManager::AddToDraw(const engine::Vec3& from, const engine::Vec3& to, const engine::Color& color) {
  // Checked before adding, so with a cap of 1000 the list can reach 1001 lines.
  if (static_cast<int>(_lines.size()) > LineCountCap) _lines.clear();
  _lines.push_back({{from, to}, color});
}

void LinedrawDebugManager::Draw() {
  std::erase_if(_lines, [](DebugSegmentLine& line) { return (line.VisibleTimeLeft -= engine::Time::Delta()) <= 0; });
}
