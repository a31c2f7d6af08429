#pragma once

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/scene/FrameLoop.h"
#include "engine/storage/Resources.h"
#include "tests/TestFolder.h"

// A fixture for tests that write their own assets. It collects the errors from the log.
struct AssetFolder : testing::Test, engine::Object {
  AssetFolder() {
    engine::Resources::SetRoot(folder);
    engine::Log::OnLine.Add(this, &AssetFolder::OnLine);
  }
  ~AssetFolder() override {
    engine::FrameLoop::Shutdown();
    engine::Resources::SetRoot("");
  }

  void Write(const std::string& name, const std::string& text) {
    const std::filesystem::path file = folder / name;
    files.Write(name, text);
    // Sets different times, because the clock of the file system is too coarse for two writes in succession.
    std::filesystem::last_write_time(file, std::filesystem::last_write_time(file) + std::chrono::seconds(++writes));
  }
  void OnLine(const engine::LogLine& line) {
    if (line.level != engine::LogLevel::Log) errors += line.text + "\n";
  }

  const TestFolder files;
  const std::filesystem::path folder = files.path;
  std::string errors;
  int writes = 0;
};

#define EXPECT_NEAR_VEC(a, ...) EXPECT_LT(engine::Distance(a, engine::Vec3(__VA_ARGS__)), 2e-3f) << (a).ToString()
