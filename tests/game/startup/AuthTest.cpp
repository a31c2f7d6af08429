/*
 * Runs the login through the whole start of the game against a local backend, and checks which
 * stored identity is used, kept or dropped. The fixture tests first set up faults, canned answers
 * or platform services, then start the game, often start it again, and compare the user id, the
 * stored tokens and the number of registration requests. That number adds up over the starts of a
 * test, so an unchanged count means that a later start used the stored registration. The two tests
 * without the fixture deal with the storage of tokens and with the error codes for bad replies.
 */
#include "game/startup/Auth.h"

#include "engine/device/Device.h"
#include "engine/device/LocalServices.h"
#include "engine/storage/Preferences.h"
#include "game/core/LocalAccount.h"
#include "game/core/config/UnixTime.h"
#include "game/platform/IOSAccounts.h"
#include "game/startup/auth/AuthBase.h"
#include "game/startup/auth/AuthIOSHelpers.h"
#include "game/startup/auth/AuthVariants.h"
#include "game/startup/linking/SocialAuthorizer.h"
#include "game/ui/menu/profile/PlayerInfoWindowV2.h"
#include "game/ui/settings/AccountLinks.h"
#include "game/uikit/popups/AccountPopups.h"
#include "tests/game/startup/StartupTest.h"

using namespace engine;
using namespace testing;

TEST_F(StartupTest, AGuestKeepsTheRegistrationThroughATunnel) {
  const int id = StartGame().Id();
  const std::string token = Credentials::Get("regtoken"), key = Auth::Key();
  // One check for two facts: the token exists in the credential store, and the preferences hold no
  // copy of it.
  EXPECT_FALSE(token.empty() || Preferences::Has("regtoken"));
  backend.faults.dropRequests.Set(20);  // drops the six requests for the region, and more than two logins
  CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Partly, "test");
  ASSERT_TRUE(ReachesMenu(60));
  EXPECT_EQ(LocalUser::UserID(), id);
  // The new key proves that the restart logged in again. An equal user id alone would also be
  // found if the old session had simply gone on.
  EXPECT_NE(Auth::Key(), key);
  EXPECT_EQ(TimesAsked("auth/reg/"), 1);
  EXPECT_EQ(Credentials::Get("regtoken"), token);
}

TEST_F(StartupTest, OnlyAServerThatDoesNotKnowItDropsTheRegistration) {
  StartGame();
  // Cut-off JSON, a reply without a result and error 100 say nothing about whether the account
  // exists, so the count of registrations has to stay at 1. Error 97 raises it to 2.
  Answer("auth/au/", "{\"result\":tr", 2);
  StartAgain();
  EXPECT_EQ(TimesAsked("auth/reg/"), 1);
  Answer("auth/au/", R"({"message":"Please accept the terms of this network"})", 2);
  StartAgain();
  EXPECT_EQ(TimesAsked("auth/reg/"), 1);
  Answer("auth/au/", R"({"result":false,"error":100})", 2);
  StartAgain();
  EXPECT_EQ(TimesAsked("auth/reg/"), 1);
  Answer("auth/au/", R"({"result":false,"error":97})");
  StartAgain();
  EXPECT_EQ(TimesAsked("auth/reg/"), 2);
}

TEST_F(StartupTest, ARefusedLoginIsToldToThePlayer) {
  backend.faults.loginError.Set(100);
  Begin();
  EXPECT_FALSE(ReachesMenu(10));
  // The wildcard accepts any text for the second restart, but ElementsAre still demands exactly
  // two restarts.
  EXPECT_THAT(restarts, ElementsAre("Partly: Failed to load Max Attempts:Auth", _));
  EXPECT_EQ(TimesAsked("auth/reg/"), 12);
  EXPECT_EQ(TextOf("TroubleDetails"), "Auth: SYSTEM_ERROR");
}

