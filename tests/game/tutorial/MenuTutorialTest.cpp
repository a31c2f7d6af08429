/*
 * Plays a new player's first start against a simulated backend, from the tutorial prompt through
 * the menu tutorial to the first battle search. Newcomer prepares the account, replaces the battle
 * tutorial with a jump to the menu and gives access to prompt, overlay and the button to press
 * next. The parameterized test walks the whole way once for each input device. The others leave
 * that way: skipping, a lost account, a lost reply, a popup in between and a restart without an
 * answer. Rewards are checked in the backend's account, not in the UI.
 */
#include <gmock/gmock.h>

#include "engine/input/Devices.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/FocusNavigation.h"
#include "game/rooms/loading/LoadingBattleWindowV2.h"
#include "game/startup/scenes/FirstLoadingMainManagerV2.h"
#include "game/tutorial/TutorialFlow.h"
#include "game/tutorial/menu/MenuTutorialUIV2.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/uikit/MainSceneGui.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/InfoPopup.h"
#include "game/uikit/popups/ItemRewardPopups.h"
#include "game/uikit/popups/StartTutorialPromptPopupV2.h"
#include "tests/game/Support.h"
#include "tests/game/startup/StartupTest.h"

using namespace engine;
using testing::Contains;
using testing::IsEmpty;

namespace {

enum : int { kUpgradedRifle = 111, kRockets = 120, kPack = 701 };

// A player who starts the game for the first time.
struct Newcomer : StartupTest {
  Newcomer() {
    backend.accounts.beginning = backend::Account::kNewcomer;
    FirstLoadingMainManagerV2::OffersTutorial = true;
    // Skips the battle tutorial.
    TutorialFlow::OnBattleTutorialWanted.RemoveAll();
    TutorialFlow::OnBattleTutorialWanted.Add(this, [this](bool isMenuNext) {
      ++trainings;
      // The menu reads this flag while loading, so it is set before the scene is requested.
      TutorialFlow::StartMenuTutorOnMenuLoading = isMenuNext;
      CustomSceneManager::LoadScene(SceneNames::Menu);
    });
  }

  // Gives null when no popup is open or when the top one is of another type.
  static StartTutorialPromptPopupV2* Prompt() {
    return dynamic_cast<StartTutorialPromptPopupV2*>(PopupManagerV2::Instance().TopPopup());
  }
  void Start() {
    Begin();
    // Either outcome ends the wait, so callers check Prompt() themselves. A failed ASSERT leaves
    // only this method, not the test that called it.
    ASSERT_TRUE(FrameLoop::RunUntil([] { return Prompt() || CustomSceneManager::IsCurrentSceneIsMenu(); }, 30));
  }
  // Looks up whoever is logged in now, so after a new registration the same call gives a different
  // account.
  backend::Account& Account() { return *backend.accounts.Find(LocalUser::UserID()); }

  static MenuTutorialUIV2* Overlay() {
    return MainSceneGui::Instance()->MenuTutorialContainer().GetComponentInChildren<MenuTutorialUIV2>(true);
  }
  // Returns the default button of the topmost canvas that has one: of the overlay, or of a popup or window while the
  // overlay is hidden.
  static Button* NextButton() {
    for (const Canvas* canvas : Canvas::Layers()) {
      for (Button* const button : canvas->Owner().GetComponentsInChildren<Button>()) {
        if (button->IsDefault() && FocusNavigation::IsReachable(*button)) return button;
      }
    }
    return nullptr;
  }
  // Each state gets a frame of its own, since a press and release within one frame could go
  // unseen.
  static void Press(void (*simulate)(std::string_view, bool), std::string_view name) {
    for (const bool isDown : {true, false}) {
      simulate(name, isDown);
      FrameLoop::Step();
    }
  }

