/*
 * Takes the loading window through the stages of joining a battle: searching, waiting for players,
 * battle found, map loading. The fixture loads the window's scene, hands it two cancel callbacks
 * that write into one string, and starts the search, so a test begins with the clock running. Time
 * is passed by stepping frames, and the results are read from the window's parts and from that
 * string.
 */
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/rooms/loading/LoadingBattleWindowV2.h"
#include "game/startup/ConnectionManager.h"
#include "game/uikit/PopupManagerV2.h"
#include "tests/game/uikit/KitTest.h"

using namespace engine;

namespace {

class LoadingBattle : public KitTest {
 protected:
  LoadingBattle() {
    window.Init(RoomConnectionMode::Fast, {&owner, [this] { heard += "search "; }},
                {&owner, [this] { heard += "wait "; }});
    window.OnSearchingForRoom();
  }
  std::string TextOf(const char* part) { return Part<Text>(window, part).GetText(); }
  bool IsSeen(const char* part) { return Part<UiRect>(window, part).Owner().IsActive(); }

  // The comma makes the scene load before its window is looked up. The constructor's body runs
  // after the members are set, so its callbacks may use owner and heard.
  LoadingBattleWindowV2& window = (Scenes::Load("LoadingBattle"), *Scenes::FindComponent<LoadingBattleWindowV2>());
  Object owner;
  std::string heard;
};

}  // namespace

TEST_F(LoadingBattle, FollowsTheSearchIntoTheMap) {
  FrameLoop::Run(65.7f, 0.1f);
  EXPECT_EQ(TextOf("Time"), "01:05");
  EXPECT_EQ(TextOf("Loading/Percent"), "12%");
  EXPECT_FALSE(IsSeen("Best") || IsSeen("Quest") || IsSeen("Region"));
  // A repeated call must not set the clock back. It shows whole seconds, so 65.7 reads 01:05.
  window.OnSearchingForRoom();
  EXPECT_EQ(TextOf("Time"), "01:05");
  ConnectionManager::BattleServerConnectionController().OnJoinedToLobbyEvent(battle::ReturnCode::Ok);
  EXPECT_EQ(TextOf("Waiting/Percent"), "52%");

  Key("escape");
  Click(Part<Button>(window, "Searching/Cancel"));
  window.OnWaitingForPlayers();
  Key("escape");
  Click(Part<Button>(window, "Waiting/Cancel"));
  // In the search, escape and the button are both heard. In the wait the two together give only
  // one "wait ".
  EXPECT_EQ(heard, "search search wait ");

  window.OnBattleFound();
  window.FillMapInfo("Harbor", "Maps/Harbor", "Mode");
  window.OnBattleMapLoading();
  EXPECT_TRUE(IsSeen("Loading") && !IsSeen("Found") && !IsSeen("Waiting") && !IsSeen("Searching"));
}

TEST_F(LoadingBattle, ShowsTheMapsCardUntilItsPosterIsRead) {
  const Image& picture = Part<Image>(window, "Loading/Picture/Sign");
  window.FillMapInfo("Harbor", "", "");
  EXPECT_EQ(picture.GetSprite()->Path(), "Gui/Icons/Maps/Harbor");
  // The small card stands in until the poster has been read. A second call for the same map must
  // keep the poster and not fall back to the card.
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return picture.GetSprite()->Path() == "Gui/Icons/MapPosters/Harbor"; }));
  const Ref<Sprite> poster = picture.GetSprite();
  window.FillMapInfo("Harbor", "", "");
  EXPECT_EQ(picture.GetSprite(), poster.Get());
  Scenes::Load("Battle");
  // The reference does not keep the poster alive, so it turns false when the next scene has
  // released it.
  EXPECT_FALSE(poster);
}

TEST_F(LoadingBattle, OffersARestartUntilTheBattleIsFound) {
  FrameLoop::Run(89, 0.25f);
  EXPECT_EQ(PopupManagerV2::Instance().TopPopup(), nullptr);
  // After 189 seconds there is one offer, not a pile of them. Escape neither closes it nor reaches
  // the window's cancel callback.
  FrameLoop::Run(100, 0.25f);
  EXPECT_EQ(PopupManagerV2::Instance().OpenedPopupsCount(), 1);
  Key("escape");
  EXPECT_EQ(PopupManagerV2::Instance().TopPopup()->CurrentType(), PopupType::RestartGamePopup);
  EXPECT_EQ(heard, "");
  window.OnBattleFound();
  FrameLoop::Run(89, 0.25f);
  window.OnBattleMapLoading();
  FrameLoop::Run(10, 0.25f);
  EXPECT_EQ(PopupManagerV2::Instance().TopPopup(), nullptr);
}

TEST_F(LoadingBattle, TheTimedSequenceTakesFourSeconds) {
  window.SetOnUIFakeActionsWillBeDoneHandler({&owner, [this] { heard += "done"; }});
  window.OnBattleFoundSequence();
  FrameLoop::Run(3);
  // A second call at three seconds must not start the sequence anew, or it would end only at seven
  // and nothing would be heard at five.
  window.OnBattleFoundSequence();
  EXPECT_TRUE(IsSeen("Waiting") && !window.IsReadyToLoadBattleScene());
  FrameLoop::Run(2);
  EXPECT_EQ(heard, "done");
}
