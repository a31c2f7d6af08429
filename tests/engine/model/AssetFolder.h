#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/scene/FrameLoop.h"
#include "engine/storage/Resources.h"

// A test that writes the assets that it needs, and hears of errors in the log.
struct AssetFolder : testing::Test, engine::Object {
  AssetFolder() {
    char name[] = "/tmp/assets-XXXXXX";
    folder = mkdtemp(name);
    engine::Resources::SetRoot(folder);
    engine::Log::OnLine.Add(this, &AssetFolder::OnLine);
  }
  ~AssetFolder() override {
    engine::FrameLoop::Shutdown();
    engine::Resources::SetRoot("");
    std::filesystem::remove_all(folder);
  }

  void Write(const std::string& name, const std::string& text) {
    const std::filesystem::path file = folder / name;
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file) << text;
    // The file system's clock is too coarse to tell two writes apart.
    std::filesystem::last_write_time(file, std::filesystem::last_write_time(file) + std::chrono::seconds(++writes));
  }
  void OnLine(const engine::LogLine& line) {
    if (line.level != engine::LogLevel::Log) errors += line.text + "\n";
  }

  std::filesystem::path folder;
  std::string errors;
  int writes = 0;
};

#define EXPECT_NEAR_VEC(a, ...) EXPECT_LT(engine::Distance(a, engine::Vec3(__VA_ARGS__)), 2e-3f) << (a).ToString()
