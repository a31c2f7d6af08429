/*
 * Plays the shop through simulated clicks and key presses and then compares what the client shows
 * with the back end's record of the player. A test writes its starting values into that record,
 * calls Start(), opens a window or popup and presses a price. If the player can pay, a
 * confirmation and a reward follow; if not, he is led to the shop tab that sells what he lacks.
 * Start(), AwaitFade() and Settle() mark the points at which the menu may be read, so the checks
 * depend on their order.
 */
#include "engine/device/LocalServices.h"
#include "engine/text/Unicode.h"
#include "engine/ui/FocusNavigation.h"
#include "engine/ui/InputField.h"
#include "game/core/config/Configuration.h"
#include "game/net/protocol/Deployment.h"
#include "game/platform/ADSManager.h"
#include "game/profile/catalogue/BaseData.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/items/Blueprint.h"
#include "game/profile/items/Weapon.h"
#include "game/shop/BankManager.h"
#include "game/shop/LangBankPackManager.h"
#include "game/shop/store/DevelopmentStore.h"
#include "game/shop/store/InAppPurchasesManager.h"
#include "game/ui/menu/armory/WeaponsWindowV2.h"
#include "game/ui/menu/frame/TabsWindowBaseV2.h"
#include "game/ui/menu/lobby/LobbyOffers.h"
#include "game/ui/menu/shop/FreeOfferView.h"
#include "game/uikit/popups/InfoPopup.h"
#include "game/uikit/views/SmallNotificationViewV2.h"
#include "tests/TestFolder.h"
#include "tests/game/ui/menu/MenuTest.h"

using namespace engine;
using testing::IsEmpty;

namespace {

constexpr int kHour = 3600, kDay = 24 * kHour;

// Clicks through the shop with the real back end, and a store without payments.
class ShopTest : public MenuTest {
 protected:
  // Tests begin without gold, so a price in gold leads to the shop unless the test raises rcur
  // before Start(). The store is opened from the event because that happens during the start,
  // after this constructor. It then saves into this fixture's own folder. If the store in use were
  // not a LocalStore, the cast to a reference would throw.
  ShopTest() {
    player.info.rcur = 0;
    backend.hasTestStore = true;
    BaseData::Instance().OnBaseDataInited.Add(this, [this] {
      DevelopmentStore::Open();
      dynamic_cast<LocalStore&>(Store::Get()).SaveIn(folder / "store.db");
    });
  }

  // Searches only below the owner of the given component. A path such as "Cost/Price" therefore
  // can't hit a part of the same name in a window that lies behind a popup.
  static void ClickIn(const Component* where, std::string_view part) {
    Click(*Ref(Templates::FindPart(Ref(where)->Owner(), part)));
  }
  static void ClickInWindow(std::string_view part) { ClickIn(Windows().ActiveWindow(), part); }
  static void ClickInPopup(std::string_view part) { ClickIn(Popup(), part); }
  // Gives the class name of the open tab. The active window has to be one with tabs, because the
  // cast to a reference throws std::bad_cast for any other.
  static std::string Tab() {
    return std::string(dynamic_cast<TabsWindowBaseV2&>(*Windows().ActiveWindow()).ActiveTab()->Class().Name());
  }
  bool IsNoticeShown() {
    return TextOf("StoreNotice/Label") == Localisation::Translate(DevelopmentStore::NoticeTerm());
  }
  // Compares three balances of the client with the back end's record. This catches a purchase that
  // only one of the two sides has booked. BCur and SCur are not covered, so tests that spend or
  // earn those compare them on their own.
  void ExpectTheServersBalances() {
    EXPECT_EQ(LocalUser::RCur(), player.info.rcur);
    EXPECT_EQ(LocalUser::VCur(), player.info.vcur);
    EXPECT_EQ(LocalUser::PVPCur(), player.info.pcur);
  }

  TestFolder folder;
};

}  // namespace

