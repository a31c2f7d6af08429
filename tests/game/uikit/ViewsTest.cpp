#include "engine/base/Time.h"
#include "engine/text/Localisation.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Signs.h"
#include "engine/ui/Toggle.h"
#include "game/core/diagnostics/GameError.h"
#include "game/core/types/Currencies.h"
#include "game/core/types/GameModeType.h"
#include "game/profile/items/Chests.h"
#include "game/profile/items/DurationManager.h"
#include "game/ui/gallery/Gallery.h"
#include "game/uikit/GUIHelperV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/views/BigPriceViewV2.h"
#include "game/uikit/views/ItemCharacteristicItemV2.h"
#include "game/uikit/views/MainMenuHeadItemV2.h"
#include "game/uikit/views/SmallNotificationViewV2.h"
#include "game/uikit/views/SmallPriceViewV2.h"
#include "game/uikit/views/Tabs.h"
#include "game/uikit/views/TimerPanelV2.h"
#include "game/uikit/views/UIHoverControllerV2.h"
#include "tests/game/Support.h"
#include "tests/game/uikit/KitTest.h"

using namespace engine;

namespace {

using Views = KitTest;

struct Row : Component {
  char index = '?';
};

struct Rent : Object, IItemWithDuration {
  std::optional<::Duration> left;
  int hash = 0;
  std::optional<::Duration>& Duration() override { return left; }
  int HashForDurationManager() const override { return hash; }
  std::string ToString() const override { return "Rent"; }
};

class EveryLanguage : public testing::TestWithParam<const char*> {};
INSTANTIATE_TEST_SUITE_P(Gallery, EveryLanguage, testing::Values("German", "Russian", "English"),
                         [](const auto& info) { return std::string(info.param); });

}  // namespace

TEST_F(Views, TheListFillerReusesCardsAndPutsCopiesBehindThem) {
  SceneObject& content = SceneObject::Create("Content", &root);
  // Returns the children in order: the index that a card was last filled with, "-" for a hidden card, "|" for anything
  // else.
  const auto fill = [&](int count, bool reuse) {
    GUIHelperV2::FillComplicatedGUIList<Row>(content, count, reuse,
                                             [](int i, Row& row) { row.index = static_cast<char>('0' + i); });
    std::string text;
    for (const SceneObject& child : content.Children()) {
      const Row* const row = child.GetComponent<Row>();
      text += !row ? '|' : child.IsActiveSelf() ? row->index : '-';
    }
    return text;
  };
  SceneObject::Create("Head", &content);
  EXPECT_EQ(fill(3, true), "|");
  SceneObject::Create("Card", &content).AddComponent<Row>();
  SceneObject::Create("Foot", &content);
  EXPECT_EQ(fill(3, false), "|?210|");
  EXPECT_EQ(fill(6, true), "|012354|");
  EXPECT_EQ(fill(2, true), "|01----|");
  EXPECT_EQ(fill(3, false), "|01012-|");
  EXPECT_EQ(fill(0, false), "|------|");

  std::string keys;
  GUIHelperV2::FillComplicatedGUIList<Row>(content, std::map<char, int>{{'b', 1}, {'a', 2}}, true,
                                           [&](char key, Row&) { keys += key; });
  EXPECT_EQ(keys, "ab");
  EXPECT_EQ(content.GetComponentsInChildren<Row>().size(), 2u);
}

TEST_F(Views, APriceShowsItsCurrencyAndHidesWhenThereIsNone) {
  auto& big = Piece<BigPriceViewV2>("Kit/Price");
  big.FillWithRealCurrency("4.99 €");
  EXPECT_FALSE(Part<Image>(big, "Currency").IsEnabled());
  EXPECT_EQ(big.GetComponent<Image>()->GetSprite()->Name(), "BgInfoTableLime");
  big.FillWithInGameCurrency(ShopCost{.RCost = 1500}, false, false);
  EXPECT_EQ(Part<Text>(big, "Amount").GetText(), "1 500");
  EXPECT_TRUE(Part<Image>(big, "Currency").IsEnabled());
  EXPECT_EQ(Part<Image>(big, "Currency").GetSprite()->Name(), "IconGold");
  big.FillWithInGameCurrency(ShopCost{}, false, false);
  EXPECT_FALSE(big.Owner().IsActive());

  auto& small = Piece<SmallPriceViewV2>("Kit/SmallPrice");
  EXPECT_FALSE(small.Fill(std::nullopt, false, true));
  EXPECT_TRUE(small.Fill(ShopCost{.VCost = 100, .RCost = 5}, true, false));
  EXPECT_EQ(Part<Text>(small, "Amount").GetText(), "5");
  EXPECT_EQ(Part<Image>(small, "Currency").GetSprite()->Name(), "IconGoldWhiteMood");
}

