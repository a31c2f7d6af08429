/*
 * Declares two singletons, one that outlives scene loads and one that goes with its scene, and
 * follows them through creation, a scene load and quitting. The log shows the order: creation is
 * reported before initialisation.
 */
#include "game/core/singletons/SceneSingleton.h"

#include <gtest/gtest.h>

#include "engine/scene/Scenes.h"
#include "tests/game/Support.h"

using namespace engine;

namespace {

struct Manager : SceneSingleton<Manager> {
  bool hadInstance = false;
  void InitializeSingleton() override {
    // The base runs first; afterwards the instance must already be known, so that code called
    // during initialisation finds it.
    SceneSingleton::InitializeSingleton();
    hadInstance = HasInstance();
  }
};
struct SceneManager : SceneSingletonDestroyable<SceneManager> {};

}  // namespace

TEST(SceneSingleton, IsMadeOnceAndSurvivesSceneLoads) {
  LoggedLines log;
  EXPECT_FALSE(Manager::HasInstance());
  Manager& manager = Manager::Instance();
  EXPECT_TRUE(manager.hadInstance);
  EXPECT_EQ(manager.Owner().Name(), "Manager");
  SceneManager::Instance();
  EXPECT_EQ(log.Take(LogLevel::Log),
            (std::vector<std::string>{"[SceneSingleton] Created new singleton! Manager",
                                      "[SceneSingleton.InitializeSingleton] Manager",
                                      "[SceneSingletonDestroyable] Created new singleton! SceneManager",
                                      "[SceneSingletonDestroyable.InitializeSingleton] SceneManager"}));

  Scenes::Load("Elsewhere");
  EXPECT_EQ(&Manager::Instance(), &manager);
  // Asked through HasInstance, because Instance() would create a new one.
  EXPECT_FALSE(SceneManager::HasInstance());
}

TEST(SceneSingleton, IsAbsentWhileTheAppQuits) {
  Manager::Instance();
  FrameLoop::Quit();
  // The manager survives scene loads, but not the end of the app.
  EXPECT_FALSE(Manager::HasInstance());
}
