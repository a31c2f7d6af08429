#include "engine/text/Localisation.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/ui/menu/frame/TabsWindowBaseV2.h"
#include "game/ui/menu/items/EquipmentSelectWindowV2.h"
#include "game/ui/menu/widgets/SmallWidgets.h"
#include "game/uikit/popups/InfoPopup.h"
#include "game/uikit/views/Tabs.h"
#include "tests/game/ui/menu/MenuTest.h"

using namespace engine;
using enum WindowType;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using ViewState = MainMenuHeadV2::ViewState;

// Replaces an item's panel, and stores what it is asked to show.
struct TestInfoView : EquipmentBaseInfoViewV2 {
  void Fill(CCItem& item) override { shown = item.ItemID; }
  int shown = 0;
  static void Describe(ClassBuilder<TestInfoView>& is);
};
ENGINE_DESCRIBE(TestInfoView) {
  is.Base<EquipmentBaseInfoViewV2>();
}

namespace {

constexpr WindowType kGuns = WearUpgradesWindow;  // a type for which the menu itself has no window

class MenuWindows : public MenuTest {
 protected:
  MenuWindows() {
    Start();
    AddWindows(R"(
      {"template":"Menu/Window","WindowBaseV2":{"type":"SquadWindow"}},
      {"name":"Guns","template":"Menu/Window","TestInfoView":{},
       "EquipmentSelectWindowV2":{"type":"WearUpgradesWindow","headViewState":"Equipment","infoView":"self","scrollView":"List","scrollViewGrid":"Cards"},
       "children":[{"name":"List","height":200,"ScrollView":{"content":"Cards"},"children":[
         {"name":"Cards","pin":"Left","width":"fit","row":10,"children":[{"template":"Menu/ListCard","width":272}]}]}]})");
    Windows().OnWindowOpened.Add(this,
                                 [this](WindowBaseV2& window) { events.push_back(Format("+{0}", window.Type())); });
    Windows().OnWindowClosed.Add(
        this, [this](WindowType type, const std::string&) { events.push_back(Format("-{0}", type)); });
    Errors();
  }
  static void Go(WindowType type) {
    Windows().Show(type);
    AwaitFade();
  }
  static WindowType Back() {
    Press("escape");
    AwaitFade();
    return Active();
  }
  static WindowType Previous() { return Windows().PeekPrevWindow() ? Windows().PeekPrevWindow()->Type() : None; }

  std::vector<std::string> events;
};

}  // namespace

TEST_F(MenuWindows, SwitchBehindTheFaderAndTakeNoInputMeanwhile) {
  Windows().Show(Shop, {this, [this](WindowBaseV2&) {
                          events.push_back(Format("set up at {0}", GlobalUIFaderV2::Instance().Value()));
                        }});
  Click("Mode");
  Press("escape");
  EXPECT_EQ(Active(), Lobby);
  EXPECT_FALSE(Popup());
  FrameLoop::Run(0.5f);
  EXPECT_TRUE(Windows().IsBlocked());
  AwaitFade();
  EXPECT_THAT(events, ElementsAre("-Lobby", "+Shop", "set up at 1"));
  EXPECT_FALSE(Windows().IsBlocked());
  EXPECT_EQ(TextOf("Way/Title"), "Shop");
  EXPECT_TRUE(Part("Background").IsActive());
  EXPECT_EQ(Back(), Lobby);
  EXPECT_FALSE(Part("Background").IsActive());
}

TEST_F(MenuWindows, OfFadesThatOverlapTheLastOneWins) {
  Windows().Show(Shop);
  FrameLoop::Run(0.2f);
  Windows().Show(kGuns);  // appears instead of the shop, because the screen was still fading out
  FrameLoop::Run(0.4f);
  EXPECT_EQ(Previous(), Lobby);
  Windows().Show(BattleModes);  // the fader is still uncovering the screen
  PopupManagerV2::Instance().Show<InfoPopup>()->Destroy();
  EXPECT_TRUE(Windows().IsBlocked());
  AwaitFade();
  EXPECT_THAT(events, ElementsAre("-Lobby", "+WearUpgradesWindow", "-WearUpgradesWindow", "+BattleModes"));
  EXPECT_FALSE(Windows().IsBlocked());
  EXPECT_EQ(GlobalUIFaderV2::Instance().Value(), 0);

  GlobalUIFaderV2::Instance().SetForceValue(1);
  Windows().Show(Shop);
  EXPECT_EQ(Active(), Shop);
}

