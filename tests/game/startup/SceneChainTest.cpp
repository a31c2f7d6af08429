#include <gtest/gtest.h>

#include <thread>

#include "engine/base/Time.h"
#include "engine/storage/Preferences.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/profile/user/LocalUser.h"
#include "game/startup/AsyncTasksManager.h"
#include "tests/game/profile/Profile.h"

using namespace engine;

TEST(CustomSceneManager, LoadsAScenAndTellsWhoAsked) {
  Preferences::Open(":memory:");
  std::vector<std::string> steps;
  const Object listener;
  CustomSceneManager::OnSceneChange.Add(&listener, [&](const std::string& name) { steps.push_back("to " + name); });
  CustomSceneManager::OnSceneFullyLoaded.Add(&listener,
                                             [&](const std::string& name) { steps.push_back("in " + name); });

  CustomSceneManager::LoadScene("LumenMenu",
                                {&listener, [&](const Scene& scene) { steps.push_back("loaded " + scene.name); }});
  CustomSceneManager::LoadScene("");
  EXPECT_EQ(steps, (std::vector<std::string>{"to LumenMenu", "loaded LumenMenu", "in LumenMenu"}));
  EXPECT_EQ(Time::TargetFrameRate(), 30);
  OptionsManager::FpsLimit.Set(120);
  EXPECT_EQ(Time::TargetFrameRate(), 30);  // the frame rate limit only applies to battles
  CustomSceneManager::LoadScene("Harbor");
  EXPECT_EQ(Time::TargetFrameRate(), 120);
}

TEST(CustomSceneManager, WhatARoomForbidsIsFreeAgainInTheMenu) {
  Preferences::Open(":memory:");
  OptionsManager::EnableAutoshot.Set(true);
  OptionsManager::AutoSwitchWeapon.Set(true);
  Configuration::CanUserChangeAutoShot = Configuration::CanUserChangeWeaponAutoSwitch = false;
  CustomSceneManager::LoadScene("Harbor");
  EXPECT_FALSE(OptionsManager::EnableAutoshot() || OptionsManager::AutoSwitchWeapon());
  CustomSceneManager::LoadScene("LumenMenu");
  EXPECT_TRUE(OptionsManager::EnableAutoshot() && OptionsManager::AutoSwitchWeapon());
}

TEST(CustomSceneManager, ARestartForgetsThePlayer) {
  Preferences::Open(":memory:");
  GiveProfile(R"({"info":{"u_id":7}})");
  CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Full, "test");
  EXPECT_EQ(LocalUser::UserID(), -1);
  EXPECT_EQ(CustomSceneManager::CurrentScene().name, "FirstLoadingPerfomance");
}

TEST(AsyncTasksManager, TakesOneTaskAFrameFromAnyThread) {
  AsyncTasksManager::Instance();
  std::string done;
  std::thread([&] {
    AsyncTasksManager::ExecuteOnLumenThread({kNoOwner, [&] { done += "a"; }});
    AsyncTasksManager::ExecuteOnLumenThread({kNoOwner, [&] { throw std::runtime_error("a task fails"); }});
    AsyncTasksManager::ExecuteOnLumenThread({kNoOwner, [&] { done += "c"; }});
  }).join();
  FrameLoop::Run(0.9f);
  EXPECT_EQ(done, "");  // an idle queue is only checked once a second
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return done == "a"; }, 0.2f));
  FrameLoop::Step();
  EXPECT_EQ(done, "a");
  FrameLoop::Step();
  EXPECT_EQ(done, "ac");

  FrameLoop::Quit();
  AsyncTasksManager::ExecuteOnLumenThread({kNoOwner, [&] { done += "d"; }});
  FrameLoop::Run(2);
  EXPECT_EQ(done, "ac");
}
