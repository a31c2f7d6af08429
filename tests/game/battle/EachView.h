#pragma once

#include "tests/game/battle/ClientBattleTest.h"

// The two kinds of player's body: first person, and over the shoulder.
inline const auto kEachView = testing::Bool();
inline std::string NameOfView(const testing::TestParamInfo<bool>& info) {
  return info.param ? "OverHisShoulder" : "ThroughHisEyes";
}

// Runs the tests of a fixture once in first person and once over the shoulder.
//
//   class Bombs : public WithEachView<ClientBattleTest> {};
//   INSTANTIATE_TEST_SUITE_P(Seen, Bombs, kEachView, &NameOfView);
template <class Fixture>
class WithEachView : public Fixture, public testing::WithParamInterface<bool> {
 protected:
  WithEachView() { engine::Console::Run(engine::Format("TopDownBody = {0}", IsOverShoulder())); }
  static bool IsOverShoulder() { return GetParam(); }
};