TEST_F(Views, BlueprintsCostCreditsBeforeGoldAndGrenadesComeByTen) {
  const auto show = [&](const char* viewClass, const char* fields) -> BigPriceViewV2& {
    const std::string json = std::string(R"({")") + viewClass + R"(":{"priceLabel":"Price","currencySprite":"Coin")" +
                             fields + R"(},"children":[{"name":"Price","text":""},{"name":"Coin","sign":"Lock"},
                             {"name":"Count","term":"Menu/txtLevel"}]})";
    return *Show(json).GetComponent<BigPriceViewV2>();
  };
  BigPriceViewV2& pack = show("BlueprintPurchaseBigPriceViewV2", "");
  for (const auto& [cost, text, coin] : {std::tuple{ShopCost{.VCost = 900, .RCost = 5}, "900", "IconMoney"},
                                         {ShopCost{.RCost = 5}, "5", "IconGold"},
                                         {ShopCost{.PCost = 7}, "0", "IconGold"}}) {
    pack.FillWithInGameCurrency(cost, false, true);
    EXPECT_EQ(Part<Text>(pack, "Price").GetText(), text);
    EXPECT_EQ(Part<Image>(pack, "Coin").GetSprite()->Name(), coin);
  }
  BigPriceViewV2& grenades = show("GrenadeBigPriceViewV2", R"(,"countToBuyParams":"Count")");
  grenades.FillWithInGameCurrency(ShopCost{.VCost = 40}, false, true);
  EXPECT_THAT(Part<Text>(grenades, "Count").GetText(), testing::EndsWith(" 10"));
}

TEST_F(Views, ABigBadgeSwitchesItsTwoSets) {
  const SceneObject& badge = Show(R"({"BigNotificationView":{"setInactiveGO":["Idle"],"setActiveGO":["Busy"]},
                                      "children":[{"name":"Idle"},{"name":"Busy"}]})");
  for (const int count : {1, 0, -1}) {
    badge.GetComponent<SmallNotificationViewV2>()->SetCount(count);
    EXPECT_EQ(badge.Child(0).IsActive(), count < 1);
    EXPECT_EQ(badge.Child(1).IsActive(), count > 0);
  }
}

TEST_F(Views, AHoverBelowAHiddenParentCountsAsHidden) {
  UIHover& hover = Piece<UIHover>("Kit/Hover");
  EXPECT_TRUE(hover.SetState(true));
  EXPECT_FALSE(hover.SetState(true));
  root.SetActive(false);
  EXPECT_TRUE(hover.SetState(true));
  EXPECT_FALSE(hover.SetState(false));
}

TEST_F(Views, AnAmountCountsInTenStepsFromWhatItShows) {
  auto& amount = Piece<MainMenuHeadItemV2>("Kit/Amount");
  const auto count = [&](int target, int steps) {
    amount.StartAmountChanging(target);
    std::string shown;
    for (int i = 0; i < steps; ++i, FrameLoop::Step(0.11f)) shown += Part<Text>(amount, "Label").GetText() + ",";
    return shown;
  };
  amount.Fill(0);
  EXPECT_EQ(count(100, 11), "10,20,30,40,50,60,70,80,90,100,100,");
  EXPECT_EQ(count(103, 3), "101,102,103,");
  EXPECT_EQ(count(3, 1), "93,");
  EXPECT_EQ(count(58, 14), "81,79,77,75,73,71,69,67,65,63,61,59,58,58,");
}

