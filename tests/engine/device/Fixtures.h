#pragma once

#include <chrono>
#include <filesystem>
#include <fstream>
#include <functional>
#include <sstream>
#include <string>
#include <thread>

#include "engine/base/TaskQueue.h"

// A folder of this test's own.
class TestFolder {
 public:
  TestFolder() : _path(std::filesystem::temp_directory_path() / ("device-" + std::to_string(getpid()))) {
    std::filesystem::create_directories(_path);
  }
  ~TestFolder() { std::filesystem::remove_all(_path); }
  std::string operator/(const std::string& name) const { return (_path / name).string(); }

  void Write(const std::string& name, const std::string& text) const { std::ofstream(*this / name) << text; }
  std::string Read(const std::string& name) const {
    std::stringstream text;
    text << std::ifstream(*this / name).rdbuf();
    return text.str();
  }
  // Puts a program on the search path that writes its arguments, one a line, into "<name>.args".
  void PretendProgram(const std::string& name) const {
    Write(name, "#!/bin/sh\nprintf '%s\\n' \"$@\" > '" + *this / name + ".new'\nmv '" + *this / name + ".new' '" +
                    *this / name + ".args'\n");
    std::filesystem::permissions(*this / name, std::filesystem::perms::owner_all);
    setenv("PATH", ((*this / "") + ":" + getenv("PATH")).c_str(), 1);
  }

 private:
  std::filesystem::path _path;
};

// Runs frames until the condition holds; false when it does not within some seconds.
inline bool RunUntil(const std::function<bool()>& condition) {
  for (int i = 0; i < 2000 && !condition(); ++i) {
    engine::TaskQueue::RunPosted();
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
  return condition();
}