TEST_F(StartupTest, ADeletedAccountLeavesNothingOnTheDevice) {
  StartGame();
  // The deletion time lies one second in the past. In the test above, error 97 led straight to a
  // new registration; together with a deletion time that has passed, it has to bring up a message
  // first.
  Auth::SetTime2Delete(UnixTime::CurrentPHPTime() - 1);
  backend.faults.loginError.Set(97);
  CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Partly, "test");
  FrameLoop::Run(5);
  EXPECT_TRUE(Credentials::Has("regtoken"));  // kept until the player has closed the message
  ASSERT_TRUE(Popup(PopupPriority::Low));
  // The fault is lifted before the message is closed, because closing it restarts the game and the
  // registration after that must succeed.
  backend.faults.loginError.Set(0);
  Popup(PopupPriority::Low)->OnCloseBtnClicked();
  EXPECT_EQ(restarts.back(), "RestartProcess: Failed to load USER_DELETED:Auth");
  EXPECT_FALSE(Credentials::Has("regtoken"));
  EXPECT_THAT(Preferences::All(), IsEmpty());

  FrameLoop::Run(1);
  // The agreement to the terms went with the other preferences, so the terms are displayed again.
  Click("Agree");
  EXPECT_TRUE(ReachesMenu());
  EXPECT_EQ(TimesAsked("auth/reg/"), 2);
}

TEST_F(StartupTest, AnAccountThatWasToBeDeletedIsMissedByTheNextProcess) {
  const int id = StartGame().Id();
  backend.deletionDelay.Set(60);
  Ask(WebUrls::GetUrl(UrlType::DELETE_ACCOUNT));
  // The second start is what tells the client about the deletion: the time is checked right after
  // it.
  StartAgain();
  EXPECT_GT(Auth::Time2Delete(), 0);
  // Two seconds more than the delay of 60, so the account is due while the player is still in the
  // game.
  FrameLoop::Run(62);
  EXPECT_TRUE(backend.accounts.Find(id));  // not deleted while the player is online
  // A partial restart stays in the same process, so the id of the session is cleared by hand to
  // make the login look like that of a new one.
  LocalAccount::SessionUserID = 0;
  CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Partly, "test");
  EXPECT_FALSE(ReachesMenu(10));
  EXPECT_FALSE(backend.accounts.Find(id));
  ASSERT_TRUE(Popup(PopupPriority::Low));
  Popup(PopupPriority::Low)->OnCloseBtnClicked();
  EXPECT_EQ(restarts.back(), "RestartProcess: Failed to load USER_DELETED:Auth");
}

TEST_F(StartupTest, ThePlatformsAccountGoesIntoTheLoginUntilItIsDeclined) {
  backend.hasTestStore = true;
  GameService::Install(std::make_unique<LocalGameService>());
  StartGame();
  EXPECT_THAT(last["auth/reg/"],
              AllOf(HasSubstr("&type=android"), HasSubstr("=local-access-code"), EndsWith("=local-player")));
  EXPECT_FALSE(Auth::IsGuest());

  // Another player id on the same device has to lead to another registration, which raises the
  // count from 1 to 2.
  GameService::Install(std::make_unique<LocalGameService>()).playerId = "another";
  StartAgain();
  EXPECT_EQ(TimesAsked("auth/reg/"), 2);

  // Install takes ownership and returns a reference, through which the test goes on changing the
  // service after the start.
  auto& declining = GameService::Install(std::make_unique<LocalGameService>());
  declining.isKnown = declining.isAccepted = false;
  StartAgain();
  EXPECT_TRUE(AuthAndroidHelper::HasUserRejectedLoginWithGP());
  // The platform would accept from here on. That nobody is signed in after the next start shows
  // that the refusal is remembered.
  declining.isAccepted = true;
  StartAgain();
  EXPECT_FALSE(declining.SignedInPlayer());
}

TEST_F(StartupTest, ALinkedAccountIsKeptWhileThePlatformCannotProveThePlayer) {
  auto& service = GameService::Install(std::make_unique<LocalGameService>());
  // With the platform refusing, the game starts as a guest, and the account is linked afterwards
  // by the button.
  service.isKnown = service.isAccepted = false;
  const int id = StartGame().Id();
  service.isAccepted = true;
  AuthorizerByButtonFactory::Get().StartAuthorize();
  FrameLoop::Run(1);
  EXPECT_FALSE(Auth::IsGuest());

  // An empty access code leaves the platform with a player but without proof. The start must then
  // keep the linked account instead of registering a new one, and must find the same account once
  // the code is back.
  const std::string code = std::exchange(service.accessCode, "");
  StartAgain();
  EXPECT_EQ(LocalUser::UserID(), id);
  service.accessCode = code;
  StartAgain();
  EXPECT_EQ(LocalUser::UserID(), id);
}

