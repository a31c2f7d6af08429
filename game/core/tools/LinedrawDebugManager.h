#pragma once

// Not in use yet: for testers.

#include <vector>

#include "game/core/utils/SegmentLine.h"

struct DebugSegmentLine {
  SegmentLine line;
  engine::Color color;
  float VisibleTimeLeft = 45;  // seconds
};

// Keeps lines for whoever wants to look at the battle's geometry, until they fade.
class LinedrawDebugManager {
 public:
  bool IsDrawOnlyForLocalPlayer = false;  // a wish to the view
  int LineCountCap = 1000;                // with more than that, all go at once

  const std::vector<DebugSegmentLine>& Lines() const { return _lines; }  // oldest first
  void AddToDraw(const engine::Vec3& from, const engine::Vec3& to, const engine::Color& color);
  void Draw();  // once a frame: the lines grow older
  void Clear() { _lines.clear(); }

 private:
  std::vector<DebugSegmentLine> _lines;
};
