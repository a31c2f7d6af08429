#include "engine/device/BugReports.h"
#include "engine/device/LocalServices.h"
#include "engine/storage/Preferences.h"
#include "game/platform/SimulatedDevice.h"
#include "game/startup/Auth.h"
#include "game/startup/auth/AuthHelperBase.h"
#include "game/startup/auth/AuthIOSHelpers.h"
#include "game/startup/services/UserReportingManager.h"
#include "tests/TestFolder.h"
#include "tests/game/ui/menu/MenuTest.h"
#include "tests/game/ui/settings/SettingsHand.h"

using namespace engine;
using Hand = SettingsHand;
using testing::HasSubstr;

namespace {

class AccountInMenu : public MenuTest {
 protected:
  void Open() {
    if (!std::exchange(_isStarted, true)) Start();
    Click("Settings");
    Hand::Click("AccountTab");
  }
  static void Answer(std::string_view part) {
    Hand::Click(part);
    FrameLoop::RunUntil([] { return Ajax::Complete(); });
    FrameLoop::Run(0.2f);
  }
  void EnterMenuAgain() {
    FrameLoop::Run(0.2f);
    ASSERT_TRUE(FrameLoop::RunUntil(&ConnectionManager::IsOnline));
    Settle();
    while (Popup()) {  // closes the popups for new players
      PopupManagerV2::Instance().DestroyAllPopupsInAllLayers();
      FrameLoop::Run(1);
    }
  }

 private:
  bool _isStarted = false;
};

// Declines the sign-in at the start, so that the player is a guest.
class AccountOnPhone : public AccountInMenu {
 protected:
  AccountOnPhone() {
    backend.hasTestStore = true;
    AuthAndroidHelper::OnUserRejectedLoginWithGP();
    service.playerId = "ann";
  }
  static bool IsLinked() { return Hand::IsShown("SaveProgress/Linked"); }

  LocalGameService& service = GameService::Install(std::make_unique<LocalGameService>());
};

}  // namespace

TEST_F(AccountInMenu, ItIsDeletedAfterTwoQuestionsAndATickAndMayBeKept) {
  Open();
  EXPECT_FALSE(Hand::IsShown("SaveProgress") || Hand::IsShown("Regions"));
  Answer("Keep/Content");
  Answer("Confirm");  // the highlighted button, which keeps the account
  EXPECT_TRUE(Hand::IsShown("Keep"));
  Answer("Keep/Content");
  Answer("Cancel");
  Answer("Yes");  // ignored until the box is ticked
  EXPECT_EQ(player.deletionTime, 0);
  Answer("Confirm");
  Answer("Yes");
  EXPECT_GT(player.deletionTime, Now());
  EXPECT_EQ(Auth::Time2Delete(), player.deletionTime);
  Answer("Ok");
  EXPECT_THAT(Hand::TextOf("Leave/Hint"), HasSubstr("14"));

  Answer("Leave/Content");
  Answer("Confirm");
  Answer("Ok");
  EXPECT_EQ(player.deletionTime + Auth::Time2Delete(), 0);
  EXPECT_TRUE(Hand::IsShown("Keep"));
}

TEST_F(AccountInMenu, AReportIsSavedOnceItSaysEnough) {
  const TestFolder folder;
  BugReports::Install(std::make_unique<FolderBugReports>(folder.path));
  Start();
  Click("Settings");
  Hand::Click("Report");
  FrameLoop::Run(0.3f);
  const std::string enough(50, 'x');
  const std::tuple<std::string, std::string, std::string, std::string> forms[] = {
      {"Too short", "a@b.cd", enough, "10"},
      {"Long enough", "ab.cd", enough, "60"},
      {"Long enough", "a@b.cd", enough.substr(1), "1000"},
      {"Long enough", "a@b.cd", enough, ""}};
  for (const auto& [summary, email, description, complaint] : forms) {
    Hand::Part("Summary").GetComponent<InputField>()->SetText(summary);
    Hand::Part("Email").GetComponent<InputField>()->SetText(email);
    Hand::Part("Description").GetComponent<InputField>()->SetText(description);
    Hand::Part("Type").GetComponent<Dropdown>()->SetValue(3);
    Answer("Send");
    if (complaint.empty()) break;
    EXPECT_THAT(Hand::TextOf("Message"), HasSubstr(complaint));
    Popup()->OnCloseBtnClicked();
  }
  EXPECT_THAT(Hand::TextOf("SuccessText"), HasSubstr(folder.path.string()));
  const std::string report = ReadFile(std::filesystem::directory_iterator(folder.path)->path() / "report.json");
  EXPECT_THAT(report, HasSubstr(Format("ID: {0} xxx", player.Id())));
  EXPECT_THAT(report, HasSubstr(UserReportingManager::CategoryOf(UserReportingManager::ReportType::Complaint)));
}