TEST_F(Views, BadgesAndCharacteristicsWriteTheirFigures) {
  auto& badge = Piece<SmallNotificationViewV2>("Kit/Badge");
  for (const auto& [count, text] : {std::pair{99, "99"}, {100, "99+"}, {0, "0"}, {-2, "-2"}}) {
    badge.SetCount(count);
    EXPECT_EQ(Part<Text>(badge, "Label").GetText(), text);
    EXPECT_EQ(badge.Owner().IsActive(), count > 0);
  }
  auto& row = Piece<ItemCharacteristicItemV2>("Kit/Characteristic");
  for (const auto& [value, format, text] : {std::tuple{1.5f, TextFormat::MultiplyingFactor, "X1.5"},
                                            {12.0f, TextFormat::Percent, "+12%"},
                                            {0.0f, TextFormat::Meters, "0m"}}) {
    row.Fill(value, format, true);
    EXPECT_EQ(Part<Text>(row, "Value").GetText(), text);
  }
  EXPECT_EQ(Part<Text>(row, "Value").GetColor().ToHex(), "E63622FF");
  EXPECT_FALSE(row.Fill(0, TextFormat::Number, false) || row.Owner().IsActive());
}

TEST_F(Views, ATimerFollowsItsOwnThingAlone) {
  Time::UseManualClock(Time::UtcMilliseconds());
  DurationManager::Instance().Init();
  Rent own, other;
  own.left = Duration(90061.5f);
  other.left = Duration(1);
  other.hash = 1;
  DurationManager::Instance().Add(&own);
  DurationManager::Instance().Add(&other);
  int ends = 0;
  auto& timer = Piece<ChestTimerPanelV2>("Kit/ChestTimer");
  timer.Init(&own);
  timer.SetEndHandler({&own, [&] { ++ends; }});
  EXPECT_EQ(Part<Text>(timer, "Label").GetText(), "25:01:01");
  FrameLoop::Run(3.3f);
  EXPECT_EQ(Part<Text>(timer, "Label").GetText(), "25:00:58");
  EXPECT_EQ(ends, 0);
  own.left = Duration(1);
  FrameLoop::Run(3);
  EXPECT_EQ(ends, 1);
}

TEST_F(Views, ATabOpensItsPageAndAnEmptyListSaysSo) {
  const UiRect& window = Piece<UiRect>("Gallery/Window");
  const auto isOpen = [&](const char* part) { return Part<UiRect>(window, part).Owner().IsActive(); };
  FrameLoop::Step();
  EXPECT_TRUE(isOpen("Cards") && !isOpen("Rows"));
  Devices::SimulateGamepad(true);
  Devices::SimulateGamepadButton("rightshoulder", true);
  FrameLoop::Run(0.1f);
  EXPECT_TRUE(isOpen("Rows") && !isOpen("Cards") && !isOpen("Rows/Empty"));
  Part<UiRect>(window, "Rows/PlayerRow").Owner().SetActive(false);
  FrameLoop::Step();
  EXPECT_TRUE(isOpen("Rows/Empty"));

  UIObjectWithTabsV2 tabs(window.Owner(), &Part<TabViewBaseV2>(window, "Players"));
  tabs.ShowTab(nullptr);
  EXPECT_FALSE(isOpen("Rows"));
  EXPECT_EQ(tabs.ActiveTab(), tabs.DefaultTab());
  tabs.ShowTabByType<TabViewBaseV2>();
  EXPECT_TRUE(isOpen("Cards"));
}

TEST_F(Views, AHoverClosesWithTheNextClickWhateverCameBefore) {
  const SceneObject& screen =
      Show(R"({ "fill": 0, "color": "black", "UIHoverControllerV2": { "hover": "Hover" }, "children": [
    { "name": "Ask", "template": "Kit/SignButton", "pin": "TopLeft", "click": "ShowHover" }, { "template": "Kit/Hover" }] })");
  const UiRect& ground = *screen.GetComponent<UiRect>();
  for (int round = 0; round < 2; ++round) {
    Click(Part<Button>(ground, "Ask"));
    EXPECT_TRUE(screen.GetComponentInChildren<UIHover>());
    Click(ground);
    EXPECT_FALSE(screen.GetComponentInChildren<UIHover>());
    Click(ground);
  }
}

