/*
 * Plays the start of the game as a player sees it, from the first questions to the lobby and into
 * a battle, and checks scenes, popups, requests and stored settings. The tests first prepare
 * preferences, device properties, installed services or changed server replies, and then start the
 * game with Begin or StartGame. Scenes, popups and requests make progress while the frame loop
 * runs, so frames are run between an action and the check of its effect. StartAgain repeats the
 * start with the stored data kept, which is how the tests see what a later start remembers.
 */
#include "engine/device/App.h"
#include "engine/device/BugReports.h"
#include "engine/device/Device.h"
#include "engine/device/LocalServices.h"
#include "engine/input/Devices.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/config/UnixTime.h"
#include "game/platform/AnalyticsSdk.h"
#include "game/profile/user/Inventory.h"
#include "game/records/InventoryRecords.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/startup/services/LocalNotificationWrapper.h"
#include "game/uikit/popups/PromptPopupV2.h"
#include "tests/TestFolder.h"
#include "tests/game/Support.h"
#include "tests/game/startup/StartupTest.h"

using namespace engine;
using namespace testing;

namespace {

// Presses and releases the key with a frame after each, so that the game sees both states and the
// next call counts as a new press.
void PressBack() {
  Devices::SimulateKey("escape", true);
  FrameLoop::Step();
  Devices::SimulateKey("escape", false);
  FrameLoop::Step();
}

}  // namespace

TEST_F(StartupTest, ANewcomerAgreesRegistersAndComesBackAsTheSamePlayer) {
  // With the stored answers gone, the start asks about the terms and, because adverts are
  // installed below, about those as well.
  Preferences::DeleteAll();
  RewardedAdverts::Install(std::make_unique<LocalAdverts>());
  LoggedLines log;
  std::vector<std::string> scenes, percents, ids;
  Scenes::OnLoaded.Add(this, [&](const Scene& scene) { scenes.push_back(scene.name); });
  // The labels are read at the moment a step completes, since they change during loading and could
  // not be checked afterwards.
  MainLoadManager::OnStepCompleted.Add(this, [&](const BaseLoadManager&, double) {
    percents.push_back(TextOf("Percent"));
    ids.push_back(TextOf("UserId"));
    EXPECT_EQ(TextOf("Version"), "Version " + App::Version());
  });
  Begin();
  FrameLoop::Run(1);
  Click("Agree");
  FrameLoop::Run(1);
  EXPECT_THAT(asked, IsEmpty());  // no data leaves the device before both questions are answered
  Click("Yes");
  ASSERT_TRUE(ReachesMenu());

  // ElementsAre fixes both the order and the number, so an additional scene would fail the test
  // too.
  EXPECT_THAT(scenes, ElementsAre("FirstLoadingPerfomance", "FirstLoadingAuth", "FirstLoadingMain", "LumenMenu"));
  // On most days, documents with dates differ from the shipped ones.
  std::erase_if(asked, [](const std::string& path) { return path.starts_with("d/") && path != "d/c/"; });
  EXPECT_THAT(asked, ElementsAre("region/", "auth/reg/", "d/c/", "pl/i/", "pl/bd/", "pl/inv/", "l/c/", "pl/i/",
                                 "stats/ybest/"));  // the lobby requests the last two
  ASSERT_EQ(percents.size(), 22u);
  // Eleven of the 22 entries come before index 11, which agrees with the 50% expected there.
  EXPECT_EQ(percents[11], "50%");
  // The id is hidden early in the loading and readable at the last step.
  EXPECT_EQ(ids[3], "(hidden)");
  EXPECT_EQ(ids.back(), Format("ID: {0}", LocalUser::UserID()));
  EXPECT_TRUE(Auth::IsGuest());
  EXPECT_TRUE(Configuration::EnableGDPR());
  EXPECT_FALSE(Inventory::Instance().Weapons().empty());
  EXPECT_THAT(log.Take(LogLevel::Error), IsEmpty());
  EXPECT_THAT(log.Take(LogLevel::Exception), IsEmpty());

  const int id = LocalUser::UserID();
  StartAgain();
  EXPECT_EQ(LocalUser::UserID(), id);
  EXPECT_EQ(TimesAsked("auth/reg/"), 1);
  // The second start logs in with the stored registration: one request to auth/au/ and none more
  // to auth/reg/.
  EXPECT_EQ(TimesAsked("auth/au/"), 1);
}