TEST_F(AccountInMenu, AReportThatCannotBeSentKeepsItsText) {
  struct Offline : BugReports {
    void Ping(engine::Answer<> done) override { Reply(done, kDone); }
    void Send(const BugReport&, Callback<float, float>, engine::Answer<> done) override {
      Refuse(done, {1, "offline"});
    }
  };
  BugReports::Install(std::make_unique<Offline>());
  Start();
  Click("Settings");
  Hand::Click("Report");
  FrameLoop::Run(0.3f);
  const std::string description(50, 'x');
  Hand::Part("Summary").GetComponent<InputField>()->SetText("Long enough");
  Hand::Part("Email").GetComponent<InputField>()->SetText("a@b.cd");
  Hand::Part("Description").GetComponent<InputField>()->SetText(description);
  Answer("Send");
  FrameLoop::Run(0.3f);
  EXPECT_TRUE(Hand::IsShown("Failed"));
  Popup()->OnCloseBtnClicked();
  Hand::Click("Report");
  FrameLoop::Run(0.3f);
  EXPECT_EQ(Hand::Part("Description").GetComponent<InputField>()->GetText(), description);
}

TEST_F(AccountInMenu, AnUnfinishedReportIsKeptIfTheGameClosesIt) {
  const TestFolder folder;
  BugReports::Install(std::make_unique<FolderBugReports>(folder.path));
  Start();
  Click("Settings");
  Hand::Click("Report");
  FrameLoop::Run(0.3f);
  Hand::Part("Description").GetComponent<InputField>()->SetText("The door is");
  PopupManagerV2::Instance().DestroyAllPopupsInAllLayers();  // as at the end of a battle
  FrameLoop::Run(0.3f);
  Click("Settings");
  Hand::Click("Report");
  FrameLoop::Run(0.3f);
  EXPECT_EQ(Hand::Part("Description").GetComponent<InputField>()->GetText(), "The door is");
  Hand::Part("Description").GetComponent<InputField>()->SetText("");  // the text would also be kept for other tests
}

TEST_F(AccountOnPhone, ItIsLinkedAndParted) {
  const int id = player.Id();
  Open();
  EXPECT_FALSE(IsLinked());
  Answer("SaveProgress/Content");
  EXPECT_TRUE(IsLinked());
  EXPECT_EQ(player.links.count("google"), 1u);

  Answer("SaveProgress/Content");
  Answer("Confirm");
  EnterMenuAgain();
  EXPECT_NE(LocalUser::UserID(), id);
  EXPECT_TRUE(Auth::IsGuest());

  Click("Guest");
  EXPECT_FALSE(IsLinked());
  // The platform account belongs to the first profile, so the game asks whether to switch.
  Answer("SaveProgress/Content");
  Answer("Confirm");
  EnterMenuAgain();
  EXPECT_EQ(LocalUser::UserID(), id);
  EXPECT_FALSE(Auth::IsGuest());
}

TEST_F(AccountOnPhone, ARefusalOfThePlatformLeavesAGuest) {
  service.isKnown = service.isAccepted = false;
  Open();
  Answer("SaveProgress/Content");
  EXPECT_FALSE(IsLinked() || Popup()->CurrentType() == PopupType::WaitingPopup);
  backend.hasTestStore = false;
  service.isAccepted = true;
  Answer("SaveProgress/Content");
  EXPECT_EQ(Popup()->CurrentType(), PopupType::WaitingPopup);
  FrameLoop::Run(61);
  EXPECT_NE(Popup()->CurrentType(), PopupType::WaitingPopup);
  EXPECT_TRUE(player.links.empty());
}

TEST_F(AccountInMenu, WhoMayChoosesHisRegion) {
  player.rights.t = 1;
  std::string restart;
  CustomSceneManager::OnRestart.Add(
      this, [&](CustomSceneManager::RestartType, const std::string& reason) { restart = reason; });
  Open();
  SceneObject& regions = Hand::Part("Regions");
  EXPECT_EQ(regions.ChildCount(), 6);
  Click(regions.Child(1));
  FrameLoop::Run(1.1f);
  EXPECT_EQ(restart, "Attempt to change region to NA.");
  EnterMenuAgain();
  EXPECT_EQ(WebUrls::CurrentRegion(), "NA");
  EXPECT_EQ(LocalUser::UserID(), player.Id());
}

// The device remembers several ways to sign in. None of them may restore the account after the player has disconnected
// it.
TEST_F(AccountInMenu, OnIOSBothOfItsAccountsOpenTheProfile) {
  backend.hasTestStore = true;
  Start();
  Device().operatingSystemFamily = "iOS";  // on iOS, guests are asked before the menu
  AuthIOSHelperWrapper::SetUsedLoginType(IOSLoginType::Guest);
  GameCenter::Install(std::make_unique<LocalGameCenter>());
  AppleID::Install(std::make_unique<LocalAppleID>());
  const int id = LocalUser::UserID();
  const auto press = [&](const char* button) {
    Click("Settings");
    Hand::Click("AccountTab");
    Answer(button);
  };
  press("SaveProgress/GameService");
  Answer("SaveProgress/AppleID");
  EXPECT_EQ(backend.accounts.Find(id)->links.size(), 2u);
  EXPECT_EQ(AuthIOSHelperWrapper::UsedLoginType(), IOSLoginType::AppleID);
  Answer("SaveProgress/AppleID");
  Answer("Confirm");
  EnterMenuAgain();
  EXPECT_NE(LocalUser::UserID(), id);

  press("SaveProgress/GameService");
  Answer("Confirm");
  EnterMenuAgain();
  EXPECT_EQ(LocalUser::UserID(), id);
}
