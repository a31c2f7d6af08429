#include "engine/animation/Animator.h"
#include "engine/render/Renderer.h"
#include "engine/render/Visual.h"
#include "game/profile/items/Card.h"
#include "game/records/CatalogueRecords.h"
#include "game/toolbox/animation/PhysicsTweens.h"
#include "game/uikit/MainSceneGui.h"
#include "game/uikit/views/CardItemV2.h"
#include "game/uikit/views/FreeGoldItemViewV2.h"
#include "tests/engine/model/AssetFolder.h"
#include "tests/game/uikit/KitTest.h"

using namespace engine;

namespace {

using SceneHelpers = KitTest;
using AnimatedViews = AssetFolder;

struct EndCounter : Component {
  int ends = 0;
  void OnEnd() { ++ends; }
  static void Describe(ClassBuilder<EndCounter>& is);
};
ENGINE_DESCRIBE(EndCounter) {
  is.Methods<&EndCounter::OnEnd>();
}

}  // namespace

TEST_F(SceneHelpers, BackgroundsGrowToCoverAWideScreen) {
  Renderer::Resize(2340, 1080);
  FrameLoop::Step();
  EXPECT_NEAR(UiRect::Of(Show(R"({ "size": 1000, "ScaleBackgroundUgui": {} })")).Width(), 1218.75f, 0.01f);
  EXPECT_NEAR(Show(R"({ "ScaleSpriteRendererBackground": {} })").LocalScale().y, 1.21875f, 1e-5f);
  Renderer::Resize(1600, 900);
}

TEST_F(SceneHelpers, GrainTurnsByQuartersInItsOwnOrder) {
  const SceneObject& grain = Show(R"({ "size": 100, "NoiseScript": {} })");
  for (const float degrees : {90, 0, 270, 180, 90}) {
    FrameLoop::Step(0.06f);
    EXPECT_NEAR(std::remainder(grain.LocalEulerAngles().z - degrees, 360), 0, 0.01f);
  }
}

TEST_F(SceneHelpers, TheBattlesDisplaysGoTogetherAndTheRootEndsWithTheGame) {
  MainSceneGui& gui = *MainSceneGui::Instance();
  const Ref<SceneObject> loaded = gui.LoadHUDGameObject(Templates::Load("Kit/Clock")),
                         own = &SceneObject::Create("Own");
  EXPECT_EQ(gui.LoadHUDGameObject(nullptr), nullptr);
  gui.AddHUDGameObject(*own);
  Scenes::Load("Elsewhere");
  EXPECT_TRUE(loaded && !own);
  gui.DestroyHUD();
  FrameLoop::Step();
  EXPECT_TRUE(!loaded && gui.HUDObjects().empty());
  FrameLoop::Quit();
  SceneObject::DestroyNow(&gui.Owner());
  EXPECT_EQ(MainSceneGui::Instance(), nullptr);
}

TEST_F(SceneHelpers, ALockedCardIsNeitherClickedNorChosen) {
  Card card(JSON_Card{.i = 4, .ord = 2});
  card.IsNewlyAdded = true;
  auto& view = Piece<CardItemV2>("Kit/PlayerCard");
  view.InitCallbacks([](CardItemV2& clicked) { clicked.Select(); });
  for (const bool canSelect : {false, true}) {
    view.Fill(card, canSelect);
    Click(view);
    view.Select();
    EXPECT_EQ(Part<UiRect>(view, "Selected").Owner().IsActive(), canSelect);
    EXPECT_EQ(Part<UiRect>(view, "New").Owner().IsActive(), !canSelect);
  }
}

TEST_F(SceneHelpers, FreeGoldRestsOnlyWhileItsButtonShows) {
  auto& offer = Piece<FreeGoldItemViewV2>("Kit/FreeGold");
  Button& watch = Part<Button>(offer, "Watch");
  offer.SetFreeGoldState(true);
  offer.SetFreeGoldState(false);
  EXPECT_FALSE(watch.IsInteractable());
  watch.Owner().SetActive(false);
  offer.SetFreeGoldState(false);
  EXPECT_TRUE(watch.IsInteractable());
}

TEST_F(SceneHelpers, AThingInTheWorldFades) {
  SceneObject& thing = SceneObject::Create("Thing");
  Visual& visual = SceneObject::Create("Part", &thing).AddComponent<MeshRenderer>();
  auto& fade = thing.AddComponent<AlphaTween>();
  fade.Launch(0.3f, 0.3f, 1);
  EXPECT_TRUE(fade.Finished());
  EXPECT_EQ(visual.OwnMaterial().MainColor().a, 0.3f);
  fade.Launch(1, 0, 1, true);
  FrameLoop::Run(1.1f);
  EXPECT_EQ(visual.OwnMaterial().MainColor().a, 0);
}

TEST_F(AnimatedViews, TheEndOfAStateCallsWhatTheTemplateNames) {
  Write("Reveal.json", R"({ "class": "AnimatorController", "layers": [{ "name": "Base", "states": [
    { "name": "Opening", "behaviours": [{ "class": "BaseStateHandler" }] }, { "name": "Open" }] }] })");
  SceneObject& view =
      SceneObject::Clone(*Ref(Templates::Read(R"({ "Animator": { "controller": "Reveal" }, "EndCounter": {},
    "GUIAnimatorHandler": { "animator": ".", "OnAnimationStateEnd": [{ "target": ".:EndCounter", "method": "OnEnd" }] } })",
                                              "View")));
  FrameLoop::Run(0.2f);
  EXPECT_EQ(view.GetComponent<EndCounter>()->ends, 0);
  view.GetComponent<Animator>()->Play("Open");
  FrameLoop::Run(0.2f);
  EXPECT_EQ(view.GetComponent<EndCounter>()->ends, 1);
}
