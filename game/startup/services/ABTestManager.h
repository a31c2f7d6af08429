#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

// This folder has the services that start with the game: A/B tests, notifications, logs and reports, and wrappers of
// external services.

// Selects the players of a test by their user id.
ENGINE_ENUM(ABTestFilterType, int32_t, None, EvenId, OddId, EndsWith_0_4, EndsWith_5_9, Custom);

struct ABTestSetting {
  std::string Key;
  bool Enabled = false;
  ABTestFilterType Filter = ABTestFilterType::None;
  static void Describe(engine::ClassBuilder<ABTestSetting>& is);
};

// Shows a feature to a part of the players. The tests are defined in assets/ABTestManager.json, or in
// assets/Streaming/ABTestsConfig.json, which replaces it if it exists.
class ABTestManager : public engine::Asset {
 public:
  static ABTestManager* Instance();  // logs an error and returns null if the asset is missing
  void Initialize();                 // reads the file again

  bool IsEnabled(std::string_view key) const { return FindEnabled(key); }
  bool IsInGroup(std::string_view key, int64_t userId) const;
  static bool FilterApplies(ABTestFilterType filter, int64_t userId);

  // For editing the tests.
  const std::vector<ABTestSetting>& Tests() const { return _tests; }
  void RemoveTestAt(int index);
  bool SaveToJson();

  static void Describe(engine::ClassBuilder<ABTestManager>& is);

 private:
  const ABTestSetting* FindEnabled(std::string_view key) const;

  std::vector<ABTestSetting> _tests;
};
