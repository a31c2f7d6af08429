#pragma once

#include "tests/game/battle/ClientBattleTest.h"

// The player's bodies: through his own eyes, and over his shoulder.
inline const auto kEachView = testing::Bool();
inline std::string NameOfView(const testing::TestParamInfo<bool>& info) {
  return info.param ? "OverHisShoulder" : "ThroughHisEyes";
}

// A fixture whose tests the player goes through with each of them.
//
//   class Bombs : public WithEachView<ClientBattleTest> {};
//   INSTANTIATE_TEST_SUITE_P(Seen, Bombs, kEachView, &NameOfView);
template <class Fixture>
class WithEachView : public Fixture, public testing::WithParamInterface<bool> {
 protected:
  WithEachView() { engine::Console::Run(engine::Format("TopDownBody = {0}", IsOverShoulder())); }
  static bool IsOverShoulder() { return GetParam(); }
};
