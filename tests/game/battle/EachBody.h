#pragma once

#include "tests/game/battle/Fight.h"

// The player's bodies: through his own eyes, and over his shoulder.
inline const auto kEachBody = testing::Bool();
inline std::string NameOfBody(const testing::TestParamInfo<bool>& info) {
  return info.param ? "OverHisShoulder" : "ThroughHisEyes";
}

// A fixture whose tests the player goes through with each of them.
//
//   class Bombs : public WithEachBody<Fight> {};
//   INSTANTIATE_TEST_SUITE_P(Seen, Bombs, kEachBody, &NameOfBody);
template <class Fixture>
class WithEachBody : public Fixture, public testing::WithParamInterface<bool> {
 protected:
  WithEachBody() { engine::Console::Run(engine::Format("TopDownBody = {0}", IsOverShoulder())); }
  static bool IsOverShoulder() { return GetParam(); }
};
