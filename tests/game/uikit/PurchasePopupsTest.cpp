#include "engine/scene/Template.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Button.h"
#include "engine/ui/Theme.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/uikit/MessagePopup.h"
#include "game/uikit/NewlyAddedItemsManager.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/UpgradesNotificationsManager.h"
#include "tests/game/catalogue/SmallCatalogueTest.h"

using namespace engine;

namespace {

class PurchasePopups : public SmallCatalogueTest {
 protected:
  void Click(const char* button) {
    Templates::FindPart(Ref(popups.TopPopup())->Owner(), button)->GetComponent<Button>()->Click();
  }
  const std::string& Message() { return dynamic_cast<MessagePopup&>(*Ref(popups.TopPopup())).Message(); }

  PopupManagerV2& popups = PopupManagerV2::Instance();
  std::string heard;
  const Callback<bool> answer{this, [this](bool agrees) { heard += agrees ? "yes " : "no "; }};
};

}  // namespace

TEST_F(PurchasePopups, OnlyCreditsAndGoldAreAskedAbout) {
  popups.ShowPurchaseConfirmationPopup("Rifle", ShopCost{.RCost = 5}, ItemRarityType::RARE, true, answer, false);
  EXPECT_EQ(Message(), "Do you want to upgrade <color=#C6ADF1FF>Rifle</color>?");
  Click("Buy");
  popups.ShowPurchaseConfirmationPopup("Rifle", ShopCost{.VCost = 5}, answer);
  Click("Cancel");
  popups.ShowPurchaseConfirmationPopup("Rifle", ShopCost{.SCost = 5}, answer);
  popups.ShowPurchaseConfirmationPopup("Rifle", std::nullopt, answer);
  EXPECT_EQ(Message(), Localisation::Translate("ErrorsInfoDescr/MISSING_MONEY"));
  Click("Ok");
  EXPECT_EQ(heard, "yes no yes ");
}

TEST_F(PurchasePopups, WhoIsShortIsLedToWhereItIsSold) {
  PopupManagerV2::OnShopTabWanted.Add(this, [&](ShopCost::Currency currency) { heard += EnumText(currency) + " "; });
  PopupManagerV2::OnBlackMarketWanted.Add(this, [&] { heard += "market "; });
  for (const char* button : {"Cancel", "Confirm"}) {
    ShopCostHelper::CanBuyCheck({.RCost = 201}, ShopCostHelper::NotEnoughMoneyBehaviourType::ShowNoMoneyPopup);
    Click(button);
  }
  Click("Ok");  // closes the popup that says how to earn gold, because nothing is for sale here
  popups.ShowUpgradePurchaseConfirmationPopup(*Gun(11).Upgrade, answer);
  EXPECT_EQ(heard, "RCur market no ");
  EXPECT_FALSE(popups.HaveAnyOpenedPopup());
}

TEST_F(PurchasePopups, AreHeard) {
  Theme::OnSound.Add(this, [&](std::string_view sound, const Component&) { heard += std::string(sound) + " "; });
  popups.ShowNoBlueprintPopup();
  Click("Ok");
  EXPECT_EQ(heard, "open click close ");
}

TEST_F(PurchasePopups, BadgesKnowOfNewItemsAndUpgrades) {
  CCItem::OnNewItemAdded(Gun(10));
  CCItem::OnNewItemAdded(Gun(10));
  EXPECT_EQ(
      NewlyAddedItemsManager::GetCount(NewlyAddedItemsManager::ItemsOf(CCItemType::WEAPON), &CCItem::IsNewlyAdded), 1);

  Gun(10).IsBuyed = true;
  const UpgradesNotificationsManager::Items opened = UpgradesNotificationsManager::CollectNewAvailableUpgrades(
      {&Gun(10), &Gun(30)}, shop.UpgradesManager.WeaponUpgrades);
  EXPECT_EQ(opened, UpgradesNotificationsManager::Items{&Gun(10)});
  EXPECT_TRUE(Gun(10).Upgrade->IsNewlyAvailable);
  UpgradesNotificationsManager::Items payable;
  for (const uint32_t price : {501, 500, 500}) {
    Gun(10).Upgrade->Cost = ShopCost{.VCost = price};
    UpgradesNotificationsManager::AddAvaliableUpg(payable, &Gun(10));
    EXPECT_EQ(payable.size(), price == 500 ? 1u : 0u);
  }
}

TEST_F(PurchasePopups, AnUpgradeInProgressHasNoBadge) {
  KillStreak& radar = *shop.KillStreaks[0];
  BaseUpgrade& upgrade = *radar.Upgrade;
  radar.IsBuyed = upgrade.IsEnabled = true;
  upgrade.Cost = ShopCost{.VCost = 500};
  UpgradesNotificationsManager::Items payable;
  upgrade.UpdateUpgradeDelayDuration(Duration(60));
  UpgradesNotificationsManager::AddAvaliableUpg(payable, &radar);
  EXPECT_TRUE(payable.empty());
  upgrade.UpdateUpgradeDelayDuration({});
  UpgradesNotificationsManager::AddAvaliableUpg(payable, &radar);
  EXPECT_EQ(payable.size(), 1u);
}

TEST_F(PurchasePopups, AnUpgradeWithoutItsBlueprintsHasNoBadge) {
  LocalUser::SetLevel(6);
  Gun(11).IsBuyed = true;
  Gun(11).Upgrade->Cost = ShopCost{.VCost = 500};
  UpgradesNotificationsManager::Items payable;
  for (const int copies : {3, 4}) {
    shop.Blueprint.at(1).SetCurrentCount(copies);
    UpgradesNotificationsManager::AddAvaliableUpg(payable, &Gun(11));
    EXPECT_EQ(payable.size(), copies == 4 ? 1u : 0u);
  }
}