TEST_F(StartupTest, BackDeclinesTheAdvertsAndTheTerms) {
  Preferences::Delete("AgreeGDPR");
  RewardedAdverts::Install(std::make_unique<LocalAdverts>());
  ConsentForm::Install(std::make_unique<LocalConsentForm>()).error = 2;  // an error of the form does not stop the start
  Begin();
  FrameLoop::Run(1);
  PressBack();
  EXPECT_TRUE(ReachesMenu());
  // The default of -1 tells a stored refusal, 0, from an answer that was not stored at all.
  EXPECT_EQ(Preferences::GetInt("AgreeGDPR", -1), 0);

  // Without adverts, there is no question about them.
  RewardedAdverts::Remove();
  Preferences::Delete("AgreeGDPR");
  Begin();
  EXPECT_TRUE(ReachesMenu());

  Preferences::Delete("AgreeTerms");
  Begin();
  FrameLoop::Run(1);
  // Both texts must have real content, and Back must close the text only, leading to the question
  // again without declining it.
  for (const char* link : {"TermsOfUse", "Privacy"}) {
    Click(link);
    FrameLoop::Run(0.1f);
    EXPECT_GT(Scenes::FindObject("Message")->GetComponent<Text>()->GetText().size(), 300u) << link;
    PressBack();
    EXPECT_TRUE(IsShown("Agree"));
  }
  Click("TermsOfUse");
  FrameLoop::Run(0.1f);
  Click("CloseText");
  FrameLoop::Run(0.1f);
  Click("Agree");  // at the same position: the second click of a double click
  // A click so soon after the text was closed must not count as agreement.
  EXPECT_FALSE(Preferences::Has("AgreeTerms"));
  PressBack();
  EXPECT_FALSE(FrameLoop::IsQuitting());
  // The same key does nothing on the question before this line and quits after it, so quitting by
  // Back depends on the device being an Android one.
  Device().operatingSystemFamily = "Android";
  PressBack();
  EXPECT_TRUE(FrameLoop::IsQuitting());
  EXPECT_FALSE(Preferences::Has("AgreeTerms"));
}

TEST_F(StartupTest, BackInTheMenuAsksBeforeQuitting) {
  StartGame();
  // The key is ignored while the lobby fades in. Afterwards it closes the popups that greet the player.
  for (FrameLoop::Run(1); PopupManagerV2::Instance().HaveAnyOpenedPopup(); FrameLoop::Run(1)) PressBack();
  PressBack();
  ASSERT_TRUE(Popup(PopupPriority::Low));
  PressBack();  // closes the question without opening another
  EXPECT_FALSE(Popup(PopupPriority::Low));
  EXPECT_FALSE(FrameLoop::IsQuitting());
  PressBack();
  // Closing the popup with this result stands for the player's Yes.
  Popup(PopupPriority::Low)->Destroy("YES_BTN_CLICKED");
  EXPECT_TRUE(FrameLoop::IsQuitting());
}

TEST_F(StartupTest, BackInAMapLeadsToTheMenuAndNotOutOfTheGame) {
  StartGame();
  CustomSceneManager::LoadScene("AnyMap");
  FrameLoop::Step();
  PressBack();
  // The cast gives null both without a popup and for a popup of another type, so the assertion
  // below covers the two cases.
  auto* const question = dynamic_cast<PromptPopupV2*>(Popup(PopupPriority::Low));
  ASSERT_TRUE(question);
  EXPECT_EQ(question->Message(), "Do you want to return to the menu?");
  question->OnYesBtnClicked();
  EXPECT_TRUE(ReachesMenu());
  EXPECT_FALSE(FrameLoop::IsQuitting());
}

