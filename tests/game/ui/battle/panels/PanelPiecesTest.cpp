#include <gtest/gtest.h>

#include "engine/render/Camera.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/FrameLoop.h"
#include "game/ui/battle/panels/scores/HUDScoresDeathmatchV2.h"
#include "game/ui/battle/world/info/ThirdLookCombatUnitInfoPanel.h"
#include "game/ui/battle/world/pointers/HUDPointerControllers.h"
#include "game/ui/battle/world/pointers/PlantPointPointers.h"
#include "game/uikit/MainSceneGui.h"
#include "tests/game/ui/battle/Display.h"

using namespace engine;
using display::Part;

namespace {

template <class T>
T& OnScreen(std::string_view path) {
  T& piece = *Templates::Instantiate(path, &MainSceneGui::Instance()->HUDContainer())->GetComponent<T>();
  Canvas::UpdateAll();
  return piece;
}

SceneObject& ThingAt(const Vec3& place) {
  SceneObject& thing = SceneObject::Create("Thing");
  thing.SetPosition(place);
  return thing;
}

}  // namespace

TEST(PanelPieces, TheTwoClocks) {
  auto& scores = OnScreen<BaseHUDScoresV2>("Battle/Panels/TeamScores");
  const Text& time = *Part(scores.Owner(), "Time").GetComponent<Text>();
  scores.FillTime(3725);
  EXPECT_EQ(time.GetText(), "02:05");
  scores.FillRoundTime(119);
  EXPECT_EQ(time.GetText(), "01 : 59");
  scores.FillRoundTime(-3);
  EXPECT_EQ(time.GetText(), "00 : 00");
}

TEST(PanelPieces, TheSkullsOfTheGunGameLightAndGoOutWithTheStage) {
  auto& scores = OnScreen<HUDScoresGunGame>("Battle/Panels/GunGameScores");
  const auto lit = [&] {
    return std::ranges::count_if(std::array{"First", "Second"},
                                 [&](auto skull) { return display::VisibleAlpha(Part(scores.Owner(), skull)) > 0.5f; });
  };
  const std::vector<int> ladder(10);
  for (int stage = 1; stage <= 2; ++stage) {
    scores.OnPlayerKillsChanged();
    FrameLoop::Run(0.5f);
    EXPECT_EQ(lit(), 1);
    scores.OnPlayerWpnDataChanged(stage, ladder);
    FrameLoop::Run(0.4f);
    EXPECT_EQ(lit(), 2);
    FrameLoop::Run(0.4f);
    EXPECT_EQ(lit(), 0);
  }
  EXPECT_EQ(display::Words(Part(scores.Owner(), "Score")), "3/10");
  scores.OnPlayerWpnDataChanged(9, ladder);
  EXPECT_EQ(Part(scores.Owner(), "Caption").GetComponent<LocalisedText>()->Term(), "Battlescreens/txtFinal");
  EXPECT_FALSE(Part(scores.Owner(), "Second").IsActive());
}

TEST(PanelPieces, APointerWaitsAtTheEdgeOnItsTargetsSide) {
  auto& grenades = OnScreen<HUDGrenadePointerControllerV2>("Battle/World/GrenadePointers");
  ThingAt({}).AddComponent<Camera>();
  const Vec2 edge = UiRect::Of(grenades.Owner()).Size() * 0.3f;
  const struct {
    Vec3 target;
    bool isVisible;
    Vec2 place, arrow;
  } cases[] = {{{0, 0, 10}, true, {0, 0}},
               {{10, 0, 1}, false, {edge.x, 0}, {1, 0}},
               {{-1, 0, -10}, false, {-edge.x, 0}, {-1, 0}},
               {{0, 10, 5}, false, {0, edge.y}, {0, 1}}};
  for (const auto& test : cases) {
    SCOPED_TRACE(test.target.ToString());
    grenades.AddPointer(1, ThingAt(test.target), "Frag", 0);
    FrameLoop::Step();
    const HUDUIPointerToWorldV2& pointer = *grenades.FindPointer(1);
    EXPECT_EQ(pointer.IsVisible(), test.isVisible);
    EXPECT_NEAR(pointer.Owner().LocalPosition().x, test.place.x, 0.1f);
    EXPECT_NEAR(pointer.Owner().LocalPosition().y, test.place.y, 35);  // drawn slightly above the target
    const Vec3 arrow = Part(pointer.Owner(), "Arrow").Up();
    if (!test.isVisible) EXPECT_LT(Distance(Vec2{arrow.x, arrow.y}, test.arrow), 0.01f);
  }
}

