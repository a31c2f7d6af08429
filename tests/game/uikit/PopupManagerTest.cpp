#include "game/uikit/PopupManagerV2.h"

#include "engine/device/LocalServices.h"
#include "engine/device/SystemActions.h"
#include "engine/json/Json.h"
#include "engine/render/Renderer.h"
#include "game/core/diagnostics/GameError.h"
#include "game/uikit/GameErrorPopupV2.h"
#include "game/uikit/MainSceneGui.h"
#include "game/uikit/popups/AccountPopups.h"
#include "game/uikit/popups/InfoPopup.h"
#include "game/uikit/popups/PromptPopupV2.h"
#include "game/uikit/popups/RateUsPopupV2.h"
#include "game/uikit/popups/WaitingPopupV2.h"
#include "tests/game/uikit/KitTest.h"

using namespace engine;
using enum PopupPriority;

namespace {

class Popups : public KitTest {
 protected:
  PopupManagerV2& popups = PopupManagerV2::Instance();
  Object owner;
  std::vector<std::string> results;

  template <class T>
  T* Heard(T* popup) {
    popup->AddDestroyEventListener(&owner,
                                   [this](const std::string& result, const std::any&) { results.push_back(result); });
    return popup;
  }
  static bool IsSeen(const PopupInfoV2* popup) { return popup->Owner().IsActive(); }
  using Results = std::vector<std::string>;
};

}  // namespace

TEST_F(Popups, HigherLayersHideLowerOnes) {
  PopupInfoV2* low = popups.Show<InfoPopup>();
  PopupInfoV2* normal = popups.Show<PromptPopupV2>(Normal);
  PopupInfoV2* error = popups.ShowErrorPopup();
  PopupInfoV2* nextError = popups.ShowErrorPopup();
  EXPECT_EQ(popups.OpenedPopupsCount(), 4);
  EXPECT_FALSE(IsSeen(low) || IsSeen(normal) || IsSeen(error));
  EXPECT_TRUE(IsSeen(nextError));

  nextError->Destroy();
  EXPECT_FALSE(popups.DestroyPopup(nextError));
  EXPECT_TRUE(IsSeen(error));
  error->Destroy();
  EXPECT_TRUE(IsSeen(normal));
  EXPECT_FALSE(IsSeen(low));
  normal->Destroy();
  EXPECT_TRUE(IsSeen(low));
}

TEST_F(Popups, OnlyTheLowLayerTakesDuplicatesUnasked) {
  PopupInfoV2* first = popups.Show<InfoPopup>();
  PopupInfoV2* second = popups.Show<InfoPopup>();
  EXPECT_TRUE(first != second && IsSeen(first) && IsSeen(second));
  PopupInfoV2* third = popups.Show<InfoPopup>(Low, true);
  EXPECT_TRUE(IsSeen(third) && !IsSeen(second));
  EXPECT_FALSE(popups.IsContained(PopupType::InfoPopup));

  PopupInfoV2* prompt = popups.Show<PromptPopupV2>(Normal);
  PopupInfoV2* above = popups.Show<InfoPopup>(Normal);
  EXPECT_EQ(popups.ShowPopup(PopupType::PromptPopup, Normal), prompt);
  EXPECT_EQ(popups.ShowPopup(PopupType::None, Normal), nullptr);
  EXPECT_TRUE(IsSeen(above));  // still visible, because neither call has shown another popup
}

TEST_F(Popups, AListenerMayFailOrShowTheNextOne) {
  PopupInfoV2* below = popups.Show<InfoPopup>();
  PopupInfoV2* closing = popups.Show<PromptPopupV2>();
  PopupInfoV2* next = nullptr;
  closing->AddDestroyEventListener(&owner, [](const std::string&, const std::any&) { throw std::runtime_error("x"); });
  closing->AddDestroyEventListener(&owner,
                                   [&](const std::string&, const std::any&) { next = popups.Show<WaitingPopupV2>(); });
  const Ref<PopupInfoV2> gone = closing;
  EXPECT_TRUE(popups.DestroyPopup(closing));
  FrameLoop::Step();
  EXPECT_FALSE(gone);
  EXPECT_TRUE(IsSeen(next) && !IsSeen(below));
}

TEST_F(Popups, AScenesEndClosesThemFromTheLowestLayerAndTheTop) {
  bool isBlocked = false;
  PopupManagerV2::OnBlockWindows.Add(&owner, [&](bool blocks) { isBlocked = blocks; });
  for (const auto& [priority, name] : {std::pair{Critical, "c"}, {Low, "a2"}, {Normal, "b"}, {Low, "a1"}}) {
    Heard(popups.Show<InfoPopup>(priority, true))->SetClosingResult(name);
  }
  EXPECT_TRUE(isBlocked);
  Scenes::Load("Elsewhere");
  EXPECT_EQ(results, (Results{"a1", "a2", "b", "c"}));
  EXPECT_FALSE(isBlocked || popups.HaveAnyOpenedPopup() || popups.IsBackgroundShown());
}

