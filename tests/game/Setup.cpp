#include <gtest/gtest.h>

#include "game/core/GameIdentity.h"

namespace {

// Sets the game's identity, which all tests need.
class GameSetup : public testing::Environment {
  void SetUp() override { engine::App::Start(GameIdentity()); }
};
[[maybe_unused]] const testing::Environment* const setup = testing::AddGlobalTestEnvironment(new GameSetup);

}  // namespace
