/*
 * Runs the queue of loading steps with prepared replies and checks how it retries, restarts or
 * stops. A test changes replies or stored preferences first, then calls Begin, StartGame or
 * StartAgain, and reads the recorded requests in `asked` and the recorded restarts in `restarts`.
 * Both records grow until a test clears them, and StartAgain itself adds "Full: again" to the
 * restarts. The later tests begin in the menu and cause restarts through long pauses or a change
 * of region.
 */
#include "engine/device/App.h"
#include "engine/device/SystemActions.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Localisation.h"
#include "game/core/GameIdentity.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/OptionsManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/catalogue/BaseData.h"
#include "game/startup/steps/UserCheckRegionLoadManager.h"
#include "tests/game/startup/StartupTest.h"

using namespace engine;
using namespace testing;

TEST_F(StartupTest, AStepMayErrFiveTimes) {
  // The trailing comma makes this list unreadable for the step. The prepared reply serves five
  // requests, and the sixth gets the ordinary one, hence six requests without a restart.
  Answer("pl/bd/", R"({"result":true,"bpa":"12,15,"})", 5);
  Begin();
  EXPECT_TRUE(ReachesMenu());
  EXPECT_EQ(TimesAsked("pl/bd/"), 6);
  EXPECT_THAT(restarts, IsEmpty());

  // With six bad replies the sixth attempt fails as well, and the step gives up by asking for a
  // partial restart.
  Answer("pl/bd/", R"({"result":false})", 6);
  StartAgain();
  EXPECT_THAT(restarts, ElementsAre("Full: again", "Partly: Failed to load Max Attempts:BaseData"));

  Answer("pl/bd/", R"({"result":true,"bpa":"12,15,31"})");
  StartAgain();
  EXPECT_THAT(BaseData::Instance().BoughtBankPacksIDs, ElementsAre(12, 15, 31));
}

TEST_F(StartupTest, ADamagedDocumentIsFetchedAnew) {
  // A complete start first, so that the loop below damages documents on a device that has already
  // been through the queue.
  StartGame();
  // Each step that reads documents gets a damaged one: invalid JSON, or a text that its reader refuses.
  const std::tuple<int, const char*, const char*> cases[] = {{3, "{\"d\":[", "BaseJson"},
                                                             {3, R"({"result":true,"d":[]})", "BaseJson"},
                                                             {17, R"({"d":7})", "BaseJson"},
                                                             {28, "no JSON", "Shop"},
                                                             {9, "[", "Bank"}};
  for (const auto& [document, text, step] : cases) {
    Preferences::SetString(Format("CRCD{0}", document), text);
    Preferences::Delete(Format("CRCS{0}", document));  // without a checksum, the damaged text is accepted
    // Cleared in each round, so that the checks below see the requests and restarts of one case.
    asked.clear();
    restarts.clear();
    StartAgain();
    // The first entry comes from StartAgain, the second from the step that could not read its
    // document. Its text ends in the name of that step.
    EXPECT_THAT(restarts, ElementsAre("Full: again", EndsWith(Format(":{0}", step)))) << text;
    EXPECT_EQ(TimesAsked(Format("d/{0}/", document)), 1) << text;
  }
  // The previous rounds have replaced the damaged documents, so another start finds them in order
  // and requests none.
  asked.clear();
  StartAgain();
  EXPECT_THAT(asked, Not(Contains(MatchesRegex("d/[0-9]+/"))));
}

TEST_F(StartupTest, ManyDamagedDocumentsCostOneRestart) {
  StartGame();
  for (const int document : {3, 5, 9, 17, 27, 28}) Preferences::SetString(Format("CRCD{0}", document), "[");
  StartAgain();
  // One restart is the call of StartAgain, so the six damaged documents together account for the
  // other.
  EXPECT_EQ(restarts.size(), 2u);
}

TEST_F(StartupTest, ADocumentThatStaysDamagedIsNamedToThePlayer) {
  Preferences::SetString("CRCD27", "[");
  // The server's copy is damaged too: "d" is a string where a list belongs. Fetching the document
  // again therefore does not help.
  Answer("d/27/", R"({"result":true,"crc":1,"d":"no list"})");
  Begin();
  EXPECT_FALSE(ReachesMenu(200));
  EXPECT_EQ(restarts.size(), 2u);  // the game does not restart endlessly
  EXPECT_THAT(TextOf("TroubleDetails"), HasSubstr("WEAPONS (27)"));

  // Without the prepared reply the back end delivers a good document, and the click can lead to
  // the menu.
  changes.clear();
  Click("TryAgain");
  EXPECT_TRUE(ReachesMenu());
}