  LoggedLines log;
  int trainings = 0;
};

// The loading window exists while a battle is being sought, and that is where the tutorial leads.
bool IsSearching() {
  return Scenes::FindComponent<LoadingBattleWindowV2>();
}

// --- ways to press the next button

void ByMouse() {
  Button* const button = Newcomer::NextButton();
  if (!button) return;
  Devices::SimulateMouse(button->Rectangle().ScreenRect().Center());
  // The first frame, with the button up, lets the UI notice the pointer over its target before the
  // press.
  for (const bool isDown : {false, true, false}) {
    Devices::SimulateMouseButton(MouseButton::Left, isDown);
    FrameLoop::Step();
  }
}
// A touch has no hover, so it begins and ends on the button's centre without a frame before it.
void ByTouch() {
  Button* const button = Newcomer::NextButton();
  if (!button) return;
  for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
    Devices::SimulateTouch(0, phase, button->Rectangle().ScreenRect().Center());
    FrameLoop::Step();
  }
}
// Key and gamepad aim at nothing: the press goes to whatever has the focus, which tests that the
// focus is on the right button.
void ByKey() {
  Newcomer::Press(&Devices::SimulateKey, "return");
}
void ByGamepad() {
  Newcomer::Press(&Devices::SimulateGamepadButton, "a");
}

}  // namespace

struct MenuTutorial : Newcomer, testing::WithParamInterface<void (*)()> {};

TEST_P(MenuTutorial, LeadsWhoeverPressesWhatIsShownIntoHisFirstBattle) {
  // The gamepad has to be connected before the game starts.
  if (GetParam() == &ByGamepad) Devices::SimulateGamepad(true);
  Start();
  ASSERT_TRUE(Prompt());
  Prompt()->OnStartTutorialBtnClicked();
  ASSERT_TRUE(ReachesMenu());
  // Drops errors logged up to here, so the check at the end covers just the menu tutorial.
  log.Take(LogLevel::Error);
  std::vector<WindowType> way;
  // Each round gives the UI a second to settle, notes the window and presses once. The limit of
  // 120 rounds ends a tutorial that is stuck.
  for (int seconds = 0; seconds < 120; ++seconds) {
    FrameLoop::Run(1);
    if (IsSearching()) break;
    const WindowType window = WindowsManagerV2::Instance()->ActiveWindow()->Type();
    // A window is noted when it differs from the last one, so several presses in it count once.
    // Equipment is listed twice because Weapons was open in between.
    if (way.empty() || way.back() != window) way.push_back(window);
    GetParam()();
    if (Overlay()) Press(&Devices::SimulateKey, "escape");  // the overlay ignores it
  }
  using enum WindowType;
  EXPECT_THAT(way, testing::ElementsAre(ChestOpening, Lobby, Equipment, Weapons, Equipment, KillStreaks));
  EXPECT_TRUE(IsSearching());
  FrameLoop::Run(2);
  EXPECT_FALSE(TutorialFlow::IsTutorialActive);
  EXPECT_FALSE(Overlay());
  EXPECT_THAT(log.Take(LogLevel::Error), IsEmpty());

  // The rewards must have reached the server: the upgraded rifle, the rockets and the pack are in
  // the first kit, and the money is exactly 1000.
  const Loadout& kit = Account().kits.at(1);
  EXPECT_EQ(kit.weapons[0], kUpgradedRifle);
  EXPECT_EQ(kit.killStreaks[1], kRockets);
  EXPECT_THAT(kit.wears, Contains(kPack));
  EXPECT_EQ(Account().info.vcur, 1000);
}
std::string NameOf(const testing::TestParamInfo<void (*)()>& way) {
  // The names are matched by position, so this list has to keep the order and length of the Values
  // list below.
  return std::vector{"Mouse", "Touch", "Key", "Gamepad"}[way.index];
}
INSTANTIATE_TEST_SUITE_P(By, MenuTutorial, testing::Values(&ByMouse, &ByTouch, &ByKey, &ByGamepad), &NameOf);

TEST_F(Newcomer, WhoSkipsTheTrainingHasItsRewardsOnceAndIsAskedNoMore) {
  Start();
  ASSERT_TRUE(Prompt());
  Prompt()->OnSkipTutorialBtnClicked();
  ASSERT_TRUE(FrameLoop::RunUntil(&Overlay, 30));
  for (int seconds = 0; seconds < 30 && TutorialFlow::IsTutorialActive; ++seconds) {
    FrameLoop::Run(1);
    // The tutorial may have ended during the second just run; another click would then press a
    // button of the ordinary menu.
    if (TutorialFlow::IsTutorialActive) ByMouse();  // collects the chest's contents
  }
  EXPECT_FALSE(TutorialFlow::IsTutorialActive);
  EXPECT_EQ(trainings, 0);
  EXPECT_TRUE(dynamic_cast<CompleteUpgradePopup*>(PopupManagerV2::Instance().TopPopup())) << "he sees what it paid for";
  EXPECT_EQ(Account().kits.at(1).weapons[0], kUpgradedRifle);
  EXPECT_EQ(Account().info.vcur, 1000);

  // A second start of the same account must go straight to the menu, and unchanged money shows
  // that the rewards weren't paid again.
  Begin();
  ASSERT_TRUE(FrameLoop::RunUntil([] { return Prompt() || CustomSceneManager::IsCurrentSceneIsMenu(); }, 30));
  EXPECT_FALSE(Prompt());
  EXPECT_EQ(Account().info.vcur, 1000);
}