TEST_F(StartupTest, APlatformCountsAsLinkedOnlyToTheAccountInUse) {
  backend.hasTestStore = true;
  GameService::Install(std::make_unique<LocalGameService>());
  SocialNetwork::Install(std::make_unique<LocalSocialNetwork>());
  ISocialPlatformAuthorizer &service = AuthorizerByButtonFactory::Get(),
                            &network = AuthorizerByButtonFactory::GetFacebook();
  // The pair is (service, network). It goes from (true, false) to (false, false) by unlinking, to
  // (false, true) by linking the network to the account now in use, and then back and forth as
  // each platform leads to its own account.
  const auto areLinked = [&] { return std::pair(service.IsAuthenticated(), network.IsAuthenticated()); };
  const auto switchBy = [&](ISocialPlatformAuthorizer& platform) {
    platform.StartAuthorize();
    FrameLoop::Run(1);
    // The popup has to be open before its button can be pressed, hence the frames run after
    // StartAuthorize. For Disconnect below, the popup is looked up at once.
    Scenes::FindComponent<ConnectSwitchAccountPopupV2>()->OnConnectClicked();
    FrameLoop::Run(1);
    EXPECT_TRUE(ReachesMenu());
  };
  const auto unlink = [&](ISocialPlatformAuthorizer& platform) {
    platform.Disconnect();
    Scenes::FindComponent<DisconnectSwitchAccountPopupV2>()->OnConnectClicked();
    FrameLoop::Run(1);
    EXPECT_TRUE(ReachesMenu());
  };
  StartGame();
  EXPECT_EQ(areLinked(), std::pair(true, false));
  unlink(service);
  EXPECT_EQ(areLinked(), std::pair(false, false));
  network.StartAuthorize();
  FrameLoop::Run(1);
  EXPECT_EQ(areLinked(), std::pair(false, true));
  switchBy(service);
  EXPECT_EQ(areLinked(), std::pair(true, false));
  switchBy(network);
  EXPECT_EQ(areLinked(), std::pair(false, true));
  unlink(network);
  EXPECT_EQ(areLinked(), std::pair(false, false));

  // No account in this test belongs to this player id yet, so the button links it to the current
  // account and no question about switching comes up.
  GameService::Install(std::make_unique<LocalGameService>()).playerId = "another";
  PlayerInfoWindowV2::Open(LocalUser::UserID());
  FrameLoop::Run(1);
  EXPECT_TRUE(IsShown("Offered"));
  Scenes::FindComponent<PlatformAchievementsButton>()->OnClicked();
  FrameLoop::Run(1);
  EXPECT_TRUE(IsShown("Linked")) << "the button beside it shows the change";
}

TEST_F(StartupTest, ASilentPlatformIsWaitedForHalfAMinute) {
  struct Silent : GameService {
    // The answer is dropped without being called, so the start can go on only by its own time
    // limit.
    void SignIn(engine::Answer<>) override {}
  };
  GameService::Install(std::make_unique<Silent>());
  Begin();
  // Still waiting after 29 seconds and in the menu at most 3 later: this puts the limit between 29
  // and 32 seconds.
  FrameLoop::Run(29);
  EXPECT_EQ(CustomSceneManager::CurrentScene().name, SceneNames::FirstLoadingAuth);
  EXPECT_TRUE(ReachesMenu(3));
}

TEST_F(StartupTest, OnIOSTheChosenAccountProvesThePlayer) {
  struct Center : GameCenter {
    bool Prepare() override { return true; }
    void Auth(engine::Answer<GCAuthResponse> done) override {
      // The signature bytes 0x0a and 0xff have to arrive in the request as upper-case hex digits,
      // 0AFF.
      Reply(done, kDone, {.ID = "G1", .Alias = "Ann", .Signature = "\x0a\xff", .Timestamp = 5});
    }
  };
  // Set before Begin, because the login depends on the family of the operating system: the request
  // must then say type=ios.
  Device().operatingSystemFamily = "iOS";
  GameCenter::Install(std::make_unique<Center>());
  Begin();
  FrameLoop::Run(1);
  ASSERT_TRUE(Popup(PopupPriority::Low));
  // Closing the popup with this result stands for a press of its Game Center button.
  Popup(PopupPriority::Low)->Destroy("GAME_CENTER_BTN_CLICKED");
  ASSERT_TRUE(ReachesMenu());
  EXPECT_THAT(last["auth/reg/"], AllOf(HasSubstr("&type=ios"), HasSubstr("=0AFF&"), Not(HasSubstr("slt"))));
  EXPECT_EQ(AuthIOSHelperWrapper::UsedLoginType(), IOSLoginType::GameCenter);

  GameCenter::Remove();
  StartAgain();
  EXPECT_EQ(AuthIOSHelperWrapper::UsedLoginType(), IOSLoginType::Guest);
}