TEST_F(StartupTest, TheWatchdogRestartsAQueueThatStandsStill) {
  Answer("d/c/", R"({"result":false})", 1);
  Begin();
  // The restart has to come after more than 109 seconds, but early enough for the menu to be
  // reached within the next 3.
  FrameLoop::Run(109);
  EXPECT_THAT(restarts, IsEmpty());
  EXPECT_TRUE(ReachesMenu(3));
  // Another 120 seconds are longer than the watchdog's patience. The single entry shows that it no
  // longer watches once the menu is reached.
  FrameLoop::Run(120);
  EXPECT_THAT(restarts, ElementsAre("Partly: MainLoadManager waiter restarted the game!"));
}

TEST_F(StartupTest, TryAgainBreaksOffTheRunningRequest) {
  // The region's reply comes after 7 seconds and that of pl/i/ 25 seconds after its request, so
  // around second 32 at the earliest. The button is visible at 6.5, gone at 8.5, and clicked at
  // 14.5. Reaching the menu 2 seconds later is possible only if the click abandons the pending
  // request.
  changes["pl/i/"] = [](HttpReply& reply) { reply.delaySeconds = 25; };
  changes["region/"] = [](HttpReply& reply) { reply.delaySeconds = 7; };
  Begin();
  FrameLoop::Run(6.5f);
  EXPECT_TRUE(IsShown("TryAgain"));
  FrameLoop::Run(2);
  EXPECT_FALSE(IsShown("TryAgain"));  // the button disappears when the start continues
  FrameLoop::Run(6);
  changes.clear();
  Click("TryAgain");
  EXPECT_TRUE(ReachesMenu(2));
}

TEST_F(StartupTest, ARestartDuringTheQueueLetsItsStepEndAndBeginsAgain) {
  changes["d/c/"] = [](HttpReply& reply) { reply.delaySeconds = 2; };
  Begin();
  // One second is enough to reach d/c/, whose reply takes two, so the restart arrives while that
  // step is running.
  FrameLoop::Run(1);
  CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Partly, "test");
  EXPECT_TRUE(ReachesMenu(6));
  // The region is requested by both runs, but pl/inv/ by the second one alone, because the first
  // run ends before it gets that far.
  EXPECT_EQ(TimesAsked("region/"), 2);
  EXPECT_EQ(TimesAsked("pl/inv/"), 1);
}

TEST_F(StartupTest, WithoutANetworkThePlayerWaitsOnOnePopup) {
  network.kind = NetworkKind::None;
  network.answersPings = false;
  Begin();
  // The popup is due between 3.9 and 4.4 seconds after the beginning.
  FrameLoop::Run(3.9f);
  EXPECT_FALSE(Popup(PopupPriority::Critical));
  FrameLoop::Run(0.5f);
  ASSERT_TRUE(Popup(PopupPriority::Critical));
  // Closing the popup does not let the start continue without a network. After this and after the
  // pause below, one popup may be open, not a pile of them.
  Popup(PopupPriority::Critical)->OnCloseBtnClicked();
  FrameLoop::Run(4.5f);
  // Imitates a player who leaves the game and returns to it at once.
  const auto resume = [] {
    FrameLoop::SetPaused(true);
    FrameLoop::SetPaused(false);
  };
  resume();
  FrameLoop::Run(4.5f);
  EXPECT_EQ(PopupManagerV2::Instance().OpenedPopupsCount(), 1);
  EXPECT_THAT(asked, IsEmpty());

  network.answersPings = true;  // a successful ping overrules the device's report
  resume();
  // The short run shows that the return triggers a new check immediately, without waiting for the
  // next regular one.
  FrameLoop::Run(0.05f);
  EXPECT_FALSE(Popup(PopupPriority::Critical));
  EXPECT_TRUE(ReachesMenu());
}

