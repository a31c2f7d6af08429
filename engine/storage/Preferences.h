#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// The player's stored settings: they outlive the process, a crash while saving included. A value is there for the next
// read at once; Save makes it last, and so does the next frame. Without Open, they live in memory.
class Preferences {
 public:
  // Makes the file and its folders where they are missing. ":memory:" for tests.
  static void Open(const std::string& file);
  static void Close();  // saves

  static bool Has(std::string_view key);
  // `otherwise` when the key is absent or holds another type.
  static int GetInt(std::string_view key, int otherwise = 0);
  static float GetFloat(std::string_view key, float otherwise = 0);
  static std::string GetString(std::string_view key, std::string_view otherwise = {});
  static void SetInt(std::string_view key, int value);
  static void SetFloat(std::string_view key, float value);
  static void SetString(std::string_view key, std::string_view value);
  static void Delete(std::string_view key);
  static void DeleteAll();
  static void Save();
  static std::vector<std::pair<std::string, std::string>> All();  // values as text, by key
};

// Login secrets, each stored for good when Set returns. Values are masked in the log from the moment they are known.
class Credentials {
 public:
  static void Open(const std::string& file);  // ":memory:" for tests
  static bool Has(std::string_view key);
  static std::string Get(std::string_view key);
  static void Set(std::string_view key, std::string_view value);
  static void Delete(std::string_view key);
  static void DeleteAll();
};

}  // namespace engine