TEST_F(StartupTest, BackCallsOffASearchAndAsksTwiceInARunningBattle) {
  StartGame();
  FrameLoop::Run(1);
  RoomConnectorsFactory::FastJoinRoom(GameModeType::TEAM_DEATHMATCH);
  ASSERT_TRUE(FrameLoop::RunUntil(&CustomSceneManager::IsLoadingBattleScene));
  FrameLoop::Step();
  // Pressed while the battle scene is still loading, where Back ends the search without a
  // question.
  PressBack();
  ASSERT_TRUE(ReachesMenu(5));
  FrameLoop::Run(1);

  RoomConnectorsFactory::FastJoinRoom(GameModeType::TEAM_DEATHMATCH);
  // The scene alone is not enough: the room must also have reached the Play state before Back is
  // tested as in a running battle.
  const auto isPlaying = [] {
    return CustomSceneManager::IsCurrentSceneIsGame() &&
           ConnectionManager::BattleServerConnectionController().CurrentRoomState() == RoomState::Play;
  };
  ASSERT_TRUE(FrameLoop::RunUntil(isPlaying, 60));
  FrameLoop::Run(2);
  // The first pass answers the second question with Back and has to remain in the battle; the
  // second pass answers with Cancel and has to reach the menu. The order matters, because the
  // second pass needs the battle to be still running.
  for (const bool leaves : {false, true}) {
    PressBack();
    FrameLoop::Run(0.5f);
    ASSERT_TRUE(Popup(PopupPriority::Normal));
    Click("Leave");
    FrameLoop::Run(1);
    // Leave in the first popup must not end the battle yet, but bring up a second popup.
    ASSERT_TRUE(isPlaying() && Popup(PopupPriority::Normal));
    EXPECT_EQ(Popup(PopupPriority::Normal)->CurrentType(), PopupType::LeaveBattlePopup);
    leaves ? Click("Cancel") : PressBack();  // in this popup, Cancel leaves the battle
    EXPECT_EQ(ReachesMenu(3), leaves);
  }
}

TEST_F(StartupTest, BackDoesNotCloseTheCallForAnUpdate) {
  backend.faults.requireUpdate.Set(true);
  Begin();
  FrameLoop::Run(2);
  // Back closes the question in the menu, but this popup has to survive it, as the player cannot
  // go on without the update.
  PressBack();
  ASSERT_TRUE(Popup(PopupPriority::Low));
  EXPECT_EQ(Popup(PopupPriority::Low)->CurrentType(), PopupType::UpdateGamePopup);
}

TEST_F(StartupTest, TheSupplyChestIsRemindedOfByDayOnly) {
  struct Reminders : LocalNotifications {
    bool Schedule(const Notification& notification) override {
      // emplace does not overwrite: a second notification with the same id is refused and the old
      // delay stays. Rescheduling therefore has to call CancelAll first, or the delay of the
      // previous round would still be found.
      return delays.emplace(notification.id, notification.delaySeconds).second;
    }
    int CancelAll() override { return static_cast<int>(std::exchange(delays, {}).size()); }
    std::map<int, int64_t> delays;
  };
  Reminders& reminders = LocalNotifications::Install(std::make_unique<Reminders>());
  // The test's clock is at midnight, so `minutes` is the time of day at which the chest can be opened.
  for (const auto& [minutes, isReminded] :
       {std::pair{22 * 60 + 58, true}, {23 * 60 + 10, false}, {6 * 60 + 30, false}}) {
    // The value is copied into the handler, which runs later, during the start. The next round
    // replaces the handler.
    changes["pl/inv/"] = [minutes = minutes](HttpReply& reply) {
      auto inventory = FromJson<JSON_Inventory>(reply.body);
      // The opening time counts from the server's time in the same reply. For 22:58 that is 1378
      // minutes, or 82680 seconds, later.
      inventory.data.ch = {{.id = 1, .opTime = inventory.st + minutes * 60, .cT = 11, .cnt = 1}};
      reply.body = ToJson(inventory);
    };
    StartAgain();
    // A new process would do this when it starts.
    if (restarts.size() > 1) LocalNotificationWrapper::Instance().RescheduleNotifications();
    FrameLoop::Step();
    // For a missing id, operator[] yields 0, so 0 here means that no reminder was scheduled, as
    // for 23:10 and 6:30. The tolerance of 3 seconds allows for the time the start takes.
    EXPECT_NEAR(reminders.delays[1], isReminded ? minutes * 60 : 0, 3);
  }
}