TEST_F(StartupTest, TheChosenRegionWinsOverTheServers) {
  Answer("region/", R"({"result":true,"region":"NA","uc":"F&R","pas":18})");
  StartGame();
  EXPECT_EQ(WebUrls::CurrentRegion(), "NA");
  EXPECT_EQ(Configuration::AgeCheckValue(), 18);
  // The first request carries no parameters, because the server has not yet sent a value for "uc".
  EXPECT_THAT(last["region/"], EndsWith("region/\n"));

  Preferences::SetString(UserCheckRegionLoadManager::GetUserSavedRegionKey(), "AS");
  StartAgain();
  EXPECT_EQ(WebUrls::CurrentRegion(), "AS");
  // The value of "uc" goes back to the server as "ic". Its ampersand is written as %26, as it
  // would otherwise begin another parameter.
  EXPECT_THAT(last["region/"], EndsWith("&ic=F%26R\n"));

  changes["region/"] = [](HttpReply& reply) { reply = {.status = 0, .error = "refused"}; };
  StartAgain();
  // Both restarts are calls of StartAgain. A region request that fails thus causes none of its
  // own.
  EXPECT_EQ(restarts.size(), 2u);
}

TEST_F(StartupTest, MaintenanceEndsTheGame) {
  backend.faults.isMaintenance.Set(true);
  Begin();
  FrameLoop::Run(10);
  EXPECT_FALSE(IsShown("TryAgain"));
  ASSERT_TRUE(Popup(PopupPriority::Critical));
  Popup(PopupPriority::Critical)->OnCloseBtnClicked();
  EXPECT_TRUE(FrameLoop::IsQuitting());
}

TEST_F(StartupTest, AnOldVersionGetsNoFurther) {
  backend.faults.requireUpdate.Set(true);
  Begin();
  EXPECT_FALSE(ReachesMenu(10));
  ASSERT_TRUE(Popup(PopupPriority::Low));
  EXPECT_EQ(Popup(PopupPriority::Low)->CurrentType(), PopupType::UpdateGamePopup);
  // The exact list shows that the queue stops after the registration and requests nothing further.
  EXPECT_THAT(asked, ElementsAre("region/", "auth/reg/"));
  // Longer than the watchdog waits in the test of a queue that stands still.
  FrameLoop::Run(120);
  EXPECT_THAT(restarts, IsEmpty());  // the game does not restart while it asks the player to update

  struct Browser : Links {
    bool Launch(const std::string&) override { return ++opened; }
    int opened = 0;
  };
  const Browser& browser = Links::Install(std::make_unique<Browser>());
  // The popup is looked up again for each click and must survive the first, so that the player can
  // open the store twice.
  for (int i = 0; i < 2; ++i) Popup(PopupPriority::Low)->Owner().GetComponentInChildren<Button>()->Click();
  EXPECT_EQ(browser.opened, 2);
}

TEST_F(StartupTest, NewerTextsArriveWholeAndAreMergedAtEveryStart) {
  // Lists the text categories by number with their versions. The documents l/1/ and l/2/ below
  // answer for two of them.
  Answer("l/c/", R"({"result":true,"crc":[{"t":0,"v":7},{"t":1,"v":2},{"t":2,"v":2}]})");
  const auto texts = [](const char* category, const char* row) {
    // Doubled braces stand for single ones in the format. In the raw string, \n remains a
    // backslash and a letter, which the JSON reader turns into the line break between the heading
    // and the row.
    return Format(R"({{"result":true,"crc":2,"d":"[i2category]{0}[/i2category]Key,English [en]\n{1}[/i2csv]"}})",
                  category, row);
  };
  Answer("l/1/", texts("Gui", "btnOk,Aye"));
  int tries = 0;
  changes["l/2/"] = [&](HttpReply& reply) {
    // Attempts 1 and 2 get a text that is no JSON, and attempt 3 gets the real one.
    reply = {.body = ++tries < 3 ? "cut off" : texts("Ships", "tug,Tug"), .delaySeconds = 0.5f};
  };
  StartGame();
  EXPECT_EQ(Localisation::Translate("Gui/btnOk"), "Aye");
  EXPECT_EQ(Localisation::Translate("Ships/tug"), "Tug");
  // The downloaded category has no such row, so the shipped text must have been kept when the two
  // were merged.
  EXPECT_EQ(Localisation::Translate("Gui/btnTryAgain"), "Try again");

  // Restores the shipped text. A new process would start with it, too.
  Localisation::ImportCsv("Gui", "Key,English [en]\nbtnOk,OK", true);
  StartAgain();
  EXPECT_EQ(Localisation::Translate("Gui/btnOk"), "Aye");
  // Still one request after two starts: the second start took the newer text from the device.
  EXPECT_EQ(TimesAsked("l/1/"), 1);
}