TEST_F(Views, TheBackKeyClosesAHoverBeforeItsWindow) {
  SceneObject& screen = Show(R"({ "fill": 0, "UIHoverControllerV2": { "hover": "Hover" }, "children": [
    { "template": "Kit/Hover" }] })");
  UIHoverControllerV2& controller = *screen.GetComponent<UIHoverControllerV2>();
  controller.ShowHover();
  EXPECT_TRUE(controller.OnBack());
  EXPECT_FALSE(screen.GetComponentInChildren<UIHover>());
  EXPECT_FALSE(controller.OnBack());
}

TEST_F(Views, AHoverThatWasLeftOpenIsClosedWhenItsWindowIsShownAgain) {
  SceneObject& screen = Show(R"({ "fill": 0, "UIHoverControllerV2": { "hover": "Hover" }, "children": [
    { "template": "Kit/Hover" }] })");
  screen.GetComponent<UIHoverControllerV2>()->ShowHover();
  ASSERT_TRUE(screen.GetComponentInChildren<UIHover>());
  screen.SetActive(false);
  screen.SetActive(true);
  EXPECT_FALSE(screen.GetComponentInChildren<UIHover>());
}

TEST_F(Views, TheSpriteCacheKeepsTheLatestForAWhile) {
  Time::UseManualClock();
  SpriteAtlas atlas;
  for (int i = 0; i <= 500; ++i) atlas.Add(Sprite::Make(ToText(i), nullptr, {}));
  const auto isHit = [&](int name) {
    const auto hits = [] {
      const std::string stats = SpriteAtlasCache::GetCacheStats();
      return std::stoi(stats.substr(stats.find("Hits: ") + 6));
    };
    const int before = hits();
    EXPECT_EQ(SpriteAtlasCache::LoadSpriteFromAtlas(&atlas, ToText(name)), atlas.Find(ToText(name)));
    return hits() > before;
  };
  for (int i = 0; i < 500; ++i) isHit(i);
  EXPECT_TRUE(isHit(0));
  isHit(500);
  EXPECT_EQ(SpriteAtlasCache::CacheSize(), 500);
  EXPECT_TRUE(isHit(0));
  EXPECT_FALSE(isHit(1));
  Time::AdvanceReal(301);
  EXPECT_FALSE(isHit(0));
  Scenes::Load("Elsewhere");
  EXPECT_EQ(SpriteAtlasCache::LoadSpriteFromAtlas(&atlas, "missing")->Name(), "errorIcon");
  EXPECT_EQ(SpriteAtlasCache::LoadSpriteFromAtlas(nullptr, "0", false), nullptr);
  EXPECT_EQ(SpriteAtlasCache::CacheSize(), 0);
}

TEST_F(Views, EverySignThatTheRulesNameIsDrawn) {
  LoggedLines log;
  for (const CurrencyInfo& currency : CurrencyInfo::All()) {
    for (const std::string_view name : {currency.icon, currency.prevIcon, currency.button})
      SpriteAtlasCache::Sign(name);
  }
  for (int rank = 0; rank <= 80; ++rank) {
    SpriteAtlasCache::Sign(UIUtils::GetUserRankIconSpriteName(rank));
    EXPECT_TRUE(Localisation::HasTerm(UIUtils::GetUserRankTerm(rank))) << rank;
  }
  for (const GameModeFacts& facts : GameModeFacts::All()) SpriteAtlasCache::Sign(Format("ico_{0}", facts.mode));
  for (int type = 1; type < 50; ++type) {
    if (!EnumName(static_cast<ChestType>(type)).empty())
      SpriteAtlasCache::Sign(BaseChest::GetSpriteName(static_cast<ChestType>(type)));
  }
  EXPECT_EQ(log.Take(LogLevel::Error), std::vector<std::string>{});
}