TEST_F(StartupTest, ThePictureIsChosenByMemoryUnlessThePlayerChose) {
  Device().memoryMB = 2000;
  // Settings saved before the first choice must not be taken for the player's own: the level still
  // has to follow from the 2000 MB.
  OptionsManager::Save();  // as if the game had been closed while the terms were displayed
  StartGame();
  EXPECT_EQ(OptionsManager::QualityLevelIndex(), 1);
  EXPECT_EQ(Preferences::GetInt("fpslimitPerformance"), 30);

  OptionsManager::QualityLevelIndex.Set(3);
  // Even without a stored frame limit, the next start must keep level 3 and not choose by memory
  // again.
  Preferences::Delete("fpslimitPerformance");
  StartAgain();
  EXPECT_EQ(OptionsManager::QualityLevelIndex(), 3);
}

TEST_F(StartupTest, TheWebServersClockIsLearnt) {
  // The server is 15 minutes ahead. A game that kept to the device's clock would miss the expected
  // time by 900 seconds, far beyond the tolerance of 3.
  const int64_t serverTime = UnixTime::GetLocalUnixSeconds() + 900;
  changes["pl/inv/"] = [&](HttpReply& reply) {
    Json inventory = Json::Parse(reply.body);
    inventory.Set("st", serverTime);
    reply.body = inventory.Write();
  };
  StartGame();
  EXPECT_NEAR(UnixTime::CurrentPHPTime(), serverTime, 3);
}

TEST_F(StartupTest, AnalyticsFollowTheSettingsAndCountWhoComesBack) {
  struct Counter : AnalyticsSdk {
    // The comparison adds 1 for an event whose name begins with "retention" in any case of
    // letters, and 0 for others.
    void LogEvent(const AnalyticEvent& event) override { retentions += ToLower(event.name).starts_with("retention"); }
    int retentions = 0;
  };
  const Counter& counter = AnalyticsSdk::Install(std::make_unique<Counter>());
  StartGame();
  EXPECT_TRUE(Configuration::EnableFirebaseAnalytic);
  // The days add up to 6, 7 and 7 since the first start. The event is counted on day 7, and
  // another start on the same day must not count it again, so the total stays at 1.
  for (const auto& [days, counted] : {std::pair{6, 0}, {1, 1}, {0, 1}}) {
    Time::AdvanceReal(days * 86400.0);
    StartAgain();
    FrameLoop::Run(1);
    EXPECT_EQ(counter.retentions, counted);
  }

  // The stored configuration has to switch the analytics off at the next start, after they were on
  // at the first.
  Preferences::SetString("CRCD24", R"({"result":true,"d":[{"i":72,"v":"0"}]})");
  StartAgain();
  EXPECT_FALSE(Configuration::EnableFirebaseAnalytic);
}

TEST_F(StartupTest, WhoWaitsInVainMayReportIt) {
  const TestFolder folder;
  BugReports::Install(std::make_unique<FolderBugReports>(folder.path));
  // Enough dropped requests to keep the start waiting for the whole test.
  backend.faults.dropRequests.Set(1000);
  Begin();
  FrameLoop::Run(10);
  EXPECT_FALSE(IsShown("HelpButton"));
  // The button must be absent after 10 seconds, so that a short delay does not offer it, but has
  // to appear within the next 200.
  ASSERT_TRUE(FrameLoop::RunUntil([] { return IsShown("HelpButton"); }, 200));
  Click("HelpButton");
  FrameLoop::Run(0.3f);
  EXPECT_EQ(Popup(PopupPriority::Critical)->CurrentType(), PopupType::UserReportingPopup);
}