// --- restarts from the menu

TEST_F(StartupTest, APauseOfMoreThanAnHourRestarts) {
  // The clock moves between the two calls, so the game sees the whole time as one pause.
  const auto pause = [](int seconds) {
    FrameLoop::SetPaused(true);
    Time::AdvanceReal(seconds);
    FrameLoop::SetPaused(false);
  };
  StartGame();
  pause(5000);  // pauses are ignored in the first ten seconds
  FrameLoop::Run(10);
  // Exactly an hour is still allowed; one second more is not.
  pause(3600);
  EXPECT_THAT(restarts, IsEmpty());
  pause(3601);
  EXPECT_THAT(restarts, ElementsAre("RestartProcess: Too long pause duration!"));
  FrameLoop::Step();
  // The test's process cannot be restarted, so the game runs through all scenes again.
  EXPECT_EQ(CustomSceneManager::CurrentScene().name, SceneNames::FirstLoadingPerfomance);
  // The restart has forgotten the signed-in user. The sign-in that follows sets the number again.
  EXPECT_EQ(LocalUser::UserID(), -1);
  EXPECT_TRUE(FrameLoop::RunUntil(&ConnectionManager::IsOnline));
}

TEST_F(StartupTest, APhoneThatEndsAPausedGameLosesNoOptions) {
  StartGame();
  OptionsManager::InvertY.Set(true);
  FrameLoop::SetPaused(true);
  // The option must be stored at the moment of the pause, since a phone may end a paused game
  // without further notice.
  EXPECT_EQ(Preferences::GetInt("InvY"), 1);
  FrameLoop::SetPaused(false);
  // The option is static and would otherwise keep its value for later tests.
  OptionsManager::InvertY.Reset();
}

TEST_F(StartupTest, AComputerThatWakesAfterMoreThanAnHourRestartsTheGame) {
  StartGame();
  FrameLoop::Run(10);
  // Here the time passes before the pause is reported, so the length of the pause alone would be
  // about zero.
  Time::AdvanceReal(3601);
  FrameLoop::SetPaused(true);  // some systems report a pause only after it has ended
  FrameLoop::SetPaused(false);
  EXPECT_THAT(restarts, ElementsAre("RestartProcess: Too long pause duration!"));
}

TEST_F(StartupTest, AMinimizedGameStaysOnlineAndCountsAsPaused) {
  StartGame();
  FrameLoop::Run(10);
  FrameLoop::SetMinimized(true);
  FrameLoop::Run(60, 0.25f);
  FrameLoop::SetMinimized(false);
  // Looks at ten single frames, because a lost connection might show only some frames after the
  // window returns.
  for (int frame = 0; frame < 10; ++frame) {
    FrameLoop::Step();
    EXPECT_TRUE(ConnectionManager::IsOnline());
  }
  EXPECT_THAT(restarts, IsEmpty());

  FrameLoop::SetMinimized(true);
  Time::AdvanceReal(3601);
  FrameLoop::SetMinimized(false);
  EXPECT_THAT(restarts, ElementsAre("RestartProcess: Too long pause duration!"));
}

TEST_F(StartupTest, TwoPicksOfARegionRestartTheProcessOnce) {
  StartGame();
  // With the program started under its identity, a restart ends in quitting, unlike the run
  // through the scenes after a long pause.
  App::Start(GameIdentity({"shooter"}));
  for (const char* region : {"AS", "NA"}) {
    WebUrls::Instance().TryChangeRegion(region);
    CustomSceneManager::OnRegionChanged(WebUrls::CurrentRegion());
    // The second pick begins the wait anew. AS is picked at 0 and NA at 0.9 seconds; nothing has
    // happened at 1.8, and at 2.0 there is a single restart that names NA.
    FrameLoop::Run(0.9f);
  }
  EXPECT_THAT(restarts, IsEmpty());
  FrameLoop::Run(0.2f);
  EXPECT_THAT(restarts, ElementsAre("RestartProcess: Attempt to change region to NA."));
  EXPECT_TRUE(FrameLoop::IsQuitting());
}
