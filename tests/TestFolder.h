/*
 * Gives each instance a new folder on disk that lives as long as the object.
 */
#pragma once

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>
#include <system_error>

#include "engine/storage/Files.h"

// A temporary folder for a test. The destructor deletes it.
class TestFolder {
 public:
  TestFolder() = default;
  // A copy would share the path, and the first destructor would delete the folder under the other.
  TestFolder(const TestFolder&) = delete;
  ~TestFolder() { std::filesystem::remove_all(path); }

  std::string operator/(const std::string& name) const { return path / name; }
  // Also creates the folders above the file.
  void Write(const std::string& name, const std::string& text) const {
    std::filesystem::create_directories((path / name).parent_path());
    std::ofstream(path / name) << text;
  }
  std::string Read(const std::string& name) const { return engine::ReadFile(path / name); }

  const std::filesystem::path path = Make();

 private:
  static std::string Make() {
    std::string name = std::filesystem::temp_directory_path() / "test-XXXXXX";
    // mkdtemp creates the folder and replaces the six X in place, so name holds the real path
    // afterwards.
    if (!mkdtemp(name.data())) throw std::system_error(errno, std::generic_category(), name);
    return name;
  }
};
