#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// The player's stored settings. A crash does not lose what has been saved. A new value can be read at once; it is saved
// in the next frame, or by Save. Without Open, the settings only exist in memory.
class Preferences {
 public:
  // Creates the file and its folders if they are missing. Tests use ":memory:".
  static void Open(const std::string& file);
  static void Close();  // saves all changes first

  static bool Has(std::string_view key);
  // The getters return `otherwise` if the key is missing, or if its value has another type.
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

// Login secrets. A change is on the disk when the call returns. The log masks the values.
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
