#pragma once

#include <vector>

#include "game/core/utils/SegmentLine.h"

struct DebugSegmentLine {
  SegmentLine line;
  engine::Color color;
  float VisibleTimeLeft = 45;  // seconds
};

// Stores debug lines of the battle's geometry for testers, until they expire. The game does not use it yet.
class LinedrawDebugManager {
 public:
  bool IsDrawOnlyForLocalPlayer = false;  // to be checked by the code that draws the lines
  int LineCountCap = 1000;                // if there are more lines, all of them are removed

  const std::vector<DebugSegmentLine>& Lines() const { return _lines; }  // oldest first
  void AddToDraw(const engine::Vec3& from, const engine::Vec3& to, const engine::Color& color);
  void Draw();  // call once a frame: removes expired lines
  void Clear() { _lines.clear(); }

 private:
  std::vector<DebugSegmentLine> _lines;
};