TEST(PanelPieces, ALateWordAboutAGrenadeLeavesTheNextOnesPointerAlone) {
  auto& grenades = OnScreen<HUDGrenadePointerControllerV2>("Battle/World/GrenadePointers");
  ThingAt({}).AddComponent<Camera>();
  grenades.AddPointer(1, ThingAt({0, 0, 5}), "Frag", 0);
  const HUDUIPointerToWorldV2* const pointer = grenades.FindPointer(1);
  grenades.FreePointer(1);
  grenades.AddPointer(2, ThingAt({0, 0, 5}), "Frag", 0.3f);
  ASSERT_EQ(grenades.FindPointer(2), pointer);
  grenades.DisablePointer(1);
  grenades.FreePointer(1);
  FrameLoop::Run(0.25f);
  EXPECT_EQ(display::VisibleAlpha(pointer->Owner()), 0);
  FrameLoop::Run(0.1f);
  EXPECT_EQ(display::VisibleAlpha(pointer->Owner()), 1);
}

TEST(PanelPieces, WhoeverStandsOnARoofOverAControlPointIsNotInIt) {
  auto& points = OnScreen<ControlPointPointerController>("Battle/World/ControlPointers");
  SceneObject& eyes = ThingAt({});
  eyes.AddComponent<Camera>();
  points.AddPointer(0, ThingAt({}), 0, 3.5f);
  for (const auto& [feet, isInside] :
       {std::pair(Vec3{3, 0, 0}, true), {Vec3{4, 0, 0}, false}, {Vec3{3, 6, 0}, false}}) {
    eyes.SetPosition(feet + Vec3::Up() * 1.65f);
    FrameLoop::Step();
    EXPECT_EQ(points.FindPointer(0)->Owner().LocalScale().x > 1, isInside) << feet.ToString();
  }
}

TEST(PanelPieces, BarsAndSignsOverAHeadCloseTheirGaps) {
  auto& panel = *Templates::Instantiate("Battle/World/FighterInfo")->GetComponent<ThirdLookBattlePlayerInfoPanel>();
  const auto placeOf = [&](const char* part) { return Part(panel.Owner(), part).LocalPosition(); };
  panel.SetArmor(1, true);
  panel.SetTotalVisibility(true);
  EXPECT_FALSE(Part(panel.Owner(), "Armor").IsActive()) << "It was hit while nobody saw it";

  panel.SetArmor(0.5f, true);
  EXPECT_FLOAT_EQ(placeOf("Armor").y, 0.02f);
  EXPECT_EQ(std::ranges::count_if(Part(panel.Owner(), "Armor").GetComponentsInChildren<SpriteRenderer>(),
                                  &Component::IsEnabled),
            4);
  panel.SetHP(0, true);
  EXPECT_FLOAT_EQ(placeOf("Armor").y, 0.06f);

  panel.ShowBlindIndicator(50);
  panel.ShowBombPlantingIndicator(5000, 5000);
  panel.ShowBombDefusingIndicator(5000, 5000);
  EXPECT_FLOAT_EQ(placeOf("Blind").x, -0.157142f);
  EXPECT_FLOAT_EQ(placeOf("Defusing").x, 0.157142f);
  panel.HideBlindIndicator();
  panel.HideBombPlantingIndicator();
  EXPECT_FLOAT_EQ(placeOf("Defusing").x, 0);
}