TEST_F(MenuWindows, TheBackKeyTakesThePopupThenEachWindowThenAsksToQuit) {
  for (const WindowType type : {Shop, kGuns, kGuns}) Go(type);
  PopupManagerV2::Instance().Show<InfoPopup>();
  EXPECT_EQ(Back(), kGuns);
  EXPECT_FALSE(Popup());
  EXPECT_EQ(Back(), Shop);
  EXPECT_EQ(Back(), Lobby);
  EXPECT_EQ(Previous(), None);
  EXPECT_EQ(Back(), Lobby);
  ASSERT_TRUE(Popup());
  EXPECT_EQ(Popup()->CurrentType(), PopupType::PromptPopup);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(MenuWindows, WhatComesInsteadOfTheWindowBeforeKeepsTheWayBack) {
  Go(Shop);
  Windows().ShowPrevWindow();
  Go(kGuns);
  EXPECT_EQ(Back(), Shop);
  EXPECT_EQ(Back(), Lobby);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(MenuWindows, TheWayBackLeadsNeverIntoASquadAndMayBeAWindowsOwn) {
  for (const WindowType type : {SquadWindow, Shop}) Go(type);
  Windows().Head()->SetBackBtnClickHandler({this, [] { Windows().Head()->SetBackBtnClickHandler({}); }});
  EXPECT_EQ(Back(), Shop);
  EXPECT_EQ(Back(), Lobby);
  EXPECT_EQ(Previous(), SquadWindow);
  EXPECT_THAT(Errors(), IsEmpty()) << "the squad may have ended behind the other window";

  events.clear();
  while (Windows().ShowPrevWindowInstantly()) continue;
  EXPECT_EQ(Active(), Lobby);
  EXPECT_THAT(events, IsEmpty());
}

TEST_F(MenuWindows, NothingLeavesTheMenuDarkOrBlocked) {
  EXPECT_FALSE(Windows().Show(ChangeRegion));
  EXPECT_THAT(Errors(), ElementsAre("[WindowsManagerV2.Show] The menu has no window ChangeRegion"));
  EXPECT_EQ(Active(), Lobby);
  EXPECT_FALSE(Windows().IsBlocked());
  EXPECT_THROW(Windows().GetWindowBase(ChangeRegion), std::out_of_range);

  Windows().Show(Shop, [](WindowBaseV2&) { throw std::runtime_error("no such tab"); });
  AwaitFade();
  EXPECT_EQ(GlobalUIFaderV2::Instance().Value(), 0);
  EXPECT_FALSE(Windows().IsBlocked());

  Windows().ShowAndBlock(kGuns, true, ViewState::None);
  AwaitFade();
  EXPECT_TRUE(Windows().IsBlocked());
  EXPECT_FALSE(Part("Head").IsActive());
  PopupManagerV2::Instance().Show<InfoPopup>()->Destroy();
  EXPECT_FALSE(Windows().IsBlocked());

  Windows().Show(Shop);
  CustomSceneManager::LoadScene(SceneNames::LoadingBattle);
  AwaitFade();
  EXPECT_EQ(GlobalUIFaderV2::Instance().Value(), 0);
}

TEST_F(MenuWindows, WhoIsShortOfMoneyIsLedToTheShop) {
  ShopCostHelper::CanBuyCheck({.VCost = 100'000'000},
                              ShopCostHelper::NotEnoughMoneyBehaviourType::ShowAppropriateShopTab);
  AwaitFade();
  EXPECT_EQ(Active(), Shop);
  auto& shop = dynamic_cast<TabsWindowBaseV2&>(*Windows().ActiveWindow());
  EXPECT_EQ(shop.ActiveTab()->Class().Name(), "CreditsTabV2");
  const auto advice = [&] {
    return shop.ActiveTab()->Owner().GetComponentInChildren<AdviceField>()->GetComponent<Text>();
  };
  EXPECT_THAT(advice()->GetText(), HasSubstr("too little for what you chose"));
  EXPECT_FALSE(shop.ShowTabByType("BarsTab"));
  EXPECT_THAT(Errors(), ElementsAre("Tab with type BarsTab does not exist."));
  Back();
  Go(Shop);
  EXPECT_EQ(shop.ActiveTab()->Class().Name(), "CreditsTabV2");
  EXPECT_THAT(advice()->GetText(), Not(HasSubstr("too little for what you chose")));
  EXPECT_TRUE(Part<Toggle>("CreditsBtn").IsOn());
}

TEST_F(MenuWindows, WithoutAStoreThePlayerLearnsHowToEarnWhatHeLacks) {
  EXPECT_TRUE(Part("Credits/More").IsActiveSelf());
  EXPECT_FALSE(Part("Gold/More").IsActiveSelf());
  for (const ShopCost& price : {ShopCost{.RCost = 1'000'000}, {.PCost = 1'000'000}, {.ACost = 1'000'000}}) {
    SCOPED_TRACE(price.ToString());
    ShopCostHelper::CanBuyCheck(price, ShopCostHelper::NotEnoughMoneyBehaviourType::ShowAppropriateShopTab);
    AwaitFade();
    EXPECT_EQ(Active(), Lobby);
    ASSERT_TRUE(Popup());
    EXPECT_EQ(Popup()->CurrentType(), PopupType::InfoPopup);
    Popup()->Destroy();
  }

  // A popup that sells something stays open under the explanation.
  PopupManagerV2::Instance().ShowPopup(PopupType::GloryPointsPurchasingPopup);
  ShopCostHelper::CanBuyCheck({.RCost = 1'000'000},
                              ShopCostHelper::NotEnoughMoneyBehaviourType::ShowAppropriateShopTab);
  EXPECT_EQ(Popup()->CurrentType(), PopupType::InfoPopup);
  Popup()->Destroy();
  ASSERT_TRUE(Popup());
  EXPECT_EQ(Popup()->CurrentType(), PopupType::GloryPointsPurchasingPopup);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(MenuWindows, AListOfItemsKeepsItsCardsItsOrderAndItsSelection) {
  auto& window = Part<EquipmentSelectWindowV2>("Guns");
  const auto ids = [&] {
    std::vector<int> shown;
    for (const auto* card : Part("Cards").GetComponentsInChildren<ShopCCItemViewItemV2>())
      shown.push_back(card->ItemModel()->ItemID);
    return shown;
  };
  Go(kGuns);
  int clicks = 0;
  window.FillItemsList({WeaponOf(kBison), WeaponOf(kBadger2), WeaponOf(kHeron), WeaponOf(kBadger)},
                       {this, [&](auto&) { ++clicks; }});
  EXPECT_THAT(ids(), ElementsAre(kBadger, kHeron, kBison));
  EXPECT_EQ(Part<TestInfoView>("Guns").shown, kBadger);
  for (int i = 0; i < 2; ++i) Click(window.ViewItems()[1]->Owner());
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(Part<TestInfoView>("Guns").shown, kHeron);
  EXPECT_FALSE(window.ViewItems()[0]->IsSelected());

  WeaponOf(kBadger)->IsEnabled = false;
  window.ReplaceUpgradedItems({WeaponOf(kHeron), WeaponOf(kBadger2)});
  EXPECT_THAT(ids(), ElementsAre(kBadger2, kHeron, kBison));

  std::vector<CCItem*> all;
  for (const auto& weapon : ShopManager::Instance().Weapons) all.push_back(weapon.get());
  window.FillItemsList(all, {});
  const auto scrolledTo = [&](size_t index) {
    window.SelectItem(*window.ViewItems().at(index), false);
    window.ScrollToSelectedItem();
    FrameLoop::Run(0.1f);
    return UiRect::Of(window.SelectedItem()->Owner()).ScreenRect();
  };
  const Rect seen = UiRect::Of(Part("Guns/List")).ScreenRect();
  FrameLoop::Step();
  EXPECT_NEAR(scrolledTo(6).Center().x, seen.Center().x, 1);
  EXPECT_NEAR(scrolledTo(0).x, seen.x, 1);
  const Rect last = scrolledTo(window.ViewItems().size() - 1);
  EXPECT_NEAR(last.x + last.width, seen.x + seen.width, 1);
  UiRect& sixth = UiRect::Of(window.ViewItems()[5]->Owner());
  window.StartRoutine(window.MoveToItemHL(&UiRect::Of(Part("Cards")), &sixth, &Part<ScrollView>("Guns/List")));
  FrameLoop::Run(0.1f);
  EXPECT_NEAR(sixth.ScreenRect().Center().x, seen.Center().x, 1);

  const int cards = Part("Cards").ChildCount();
  EXPECT_FALSE(window.FillItemsList({WeaponOf(kWasp)}, {}));
  EXPECT_THAT(ids(), ElementsAre(kWasp));
  EXPECT_EQ(Part<TestInfoView>("Guns").shown, kWasp);
  EXPECT_EQ(Part("Cards").ChildCount(), cards);
}

TEST_F(MenuTest, EveryTextOfEveryWindowFitsInEveryLanguage) {
  backend.accounts.CreateClan("Owls", "OWL", player);
  Start();
  const auto isCut = [](Text& text) {
    const Vec2 room = UiRect::Of(text.Owner()).LocalRect().Size();
    const float shrink = text.BestFitMinSize() > 0 ? std::min(text.BestFitMinSize() / text.FontSize(), 1.0f) : 1;
    const Vec2 needed = text.PreferredSize(text.Wraps() ? room.x / shrink : 1e9f) * shrink;
    return needed.x > room.x + 2 || (text.Wraps() && needed.y > room.y + text.LineHeight() / 2);
  };
  for (const std::string& language : Localisation::Languages()) {
    Localisation::SetCurrentLanguage(language);
    for (const WindowBaseV2* window : Windows().Owner().GetComponentsInChildren<WindowBaseV2>(true)) {
      const WindowType type = window->Type();
      if (type == WeaponParts || ToText(type).ends_with("_DEV")) continue;
      Windows().ShowInstantly(type);
      FrameLoop::Run(0.3f);
      for (Text* text : Windows().Owner().GetComponentsInChildren<Text>()) {
        const bool isFilled = text->GetText().find("{[") == std::string::npos;
        if (isFilled) EXPECT_FALSE(isCut(*text)) << language << ", " << ToText(type) << ": " << text->GetText();
      }
    }
  }
  Localisation::SetCurrentLanguage("English");
}
