#include <gtest/gtest.h>

#include "game/core/GameIdentity.h"

namespace {

// Every test of the game runs in a program that knows which game it is.
class GameSetup : public testing::Environment {
  void SetUp() override { engine::App::Start(GameIdentity()); }
};
[[maybe_unused]] const testing::Environment* const setup = testing::AddGlobalTestEnvironment(new GameSetup);

}  // namespace