TEST_F(Popups, OneWithoutABackgroundTakesThatOfAnother) {
  PopupInfoV2& original = *Templates::Load("Gui/Prefabs/LumenPopups/InfoPopup")->GetComponent<InfoPopup>();
  ReadJson(Json::Parse(R"({"useBackground": false})"), original.Class(), original.Class().Instance(original));
  popups.Show<PromptPopupV2>();
  PopupInfoV2* bare = popups.Show<InfoPopup>();
  EXPECT_FALSE(popups.IsBackgroundShown());
  bare->Destroy();
  EXPECT_TRUE(popups.IsBackgroundShown());

  popups.Show<PromptPopupV2>(Critical);
  popups.Show<InfoPopup>(Low, true);
  EXPECT_TRUE(popups.IsBackgroundShown()) << "the bare one lies below";
}

TEST_F(Popups, OnlyThoseThatAreSeenHoldTheControls) {
  std::multiset<PopupType> holders;
  PopupInfoV2::OnInputActionMapWanted.Add(&owner, [&](int, PopupType type) { holders.insert(type); });
  PopupInfoV2::OnInputActionMapReleased.Add(&owner, [&](int, PopupType type) { holders.extract(type); });
  popups.Show<InfoPopup>();
  PopupInfoV2* error = popups.ShowErrorPopup();
  EXPECT_EQ(holders, std::multiset{PopupType::GameErrorPopup});
  error->Destroy();
  EXPECT_EQ(holders, std::multiset{PopupType::InfoPopup});
}

TEST_F(Popups, TheBackKeyIsTheTopOnesAlone) {
  int unheard = 0;
  Pointer::OnCancel.Add(&owner, [&] { ++unheard; });
  for (const auto& [type, result] : {std::pair{PopupType::PromptPopup, "CLOSE_BTN_CLICKED"},
                                     {PopupType::StartTutorialPromptPopup, "SKIP_TUTORIAL_BTN_CLICKED"},
                                     {PopupType::GameErrorPopup, "IS_CLOSED_BY_USER_OR_TIMOUT"},
                                     {PopupType::RestartGamePopup, ""},
                                     {PopupType::LogInIOSPopup, ""},
                                     {PopupType::ConnectIOSAccountPopup, "CLOSE_BTN_CLICKED"},
                                     {PopupType::WaitingPopup, ""}}) {
    results = {""};
    popups.Show<InfoPopup>();
    Heard(popups.ShowPopup(type, Critical));
    Key("escape");
    EXPECT_EQ(results.back(), result);
    EXPECT_NE(popups.GetCurrentPopup(Low), nullptr);
    popups.DestroyAllPopupsInAllLayers();
  }
  EXPECT_EQ(unheard, 0);
  Key("escape");
  EXPECT_EQ(unheard, 1);
}

TEST_F(Popups, APromptIsAnsweredByMouseKeysAndGamepad) {
  Click(Part<Button>(*Heard(popups.Show<PromptPopupV2>()), "Cancel"));
  Click(Part<Button>(*Heard(popups.Show<PromptPopupV2>()), "Close"));
  Heard(popups.Show<PromptPopupV2>());
  FrameLoop::Step();
  Key("return");
  Heard(popups.Show<PromptPopupV2>());
  FrameLoop::Run(0.3f);
  Devices::SimulateGamepad(true);
  for (const char* button : {"dpleft", "a"}) {
    for (const bool isDown : {true, false}) {
      Devices::SimulateGamepadButton(button, isDown);
      FrameLoop::Step();
    }
  }
  EXPECT_EQ(results, (Results{"NO_BTN_CLICKED", "CLOSE_BTN_CLICKED", "YES_BTN_CLICKED", "NO_BTN_CLICKED"}));
}

TEST_F(Popups, SwappedButtonsKeepTheirAnswersUnderAnError) {
  PromptPopupV2* prompt = Heard(popups.Show<PromptPopupV2>());
  prompt->FillButtonsWithText("Leave", "Stay");
  prompt->SwapButtons();
  popups.ShowErrorPopup()->Destroy();
  EXPECT_EQ(Part<Text>(*prompt, "Confirm/Label").GetText(), "Stay");
  Part<Button>(*prompt, "Confirm").Click();
  EXPECT_EQ(results, Results{"NO_BTN_CLICKED"});
}

TEST_F(Popups, ATickIsGoneAfterAnotherPopupHasCoveredIt) {
  const ConfirmPromptPopup* prompt = popups.Show<ConfirmPromptPopup>();
  const auto& yes = Part<Button>(*prompt, "Yes");
  auto& tick = *prompt->Owner().GetComponentInChildren<Toggle>();
  EXPECT_FALSE(yes.IsInteractable());
  tick.SetOn(true);
  EXPECT_TRUE(yes.IsInteractable());
  popups.ShowErrorPopup()->Destroy();
  EXPECT_FALSE(tick.IsOn() || yes.IsInteractable());
}

