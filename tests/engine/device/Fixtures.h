#pragma once

#include <chrono>
#include <filesystem>
#include <functional>
#include <string>
#include <thread>

#include "engine/base/TaskQueue.h"
#include "tests/TestFolder.h"

// Creates a program on the search path that writes its arguments into "<name>.args", one on each line.
inline void PretendProgram(const TestFolder& folder, const std::string& name) {
  const std::string file = folder / name;
  folder.Write(name,
               "#!/bin/sh\nprintf '%s\\n' \"$@\" > '" + file + ".new'\nmv '" + file + ".new' '" + file + ".args'\n");
  std::filesystem::permissions(file, std::filesystem::perms::owner_all);
  setenv("PATH", (folder.path.string() + ":" + getenv("PATH")).c_str(), 1);
}

// Runs frames until the condition is true. Returns false if that takes more than a few seconds.
inline bool RunUntil(const std::function<bool()>& condition) {
  for (int i = 0; i < 2000 && !condition(); ++i) {
    engine::TaskQueue::RunPosted();
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
  return condition();
}
