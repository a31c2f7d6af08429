/*
 * Holds the list of A/B tests and decides from a user id whether a player belongs to a test.
 * Instance loads the asset, and Initialize then replaces its tests with those of the config file,
 * if that can be read. SaveToJson writes the edited list to the same file, so the next Initialize
 * picks it up.
 */
#include "game/startup/services/ABTestManager.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/storage/Resources.h"

using namespace engine;

namespace {

constexpr const char* kConfigFile = "Streaming/ABTestsConfig";

struct ABTestsFile {
  // Stays empty if the file names no tests, and Initialize then keeps the asset's list. An empty
  // list in the file does replace it.
  std::optional<std::vector<ABTestSetting>> Tests;
  static void Describe(ClassBuilder<ABTestsFile>& is) { is.Fields<&ABTestsFile::Tests>(); }
};

// Removes each test that has the same key as an earlier one.
std::vector<ABTestSetting> Distinct(std::vector<ABTestSetting> tests) {
  std::set<std::string> keys;
  // insert reports false for a known key, so of the keys A, B, A the last one is removed.
  std::erase_if(tests, [&](const ABTestSetting& test) { return !keys.insert(test.Key).second; });
  return tests;
}

// Looks at the last decimal digit, and both ends count: 1237 gives 7, which is in 5 to 9.
bool EndsWithRange(int64_t userId, int fromInclusive, int toInclusive) {
  return userId % 10 >= fromInclusive && userId % 10 <= toInclusive;
}

}  // namespace

ENGINE_DESCRIBE(ABTestSetting) {
  is.Fields<&ABTestSetting::Key, &ABTestSetting::Enabled, &ABTestSetting::Filter>();
}

ENGINE_DESCRIBE(ABTestManager) {
  is.Fields<&ABTestManager::_tests>();
}

ABTestManager* ABTestManager::Instance() {
  static Ref<ABTestManager> instance;
  // Only a successful load is remembered. After a failure, the next call tries again.
  if (instance) return instance.Get();
  instance = Resources::Load<ABTestManager>("ABTestManager");
  if (instance) {
    instance->Initialize();
  } else {
    Log::Error("ABTestManager asset not found in Resources.");
  }
  return instance.Get();
}

void ABTestManager::Initialize() {
  std::string text;
  if (!Resources::ReadText(kConfigFile, text)) return;
  try {
    // The assignment comes after the parsing, so a damaged file leaves the current tests
    // unchanged.
    if (auto tests = FromJson<ABTestsFile>(text).Tests) _tests = Distinct(std::move(*tests));
  } catch (const JsonError& error) {
    Log::Error("[ABTestManager] {0}.json is damaged: {1}", kConfigFile, error.what());
  }
}

// The result points into _tests, so it must not be kept across a change of the list.
const ABTestSetting* ABTestManager::FindEnabled(std::string_view key) const {
  const auto test = std::ranges::find_if(_tests, [&](const auto& each) { return each.Enabled && each.Key == key; });
  return test == _tests.end() ? nullptr : &*test;
}

bool ABTestManager::IsInGroup(std::string_view key, int64_t userId) const {
  const ABTestSetting* const test = FindEnabled(key);
  return test && FilterApplies(test->Filter, userId);
}

bool ABTestManager::FilterApplies(ABTestFilterType filter, int64_t userId) {
  switch (filter) {
    case ABTestFilterType::EvenId:
      return userId % 2 == 0;
    case ABTestFilterType::OddId:
      // Compares with 0 because the remainder of a negative odd number is -1, not 1.
      return userId % 2 != 0;
    case ABTestFilterType::EndsWith_0_4:
      return EndsWithRange(userId, 0, 4);
    case ABTestFilterType::EndsWith_5_9:
      return EndsWithRange(userId, 5, 9);
    default:
      return false;
  }
}

void ABTestManager::RemoveTestAt(int index) {
  if (index >= 0 && index < std::ssize(_tests)) _tests.erase(_tests.begin() + index);
}

bool ABTestManager::SaveToJson() {
  _tests = Distinct(std::move(_tests));
  const std::filesystem::path path = std::filesystem::path(Resources::Root()) / Format("{0}.json", kConfigFile);
  std::error_code ignored;  // if this fails, writing the file below fails too
  std::filesystem::create_directories(path.parent_path(), ignored);
  std::ofstream file(path);
  file << ToJson(ABTestsFile{_tests}, JsonStyle::Pretty);
  // Closing writes out the buffered text, so that good() also reports errors of that last write.
  file.close();
  return file.good();
}