TEST_F(ShopTest, TheLobbyOffersAPackAndLeadsToTheSales) {
  player.info.lvl = 12;
  Start();
  ASSERT_TRUE(FrameLoop::RunUntil([] { return Popup() != nullptr; }, 3));
  EXPECT_EQ(Popup()->CurrentType(), PopupType::LobbyBankSetPopup);
  ClickInPopup("Cost/Price");  // opens the shop, because the player has no gold
  AwaitFade();
  EXPECT_FALSE(Popup());
  EXPECT_EQ(Active(), WindowType::Shop);
  EXPECT_EQ(Tab(), "GoldTabV2");

  Press("escape");
  // Waits as long as the first offer was given to appear, so an offer that came back after the
  // refused purchase would be caught here.
  FrameLoop::Run(3);
  EXPECT_FALSE(Popup());
  ClickInWindow("Banner");
  AwaitFade();
  EXPECT_EQ(Tab(), "SalesTab");
  ASSERT_TRUE(Popup());
  EXPECT_EQ(Popup()->CurrentType(), PopupType::BankSetsPopup);

  // The lobby's button opens the shop at the button's own tab, not at the tab that was open last.
  Popup()->Destroy();
  dynamic_cast<TabsWindowBaseV2&>(*Windows().ActiveWindow()).ShowTabByType("KeysTab");
  // The badge needs a count first. Otherwise its absence at the end would not show that opening
  // the tab clears it.
  Part<SmallNotificationViewV2>("SalesBtn/Badge").SetCount(1);
  Press("escape");
  AwaitFade();
  ClickInWindow("Entries/Shop");
  AwaitFade();
  EXPECT_EQ(Tab(), "SalesTab");
  EXPECT_FALSE(Part("SalesBtn/Badge").IsActive());
}

TEST_F(ShopTest, WhoLacksGoldBuysSomeAndReturnsToWhatHeWanted) {
  constexpr int kCutlass = 420;
  Start();
  Weapon& wanted = *WeaponOf(kCutlass);
  // The weapon stays selected in this window while the player is in the shop, which is why the
  // same price button can be pressed again after his return.
  WeaponsWindowV2::Open(WeaponSlot::SlotType::Third, &wanted);
  AwaitFade();
  ClickInWindow("NotBuyed/Price");
  AwaitFade();
  ASSERT_EQ(Active(), WindowType::Shop);
  EXPECT_EQ(Tab(), "GoldTabV2");
  EXPECT_TRUE(IsNoticeShown());

  ClickInWindow("Gold/Offer");
  ASSERT_TRUE(Popup());
  ClickInPopup("Cancel");
  ASSERT_TRUE(Popup());
  EXPECT_EQ(Popup()->CurrentType(), PopupType::InfoPopup);  // the player cancelled the payment
  Popup()->Destroy();
  EXPECT_EQ(LocalUser::RCur(), 0);

  // Four purchases bring the balance from 0 to 400, which is 100 for one. The reward popup has to
  // be destroyed in each round, or the next click would be made with it still open.
  for (int i = 0; i < 4; ++i) {
    ClickInWindow("Gold/Offer");
    ClickInPopup("Confirm");
    Settle();
    ASSERT_TRUE(Popup());
    EXPECT_EQ(Popup()->CurrentType(), PopupType::RewardPopup);
    Popup()->Destroy();
  }
  EXPECT_EQ(LocalUser::RCur(), 400);
  EXPECT_TRUE(IsNoticeShown());

  // The message is evaluated only if the check fails, so Popup() is not null when ToString() is
  // called.
  EXPECT_FALSE(Popup()) << Popup()->ToString();
  Press("escape");
  AwaitFade();
  EXPECT_EQ(Active(), WindowType::Weapons);
  // The button that led to the shop at a balance of 0 now opens a confirmation, because 400 gold
  // is enough.
  ClickInWindow("NotBuyed/Price");
  ClickInPopup("Buy");
  Settle();
  EXPECT_TRUE(wanted.IsBuyed);
  ExpectTheServersBalances();
}

TEST_F(ShopTest, APackIsSeenBoughtAndMakesWayForTheNext) {
  constexpr int kBoarding = 1, kSecondWave = 7, kBoar = 160;
  player.info.lvl = 8;
  player.info.rcur = 90;
  Start();
  // Looks for the pack's translated name in capitals among the texts of the active window. The
  // whole text has to match, so a name that is merely part of a longer sentence doesn't count.
  const auto isOnSale = [](int id) {
    const std::string name = ToUpper(LangBankPackManager::Instance().GetLocBankPack(id));
    return std::ranges::count(Windows().ActiveWindow()->Owner().GetComponentsInChildren<Text>(), name, &Text::GetText) >
           0;
  };
  Windows().ShowInstantly(WindowType::Shop);
  EXPECT_EQ(Tab(), "PacksTabV2");
  EXPECT_TRUE(isOnSale(kBoarding));
  EXPECT_FALSE(isOnSale(kSecondWave));
  ClickInWindow("PackCard/Picture");
  ASSERT_TRUE(Popup());
  EXPECT_EQ(Popup()->CurrentType(), PopupType::BankSetsPopup);
  ClickInPopup("Cost/Price");
  ClickInPopup("Buy");
  Settle();
  ASSERT_TRUE(Popup());
  EXPECT_EQ(Popup()->CurrentType(), PopupType::BankSetPurchasedPopup);
  // The offer and the confirmation must both be closed by now. A count of 2 or more would mean
  // that one of them still waits behind the message about the purchase.
  EXPECT_EQ(PopupManagerV2::Instance().OpenedPopupsCount(), 1);
  Popup()->Destroy();

  EXPECT_TRUE(WeaponOf(kBoar)->IsBuyed);
  EXPECT_FALSE(isOnSale(kBoarding));
  EXPECT_TRUE(isOnSale(kSecondWave));
  ExpectTheServersBalances();
}

