/*
 * Exercises four separate helpers: an options file in XML, fading debug lines, a bounded register
 * of shots, and a tool that saves, resets and copies component fields. Each test builds the files
 * or scene objects it needs itself.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/render/Camera.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "engine/storage/Resources.h"
#include "game/core/tools/BuildOptionsManager.h"
#include "game/core/tools/DebugLocalPlayerShotRegister.h"
#include "game/core/tools/LinedrawDebugManager.h"
#include "game/core/tools/ReflectionHelper.h"
#include "tests/TestFolder.h"
#include "tests/game/Support.h"

using namespace engine;
using testing::HasSubstr;

TEST(BuildOptionsManager, KeepsOneLineAnOption) {
  const TestFolder folder;
  // The root must be set before the first option is written, because the file is created below it.
  Resources::SetRoot(folder / "assets");
  LoggedLines log;
  EXPECT_FALSE(BuildOptionsManager::IsFileExists());
  // A missing file throws, whereas a file without the key only returns false and logs an error.
  EXPECT_THROW(BuildOptionsManager::ValidateXMLFile(), std::exception);
  BuildOptionsManager::SetIsBuildMadeForHuawei(false);
  EXPECT_FALSE(BuildOptionsManager::ValidateXMLFile());
  EXPECT_EQ(log.Take(LogLevel::Error),
            std::vector<std::string>{"[BuildOptionsManager.ValidateXMLFile] Has no base64PublicKey node!"});
  BuildOptionsManager::SetEncryptedPublicKey("old");
  BuildOptionsManager::SetIsBuildMadeForHuawei(true);
  // Setting an option again replaces its line, so "old" and the first 0 are gone and the lines
  // keep the order in which they were first written. Characters with a meaning in XML are escaped.
  BuildOptionsManager::SetEncryptedPublicKey("MIIB+<&/==");
  EXPECT_TRUE(BuildOptionsManager::ValidateXMLFile());

  EXPECT_EQ(folder.Read("assets/StreamingAssets/buildUsedOptions.xml"),
            R"(<?xml version="1.0" encoding="UTF-8"?>
<resources>
  <string name="isBuildMadeForHuawei">1</string>
  <string name="base64PublicKey">MIIB+&lt;&amp;/==</string>
</resources>
)");
}

TEST(LinedrawDebugManager, LinesFade) {
  LinedrawDebugManager lines;
  const auto draw = [&](float seconds) {
    FrameLoop::Step(seconds);
    lines.Draw();
  };
  lines.AddToDraw({}, Vec3::Up(), {});
  draw(0.3f);
  // This line is one step of 0.3 seconds younger than the first. After the loop, some 45 seconds
  // long, the older one has expired and only this one is left.
  lines.AddToDraw({}, Vec3::Right(), {});
  for (float time = 0.3f; time < 45.1f; time += 0.3f) draw(0.3f);
  ASSERT_EQ(lines.Lines().size(), 1u);
  EXPECT_EQ(lines.Lines()[0].line.to, Vec3::Right());
  for (int i = 0; i < 1000; ++i) lines.AddToDraw({}, {}, {});
  // The surviving line and 1000 new ones still fit. The next one clears the list and is then alone
  // in it.
  EXPECT_EQ(lines.Lines().size(), 1001u);
  lines.AddToDraw({}, {}, {});
  EXPECT_EQ(lines.Lines().size(), 1u);
}

TEST(DebugLocalPlayerShotRegister, KeepsTheFirstOrTheLastShots) {
  using Register = DebugLocalPlayerShotRegister;
  Collider& wall = SceneObject::Create("Wall").AddComponent<BoxCollider>();
  // The first hit has no collider, so it must be skipped: the register lists only the wall.
  const std::array hits{RaycastHit{}, RaycastHit{.collider = &wall}};
  const auto shoot = [&](int count) {
    // The x coordinate carries the number of the shot, which shows below which shots were kept.
    for (int i = 0; i < count; ++i) Register::RegistrateShot({static_cast<float>(i), 0, 0}, nullptr, hits);
  };
  shoot(130);
  // Of 130 shots the first 120 are kept, numbers 0 to 119, and the last ten are dropped.
  EXPECT_EQ(Register::Count(), 120);
  EXPECT_EQ(Register::GetReg(119)->originPosition.x, 119);
  EXPECT_EQ(Register::GetReg(0)->_targetTransforms, std::vector<Ref<SceneObject>>{&wall.Owner()});
  EXPECT_EQ(Register::GetReg(-1), nullptr);
  EXPECT_EQ(Register::GetReg(120), nullptr);
  Register::enableCyclicShotRegData = true;
  shoot(5);
  // In cyclic mode new shots push out the oldest, and index 0 remains the oldest one kept: five
  // more shots remove 0 to 4, so it holds 5 and the last index holds the new shot 4.
  EXPECT_EQ(Register::GetReg(0)->originPosition.x, 5);
  EXPECT_EQ(Register::GetReg(119)->originPosition.x, 4);
}

TEST(ReflectionHelper, TriesOtherValuesAndPutsTheOldOnesBack) {
  Camera& camera = SceneObject::Create("Eye").AddComponent<Camera>();
  Camera& other = SceneObject::Create("Other").AddComponent<Camera>();
  camera.fieldOfView = 20;
  other.fieldOfView = 30;
  // Resetting remembers the current fields before it writes the defaults. The values are kept per
  // component, so loading gives 20 and 30 back to the right cameras.
  ReflectionHelper::ResetComponent(camera);
  ReflectionHelper::ResetComponents(other.Owner());
  EXPECT_EQ(camera.fieldOfView, 60);
  ReflectionHelper::LoadComponent(camera);
  ReflectionHelper::LoadComponent(other);
  EXPECT_EQ(camera.fieldOfView, 20);
  EXPECT_EQ(other.fieldOfView, 30);
  ReflectionHelper::CopyComponent(camera, other.Owner());
  // The copy is added as a second camera, behind the one already there.
  EXPECT_EQ(other.Owner().GetComponents<Camera>().at(1)->fieldOfView, 20);
  EXPECT_THAT(ReflectionHelper::GetInfoAboutAllComponents(camera.Owner()), HasSubstr("Eye: [Camera] fieldOfView=20"));
}
