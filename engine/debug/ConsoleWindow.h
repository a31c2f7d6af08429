#pragma once

namespace engine {

// The user interface of the open console.
class ConsoleWindow {
 public:
  // Starts to record the log, so that the console can show its latest lines.
  static void KeepLog();
  // Call it inside an ImGui frame.
  static void Draw(float width, float height);
};

}  // namespace engine