TEST_F(ShopTest, WhoLacksPlansBuysThemForFragments) {
  player.info.bcur = 1000;
  Start();
  Weapon& bison = *WeaponOf(kBison);
  const Blueprint& plan = *bison.BlueprintRel;
  WeaponsWindowV2::Open(WeaponSlot::SlotType::Main, &bison);
  AwaitFade();
  ClickInWindow("NotBuyed/Craft/Label");
  ASSERT_TRUE(Popup());
  EXPECT_EQ(Popup()->CurrentType(), PopupType::BlueprintsPurchasePopup);
  ClickInPopup("SmallOffer");
  Settle();
  ASSERT_TRUE(Popup());
  EXPECT_EQ(Popup()->CurrentType(), PopupType::BuyedItemRewardPopup);
  EXPECT_EQ(plan.CurrentCount(), 10);
  EXPECT_EQ(TextOf("NotBuyed/Craft/Count"), Format("10/{0}", plan.NeededToCraftCount));
  // Equal balances alone would also be found if nothing had been charged, so the next line checks
  // that the back end's amount fell below the initial 1000.
  EXPECT_EQ(LocalUser::BCur(), player.info.bcur);
  EXPECT_LT(player.info.bcur, 1000);
}

TEST_F(ShopTest, PlansBoughtForRealMoneyAreShownAtOnce) {
  // The weapon is taken out of the record before Start(), so the client loads a profile without it
  // and its window offers crafting.
  std::erase_if(player.inventory.we, [](const auto& weapon) { return weapon.id == kHeron; });
  Start();
  WeaponsWindowV2::Open(WeaponSlot::SlotType::Main, WeaponOf(kHeron));
  AwaitFade();
  ClickInWindow("NotBuyed/Craft/Label");
  ClickInPopup("SmallOffer");
  ClickInPopup("Confirm");
  Settle();
  // The window has stayed open since before the payment, so its label has to refresh itself when
  // the plans arrive.
  EXPECT_EQ(TextOf("NotBuyed/Craft/Count"), "10/40");
}

TEST_F(ShopTest, APopupSellsACurrencyForGoldAndMakesWayForWhoHasNone) {
  player.info.rcur = 50;
  Start();
  PopupManagerV2::Instance().ShowPopup(PopupType::ScurPurchasingPopup);
  ClickInPopup("SmallOffer");
  ClickInPopup("Buy");
  Settle();
  EXPECT_FALSE(Popup());
  EXPECT_EQ(LocalUser::Balance(ShopCost::Currency::SCur), 1500);
  EXPECT_EQ(player.info.scur, 1500);
  ExpectTheServersBalances();

  // The first purchase has used up the gold, so the same offer now skips the confirmation, closes
  // the popup and leads to the shop.
  PopupManagerV2::Instance().ShowPopup(PopupType::ScurPurchasingPopup);
  ClickInPopup("SmallOffer");
  AwaitFade();
  EXPECT_FALSE(Popup());
  EXPECT_EQ(Active(), WindowType::Shop);
}