TEST(Auth, TokensMoveIntoTheCredentialStoreAndEmulatedDevicesKeepTheirOwn) {
  Preferences::SetString("regtoken", "plain token");
  Preferences::SetString("aea_ruid", "emulated");
  EXPECT_EQ(AuthAndroidV2::Instance().RegisterToken, "plain token");
  EXPECT_FALSE(Preferences::Has("regtoken"));

  AuthEditorAndroid& emulated = AuthEditorAndroid::Instance();
  // Joined, the two give the id alone, so the token is empty: the emulated device has not taken
  // over the token of the real one.
  EXPECT_EQ(emulated.RegisterUID + emulated.RegisterToken, "emulated");
  emulated.RegisterToken = "own token";
  emulated.Save();
  EXPECT_EQ(Credentials::Get("aea_rtok"), "own token");
  EXPECT_EQ(Credentials::Get("regtoken"), "plain token");
}

TEST(Auth, SaysWhyNobodyIsSignedIn) {
  const std::string server = R"("srvs":[{"i":1,"t":1,"h":"10.0.0.1"}])";
  // The replies fail at different points: no JSON, a refusal, an empty server list, a version that
  // is too new, an error despite a true result, and a missing user id and key. The last three
  // include a server, so that the empty list is not what stops them.
  const std::pair<std::string, ErrorInfo::CODE> replies[] = {
      {"no JSON", ErrorInfo::CODE::SERVER_UNKNOWN_ERROR},
      {R"({"result":false,"error":97})", ErrorInfo::CODE::SYSTEM_ERROR},
      {R"({"result":true,"user_id":5,"key":"secret","srvs":[]})", ErrorInfo::CODE::SYSTEM_ERROR},
      {R"({"result":true,"user_id":5,"key":"secret","v":"999.0",)" + server + "}", ErrorInfo::CODE::NEED_UPDATE},
      {R"({"result":true,"error":302,)" + server + "}", ErrorInfo::CODE::USER_NAME_EXISTS},
      {R"({"result":true,)" + server + "}", ErrorInfo::CODE::SERVER_UNKNOWN_ERROR},
  };
  Time::UseManualClock();
  std::string reply;
  // The handler refers to the local `reply`, so the loop changes the answer by assigning to it.
  // For the same reason the handler is removed before the test ends.
  Http::SetLocalHandler(
      [&](const std::string&, const std::string&, const std::string&) { return HttpReply{.body = reply}; });
  const Object listener;
  std::optional<ErrorInfo::CODE> error;
  Auth::OnError.Add(&listener, [&](ErrorInfo::CODE code) { error = code; });
  for (const auto& [text, code] : replies) {
    reply = text;
    // Two neighbouring rows expect SYSTEM_ERROR. Without the reset, the code left by the first
    // would satisfy the wait for the second.
    error.reset();
    Auth::Check();
    FrameLoop::RunUntil([&] { return error.has_value(); }, 1);
    EXPECT_EQ(error, code) << text;
  }
  // Two of the replies carry user_id 5, yet a login that ends in an error must not leave a user
  // signed in.
  EXPECT_EQ(Auth::UserID(), 0u);
  Http::SetLocalHandler(nullptr);
}

TEST_F(StartupTest, AnotherServerLearnsNothingThatOpensAnAccountElsewhere) {
  Credentials::Set("regtoken", "the-token-of-the-own-server");
  Preferences::SetString("reguid", "own");
  // An account from an earlier version of the game, whose clients sent the same device id to all servers. The id is
  // doubled because the web server joins the parameters `did` and `dui`, which are equal.
  const int earlier = backend.accounts.CreateForDevice(Device().uniqueId + Device().uniqueId).Id();
  backend.web.address = "10.0.0.5:8080";
  AuthBase::SetOtherServer(backend.web.address);
  Begin();
  ASSERT_TRUE(ReachesMenu());
  // The server finds the earlier account although the request contains neither the plain device id
  // nor the token of the own server.
  EXPECT_EQ(Auth::UserID(), earlier);
  EXPECT_THAT(last["auth/reg/"],
              testing::Not(testing::AnyOf(testing::HasSubstr(Device().uniqueId), testing::HasSubstr("the-token"))));
  EXPECT_EQ(Credentials::Get("regtoken"), "the-token-of-the-own-server");
  // The setting is static and would otherwise still be in force for tests that run later in this
  // process.
  AuthBase::SetOtherServer("");
}