TEST_F(Newcomer, IsToldIfTheServerHasLostTheAccount) {
  Start();
  const auto notice = [] { return dynamic_cast<InfoPopup*>(PopupManagerV2::Instance().TopPopup()); };
  for (const char* beginning : {backend::Account::kNewcomer, backend::Account::kTrained}) {
    backend.accounts.beginning = beginning;
    // The reference is taken before the restart and read after it, when Account() already means
    // the newly made account.
    backend::Account& account = Account();
    // Without device and registration the server can't match the player to this account, so the
    // login ends in a new one of the kind set above.
    account.device.clear();
    account.registration.clear();
    Begin();
    ASSERT_TRUE(FrameLoop::RunUntil(notice, 30)) << beginning;
    EXPECT_NE(LocalUser::UserID(), account.Id());
    notice()->OnCloseBtnClicked();
    FrameLoop::Run(0.5f);
    // The notice comes in both cases, but the tutorial is offered afterwards only if the new
    // account is a newcomer's.
    EXPECT_EQ(Prompt() != nullptr, beginning == backend::Account::kNewcomer);
  }
  EXPECT_TRUE(CustomSceneManager::IsCurrentSceneIsMenu());
}

TEST_F(Newcomer, ALostReplyEndsInTheLobby) {
  Start();
  Prompt()->OnSkipTutorialBtnClicked();
  // From here on the replies for this path arrive empty. The tutorial must give up and free the
  // lobby, not wait behind its overlay.
  changes["contract/cc/"] = [](HttpReply& reply) { reply = {}; };
  ASSERT_TRUE(FrameLoop::RunUntil(&Overlay, 30));
  EXPECT_TRUE(FrameLoop::RunUntil([] { return !TutorialFlow::IsTutorialActive; }, 90));
  EXPECT_FALSE(Overlay());
  EXPECT_EQ(WindowsManagerV2::Instance()->ActiveWindow()->Type(), WindowType::Lobby);
}

TEST_F(Newcomer, IsToldOfTroubleBeforeTheTutorialGoesOn) {
  Start();
  Prompt()->OnStartTutorialBtnClicked();
  // Tells whether the next button belongs to the overlay itself. It dereferences Overlay(), so
  // that has to be checked first, as the loop below does.
  const auto leadsToArmory = [] { return NextButton() && NextButton()->Owner().IsChildOf(Overlay()->Owner()); };
  ASSERT_TRUE(FrameLoop::RunUntil(
      [&] {
        // Until the overlay shows a button of its own, the buttons beneath it are clicked to move
        // the tutorial on.
        if (Overlay() && !leadsToArmory()) ByMouse();
        return Overlay() && leadsToArmory();
      },
      30));
  auto* const trouble = PopupManagerV2::Instance().Show<InfoPopup>(PopupPriority::Critical);
  trouble->FillButtonsWithText("OK");
  FrameLoop::Run(1);
  // The critical popup has to lie above the overlay, or the player could go on without having seen
  // it.
  ASSERT_TRUE(NextButton() && NextButton()->Owner().IsChildOf(trouble->Owner()));
  ByMouse();
  FrameLoop::Run(1);
  EXPECT_TRUE(leadsToArmory());
}

TEST_F(Newcomer, IsAskedAgainAtTheNextStartWhenHeHasNotAnswered) {
  Start();
  ASSERT_TRUE(Prompt());
  // The prompt is left open, so no answer is stored, and the full restart has to ask again without
  // having started a training.
  CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Full, "a closed window");
  ASSERT_TRUE(FrameLoop::RunUntil([] { return Prompt() || CustomSceneManager::IsCurrentSceneIsMenu(); }, 30));
  EXPECT_TRUE(Prompt());
  EXPECT_EQ(trainings, 0);
}