TEST_F(ShopTest, APassPaysEachDayOnce) {
  Start();
  Windows().ShowInstantly(WindowType::Subscription);
  ClickInWindow("Base/Price");
  ClickInPopup("Confirm");
  Settle();
  EXPECT_FALSE(Popup());
  // The figures are running totals: 15 after the first day and 15 + 15 = 30 after the second. A
  // reward that was paid twice in a day would break the sum.
  for (const int gold : {15, 30}) {
    EXPECT_TRUE(FrameLoop::RunUntil([] { return Part("Base/Take").IsActive(); }, 3));
    ClickInWindow("Base/Take");
    Settle();
    ASSERT_TRUE(Popup());
    EXPECT_EQ(Popup()->CurrentType(), PopupType::SubscriptionRewardPopup);
    Popup()->Destroy();
    EXPECT_EQ(LocalUser::RCur(), gold);
    EXPECT_FALSE(Part("Base/Take").IsActive());
    EXPECT_FALSE(Part("Base/Manage").IsActive()) << "the test store has no page for it";
    ExpectTheServersBalances();
    // Two seconds more than a full day, so the next reward is due beyond doubt and not just on the
    // boundary.
    Time::AdvanceReal(kDay + 2);
  }
}

TEST_F(ShopTest, ANewNameAndAClansNextLevelMakeWayForWhoCannotPay) {
  player.info.fcn = player.info.vcur = 0;
  backend.accounts.CreateClan("Owls", "OWL", player);
  // The accounts are given player.clan, so the clan has to be created first.
  for (const char* name : {"Ann", "Ben", "Cem", "Dan"}) backend.accounts.Create(name).clan = player.clan;
  Start();
  PopupManagerV2::Instance().ShowPopup(PopupType::ChangeNamePopup);
  Popup()->Owner().GetComponentInChildren<InputField>()->SetText("Gull");
  ClickInPopup("Paid");
  AwaitFade();
  EXPECT_FALSE(Popup());
  ASSERT_EQ(Active(), WindowType::Shop);
  EXPECT_EQ(Tab(), "GoldTabV2");

  // The shop is still open at the gold tab from the first half. The check below therefore proves
  // that the popup switches the tab and doesn't merely open the window.
  PopupManagerV2::Instance().ShowPopup(PopupType::ClanUpgradePopup);
  ClickInPopup("Pay");
  AwaitFade();
  EXPECT_FALSE(Popup());
  EXPECT_EQ(Tab(), "CreditsTabV2");
}

TEST_F(ShopTest, TheReturnKeyChangesANameOnlyForFree) {
  player.info.rcur = 1000;
  player.info.fcn = 1;
  Start();
  const auto enter = [](std::string_view name) {
    PopupManagerV2::Instance().ShowPopup(PopupType::ChangeNamePopup);
    FrameLoop::Run(0.1f);  // gives the input field the keyboard focus
    Popup()->Owner().GetComponentInChildren<InputField>()->SetText(name);
    Press("return");
  };
  // With fcn at 1 this change costs nothing, so a single press of the key is enough.
  enter("Gull");
  Settle();
  EXPECT_FALSE(Popup());
  EXPECT_EQ(player.info.un, "Gull");

  // The free change is used up. The first press must not spend gold: it only moves the focus to
  // the price, and the name stays "Gull" until a second press.
  enter("Heron");
  Settle();
  EXPECT_TRUE(Popup());
  EXPECT_TRUE(FocusNavigation::IsShown());
  EXPECT_EQ(player.info.un, "Gull");
  Press("return");  // presses the price
  Settle();
  EXPECT_FALSE(Popup());
  EXPECT_EQ(player.info.un, "Heron");
  EXPECT_LT(player.info.rcur, 1000);
  ExpectTheServersBalances();
}

TEST_F(ShopTest, PremiumRunsAsSoonAsTheStoreHasSoldIt) {
  Start();
  Windows().ShowInstantly(WindowType::Shop);
  dynamic_cast<TabsWindowBaseV2&>(*Windows().ActiveWindow()).ShowTabByType("PremiumstTabV2");
  const SceneObject& timer = *Ref(Templates::FindPart(Windows().ActiveWindow()->Owner(), "Left/Timer"));
  EXPECT_FALSE(timer.IsActive());
  // The premium time has to be set before the event, because the window reads it when the event
  // arrives. No frame runs in between, so the timer must be switched on by the event itself.
  LocalUser::ExtendPremium(kDay);
  InAppPurchasesManager::Instance().OnPurchaseCompletedEvent("premium1");
  EXPECT_TRUE(timer.IsActive());
}

