#pragma once

#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "game/core/types/GameModes.h"

// Returns all modes that players can play, including modes that are added later.
inline std::vector<GameModeType> PlayedModes() {
  std::vector<GameModeType> modes;
  for (const GameModeFacts& facts : GameModeFacts::All()) {
    if (facts.IsPlayed()) modes.push_back(facts.mode);
  }
  return modes;
}

// Records all log lines as long as it exists.
class LoggedLines : public engine::Object {
 public:
  LoggedLines() { engine::Log::OnLine.Add(this, &LoggedLines::OnLine); }

  // Returns the lines of this log level since the last call, in order.
  std::vector<std::string> Take(engine::LogLevel level) {
    std::vector<std::string> texts;
    std::erase_if(_lines, [&](const engine::LogLine& line) {
      if (line.level == level) texts.push_back(line.text);
      return line.level == level;
    });
    return texts;
  }

 private:
  void OnLine(const engine::LogLine& line) { _lines.push_back(line); }
  std::vector<engine::LogLine> _lines;
};