TEST_F(Popups, ReadyMadeTextsArePlainAndStay) {
  InfoPopup* info = popups.Show<InfoPopup>();
  info->FillWithText("Title", "<size=200>big");
  info->FillWithLocalization("Popups/titleAttention", "Popups/txtNotEnoughBP");
  EXPECT_EQ(info->Message(), "<size=200>big");
  EXPECT_FALSE(Part<Text>(*info, "Message").IsRich());
}

TEST_F(Popups, FitANarrowScreenWithAnyText) {
  Renderer::Resize(1024, 768);
  std::string endless;
  for (int i = 0; i < 2000; ++i) endless += "word ";
  const PopupInfoV2* error = GameErrorPopupV2::Tell({.title = endless, .text = endless});
  FrameLoop::Run(0.5f);
  const Rect panel = Part<UiRect>(*error, "Panel").ScreenRect();
  EXPECT_TRUE(panel.x > 0 && panel.y > 0 && panel.x + panel.width < 1024 && panel.y + panel.height < 768);
  EXPECT_FLOAT_EQ(MainSceneGui::Instance()->GUIWidth(), 1600);
  EXPECT_NEAR(MainSceneGui::Instance()->AspectFactor(), 4.0f / 3, 1e-4f);
  Renderer::Resize(1600, 900);
}

TEST_F(Popups, AnErrorHasItsFullTimeWheneverItComesOnTop) {
  int closed = 0;
  const Callback<> count{&owner, [&] { ++closed; }};
  ShowGameError({.text = "first", .destroyByTimer = true, .onClosed = count});
  FrameLoop::Run(4);
  const PopupInfoV2* stays = GameErrorPopupV2::Tell({.text = "second", .onClosed = count});
  FrameLoop::Run(10);
  EXPECT_EQ(closed, 0);
  Part<Button>(*stays, "Ok").Click();
  FrameLoop::Run(4.8f);
  EXPECT_EQ(closed, 1);
  FrameLoop::Run(0.4f);
  EXPECT_EQ(closed, 2);

  ShowGameError({.text = "third", .onClosed = count});
  Scenes::Load("Elsewhere");
  EXPECT_EQ(closed, 2);
}

TEST_F(Popups, AWaitEndsByItsConditionItsTimeOrItsOwner) {
  bool isBusy = false;
  EXPECT_TRUE(WaitingPopupV2::ShowPopupWhile({&owner, [&] { return isBusy; }}, 9)->IsDestroyed());
  isBusy = true;
  Heard(WaitingPopupV2::ShowPopupWhile({&owner, [&] { return isBusy; }}, 9));
  FrameLoop::Run(1);
  isBusy = false;
  FrameLoop::Step();
  {
    const Object passing;
    Heard(WaitingPopupV2::ShowPopupWhile({&passing, [] { return true; }}, 9));
  }
  FrameLoop::Step();
  EXPECT_EQ(results, (Results{"IS_CLOSED_BY_CONDITION", "IS_CLOSED_BY_CONDITION"}));

  results.clear();
  Heard(WaitingPopupV2::ShowPopupWhile({&owner, [] { return true; }}, 2));
  FrameLoop::Run(1);
  PopupInfoV2* cover = popups.ShowErrorPopup();
  FrameLoop::Run(10);
  cover->Destroy();
  FrameLoop::Run(0.9f);
  EXPECT_EQ(results, Results{});
  FrameLoop::Run(0.2f);
  EXPECT_EQ(results, Results{"IS_CLOSED_BY_TIMOUT"});
}

TEST_F(Popups, ANewWaitAsksTheOldOneOnceAndTakesItsPlace) {
  int asked = 0;
  Heard(WaitingPopupV2::ShowPopupWhile({&owner, [&] { return ++asked > 0; }}, 300));
  PopupInfoV2* purchase = WaitingPurchasePopup::ShowPopupWhile({&owner, [] { return true; }}, 300);
  EXPECT_EQ(asked, 2);
  EXPECT_EQ(results, Results{"IS_CLOSED_BY_TIMOUT"});
  EXPECT_EQ(popups.OpenedPopupsCount(), 1);
  EXPECT_EQ(purchase->CurrentType(), PopupType::WaitingPurchasePopup);
}

TEST_F(Popups, WhoWantsToRateGetsTheStoresPromptOrElseItsPage) {
  struct Browser : Links {
    bool Launch(const std::string&) override { return hasOpened = true; }
    bool hasOpened = false;
  };
  const Browser& browser = Links::Install(std::make_unique<Browser>());
  for (const bool hasPrompt : {true, false}) {
    auto prompt = std::make_unique<LocalReviewPrompt>();
    prompt->isShown = hasPrompt;
    ReviewPrompt::Install(std::move(prompt));
    PopupManagerV2::Instance().Show<RateUsPopupV2>();
    FrameLoop::Run(0.3f);
    for (int tap = 0; tap < 2; ++tap) Key("return");  // the second press must be ignored
    EXPECT_TRUE(FrameLoop::RunUntil([] { return !PopupManagerV2::Instance().HaveAnyOpenedPopup(); }));
    EXPECT_NE(browser.hasOpened, hasPrompt);
  }
}
