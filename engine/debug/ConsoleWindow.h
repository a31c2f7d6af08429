#pragma once

namespace engine {

// What the open console looks like.
class ConsoleWindow {
 public:
  // From now on the log's latest lines are there when the console opens.
  static void KeepLog();
  // Inside an ImGui frame.
  static void Draw(float width, float height);
};

}  // namespace engine