TEST_P(EveryLanguage, OpensEveryPageOfTheGallery) {
  LoggedLines log;
  ASSERT_TRUE(Localisation::SetCurrentLanguage(GetParam()));
  for (const Gallery::Page& page : Gallery::All()) {
    Gallery::Open(page);
    EXPECT_EQ(log.Take(LogLevel::Error), std::vector<std::string>{}) << page.name;
    for (const Canvas* canvas : Canvas::Layers()) {
      for (const LocalisedText* label : canvas->Owner().GetComponentsInChildren<LocalisedText>(true)) {
        const std::string& term = label->Term();
        EXPECT_TRUE(term.find('/') == std::string::npos || Localisation::HasTerm(term)) << page.name << ": " << term;
      }
    }
  }
  FrameLoop::Shutdown();
}

TEST(Gallery, APopupThatWasCoveredForAMomentGoesOnWhereItWas) {
  for (const Gallery::Page& page : Gallery::All()) {
    Gallery::Open(page);
    const Ref<PopupInfoV2> popup = PopupManagerV2::Instance().TopPopup();
    // Skip the battle chat, which sends the text when its field loses the focus, and the deletion of the account, which
    // has to be confirmed again.
    constexpr PopupType kOthers[] = {PopupType::ChatPopup, PopupType::ConfirmPromptPopup};
    if (!popup || std::ranges::count(kOthers, popup->CurrentType()) > 0) continue;
    const auto inputs = popup->Owner().GetComponentsInChildren<InputField>(true);
    const auto toggles = popup->Owner().GetComponentsInChildren<Toggle>(true);
    const auto read = [&] {
      std::string state;
      for (const InputField* input : inputs) state += input->GetText() + "|";
      for (const Toggle* toggle : toggles) state += toggle->IsOn() ? "+" : "-";
      return state;
    };
    for (InputField* input : inputs) input->SetText("7");
    for (Toggle* toggle : toggles) toggle->SetOn(!toggle->IsOn());
    const std::string left = read();
    ShowGameError({.text = "Covered"});
    FrameLoop::Step();
    PopupManagerV2::Instance().TopPopup()->Destroy();
    FrameLoop::Step();
    EXPECT_TRUE(popup && read() == left) << page.name << ": " << left << " became " << read();
  }
  FrameLoop::Shutdown();
}

TEST(UIUtils, NamesRanksAndWritesFigures) {
  for (const auto& [rank, term] : {std::pair{0, "Recruit"},
                                   {4, "Private I"},
                                   {5, "Private II"},
                                   {74, "Major"},
                                   {75, "Colonel"},
                                   {81, "Legend General"},
                                   {-1, "Legend General"}}) {
    EXPECT_EQ(UIUtils::GetUserRankTerm(rank), term);
  }
  for (const auto& [a, b, distance] :
       {std::tuple{"abc", "acb", 1}, {"abc", "abd", 1}, {"ЁЖ", "ёж", 0}, {"kitten", "sitting", 3}, {" ", "a", -1}}) {
    EXPECT_EQ(UIUtils::StringIsLike(a, b, false), distance) << a;
  }
  EXPECT_EQ(UIUtils::GetStyleData(PopularityType::NowOrNever).localizationKey, "Gui/txtNowOrNever");
  EXPECT_EQ(UIUtils::GetStyleData(static_cast<PopularityType>(-1)).localizationKey, "Error Localization Key");
  EXPECT_EQ(UIUtils::ParseFormatedPrice("4,99\u00a0€", 4'990'000), "4.99 €");
  EXPECT_EQ(UIUtils::ParseFormatedPrice("4.99", 1), "4.99");
  EXPECT_EQ(GUIHelperV2::ModifyToRichText("[FF0000]{[VALUE]}[-]!"), "<color=#FF0000>{[VALUE]}</color>!");
  EXPECT_EQ(GUIHelperV2::GetRomeRank(4) + GUIHelperV2::GetRomeRank(11) + UIUtils::ToRoman(11), "IV11");

  Text& label = widgets::AddText(SceneObject::Create("Old"), "Label", {});
  UIUtils::FillRealCurrencyDiscountLabelV2(label, 50, "USD", 4'990'000);
  EXPECT_EQ(label.GetText(), "10 USD");
  UIUtils::FillRealCurrencyDiscountLabelV2(label, 100, "USD", 0);
  EXPECT_FALSE(label.Owner().IsActive());
}