TEST_F(ShopTest, TheMoneyBoxShowsWhatAReloadedProfileSays) {
  Start();
  // Changes the back end's record first and then makes the client fetch it. The answer comes
  // later, so callers wait for its effect.
  const auto reload = [this](int contents) {
    player.info.tcur = contents;
    GMNetworkManager::Instance().ReloadProfile();
  };
  const auto isOfferedInLobby = [] { return Part("MoneyBox/Box").IsActive(); };
  EXPECT_FALSE(isOfferedInLobby());
  reload(300);
  EXPECT_TRUE(FrameLoop::RunUntil(isOfferedInLobby, 10));

  Windows().ShowInstantly(WindowType::Shop);
  ClickInWindow("GoldBtn");
  EXPECT_EQ(TextOf("MoneyBox/Progress"), "300/300");
  // Emptied while the tab is open: the text has to change from "300/300" to "0/300" without the
  // tab being opened again.
  reload(0);
  EXPECT_TRUE(FrameLoop::RunUntil([] { return TextOf("MoneyBox/Progress") == "0/300"; }, 10));
}

TEST_F(ShopTest, AnAdvertEarnsGoldAndThenTakesItsTime) {
  RewardedAdverts::Install(std::make_unique<LocalAdverts>());
  Deployment::Current().advertsKey = "test";
  Start();
  Configuration::AdsIronSourceCount = 10;
  Windows().ShowInstantly(WindowType::Shop);
  ClickInWindow("GoldBtn");
  const auto isShown = [](std::string_view part) {
    return Ref(Templates::FindPart(Windows().ActiveWindow()->Owner(), part))->IsActive();
  };
  // The button appears only when an advert is ready, so it is awaited and not expected at once.
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return isShown("Gold/Watch"); }, 5));
  ClickInWindow("Gold/Watch");
  Settle();
  ASSERT_TRUE(Popup());
  EXPECT_EQ(Popup()->CurrentType(), PopupType::RewardPopup);
  Popup()->Destroy();
  EXPECT_GT(LocalUser::RCur(), 0);
  ExpectTheServersBalances();
  FrameLoop::Run(1);
  EXPECT_FALSE(isShown("Gold/Watch"));
  EXPECT_TRUE(isShown("Gold/FreeOffer/Timer"));
}

TEST_F(ShopTest, WhoHasTooFewCreditsIsOfferedAnAdvert) {
  RewardedAdverts::Install(std::make_unique<LocalAdverts>());
  Deployment::Current().advertsKey = "test";
  Start();
  Configuration::AdsIronSourceCount = 10;
  ASSERT_TRUE(FrameLoop::RunUntil([] { return ADSManager::HaveAds(ADSType::T10); }, 5));
  const int before = LocalUser::VCur();
  ShopCost price;
  // One credit more than the player has, the smallest amount that he can't pay. The check returns
  // false and also opens something. With an advert at hand that is the popup offering free
  // credits, although the argument asks for a shop tab.
  price.VCost = before + 1;
  EXPECT_FALSE(ShopCostHelper::CanBuyCheck(price, ShopCostHelper::NotEnoughMoneyBehaviourType::ShowAppropriateShopTab));
  AwaitFade();
  const Ref<FreeCurPopup> offer = dynamic_cast<FreeCurPopup*>(Popup());
  ASSERT_TRUE(offer);
  offer->OnOpenFreeCurChestBtnClicked();
  Settle();
  EXPECT_EQ(Active(), WindowType::Shop);
  // A Ref turns false when its object is destroyed, so this shows that the very popup that was
  // clicked is gone.
  EXPECT_FALSE(offer);
  EXPECT_EQ(LocalUser::VCur(), before + 300);
  FreeCurPopup::ShowIfAvailable();
  EXPECT_FALSE(dynamic_cast<FreeCurPopup*>(Popup())) << "he must wait for the next one";
}

TEST_F(ShopTest, KeysAndShoulderButtonsReachEveryTabAndBuy) {
  player.info.rcur = 1000;
  Start();
  Windows().ShowInstantly(WindowType::Shop);
  AwaitFade();
  Devices::SimulateGamepad(true);
  std::vector<std::string> tabs{Tab()};
  // A name is added only when the tab has changed. Presses at the last tab thus leave the list as
  // it is, and six presses may be more than there are tabs to reach.
  for (int i = 0; i < 6; ++i) {
    Press("rightshoulder", &Devices::SimulateGamepadButton);
    if (Tab() != tabs.back()) tabs.push_back(Tab());
  }
  EXPECT_EQ(tabs.back(), "PremiumstTabV2");
  EXPECT_GE(tabs.size(), 5);
  for (const char* key : {"down", "down", "return"}) Press(key);  // the first press only shows the focus
  ASSERT_TRUE(Popup());
  EXPECT_EQ(Popup()->CurrentType(), PopupType::PurchaseConfirmationPopup);
  EXPECT_THAT(Errors(), IsEmpty());
}
