// Gallery pages of the shop.

#include "engine/device/LocalServices.h"
#include "game/core/config/UnixTime.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Blueprint.h"
#include "game/shop/BankManager.h"
#include "game/shop/store/DevelopmentStore.h"
#include "game/shop/store/SubscriptionsManager.h"
#include "game/startup/steps/Documents.h"
#include "game/ui/gallery/Gallery.h"
#include "game/ui/gallery/SamplePlayer.h"
#include "game/ui/menu/frame/MenuGallery.h"
#include "game/ui/menu/frame/TabsWindowBaseV2.h"
#include "game/ui/menu/shop/BankSetPopups.h"
#include "game/ui/menu/shop/PurchasingPopups.h"
#include "game/ui/menu/shop/SubscriptionPopups.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

// A player at a level with all kinds of offers.
constexpr std::string_view kCustomer =
    R"({"u_id":9,"un":"Dockhand","lvl":6,"exp":{"cur":1340,"min":1200,"max":1900},"vcur":4200,"rcur":95,"tcur":120})";

// Opens the development store, then reads the bank's documents, which give the pages their offers.
// The helpers below call it after signing the player in, or from the callback they pass to
// ShowWindow.
void OpenBank() {
  DevelopmentStore::Open();
  ReadBankDocuments();
}

void ShowShop(std::string_view tab) {
  WindowBaseV2& shop = MenuGallery::ShowWindow(WindowType::Shop, kCustomer, [](WindowBaseV2&) {
    OpenBank();
    // Includes sales that are not running today.
    for (const auto& pack : BankManager::Instance().AllSetPacks) {
      // SalesTab lists just the packs with the banner layout, so only these are forced. The other
      // packs appear according to their normal availability.
      if (pack->Layout == BankSetPack::LayerType::Banner) BankManager::Instance().ForceAddBankSetDebug(*pack);
    }
  });
  // The cast is to a reference, so a window without tabs would throw here and not give a null
  // pointer.
  dynamic_cast<TabsWindowBaseV2&>(shop).ShowTabByType(tab);
}

// Shows both subscriptions, as offers or running. One of the running ones has paid today's rewards, and the other has
// not.
void ShowSubscriptions(bool areRunning) {
  MenuGallery::ShowWindow(WindowType::Subscription, SamplePlayer::kVeteran, [&](WindowBaseV2&) {
    OpenBank();
    constexpr int kSecondsPerDay = 86'400;
    const int now = static_cast<int>(UnixTime::CurrentPHPTime());
    SubscriptionsManager& subscriptions = SubscriptionsManager::Instance();
    for (const int id : {1, 2}) {
      // Running subscriptions end 20 days from now, which is 1,728,000 seconds. An end of 0 stands
      // for one that is not running.
      const int end = areRunning ? now + 20 * kSecondsPerDay : 0;
      // For id 1 `nT` lies one day ahead, and for id 2 one day back. This is what makes the two
      // differ when they are running.
      subscriptions.AddOrUpdateUserSubscription(
          {.sid = id, .eD = end, .nT = id == 1 ? now + kSecondsPerDay : now - kSecondsPerDay});
    }
  });
}

// Signs in and opens the bank before showing the popup, because the currency popups read the
// balance and the packs as soon as they are enabled.
void ShowPopup(PopupType type) {
  SamplePlayer::SignIn(kCustomer);
  OpenBank();
  PopupManagerV2::Instance().ShowPopup(type);
}

void ShowPack(PopupType type, int id) {
  SamplePlayer::SignIn(kCustomer);
  OpenBank();
  // The result of FindItem is dereferenced without a check, so the id has to be in AllSetPacks
  // once the bank is open.
  BankSetPopupV2::Show(type, *FindItem(BankManager::Instance().AllSetPacks, id));
}

void ShowCopies(int blueprint) {
  SamplePlayer::SignIn(kCustomer);
  OpenBank();
  // This popup does not fill itself when it is shown, so it gets its blueprint right after. The id
  // must belong to an existing blueprint, as the pointer is dereferenced.
  PopupManagerV2::Instance().Show<BlueprintsPurchasePopupV2>()->Fill(
      *ShopManager::Instance().GetBlueprintByID(blueprint));
}

// Simulates a device with adverts.
void ShowFreeGold() {
  // The adverts are installed first, so that they are already there when the gold tab is filled.
  RewardedAdverts::Install(std::make_unique<LocalAdverts>());
  ShowShop("GoldTabV2");
}

// Pairs the name of each page with the function that builds it. Pages with offers sign in and open
// the bank themselves, so they do not rely on another page having been opened before.
// PopupShopMoneyBox and PopupSubscriptionAbout do neither and show their popup directly.
const Gallery::Pages pages = {
    {"MenuShopPacks", [] { ShowShop("PacksTabV2"); }},
    {"MenuShopSales", [] { ShowShop("SalesTab"); }},
    {"MenuShopCredits", [] { ShowShop("CreditsTabV2"); }},
    {"MenuShopGold", [] { ShowShop("GoldTabV2"); }},
    {"MenuShopGoldForAdverts", &ShowFreeGold},
    {"MenuShopKeys", [] { ShowShop("KeysTab"); }},
    {"MenuShopPremium", [] { ShowShop("PremiumstTabV2"); }},
    {"PopupShopPack", [] { ShowPack(PopupType::BankSetsPopup, 1); }},
    {"PopupShopPackForMoney", [] { ShowPack(PopupType::SpecialOfferPopup, 6); }},
    {"PopupShopPackInLobby", [] { ShowPack(PopupType::LobbyBankSetPopup, 5); }},
    {"PopupShopPackToday", [] { ShowPack(PopupType::OnlyTodayBankSetPopup, 4); }},
    {"PopupShopPackBought",
     [] {
       SamplePlayer::SignIn(kCustomer);
       // The next line takes the first set pack, so the bank has to be open by then and the list
       // must not be empty.
       OpenBank();
       PopupManagerV2::Instance().Show<BankSetPurchasedPopup>()->Fill(*BankManager::Instance().AllSetPacks[0]);
     }},
    {"PopupShopMoneyBox", [] { PopupManagerV2::Instance().ShowPopup(PopupType::MoneyBoxInfoPopup); }},
    {"PopupShopTesters", [] { ShowPopup(PopupType::BankSetsInfoPopup_DEV); }},
    {"PopupShopGlory", [] { ShowPopup(PopupType::GloryPointsPurchasingPopup); }},
    {"PopupShopSeasonPoints", [] { ShowPopup(PopupType::ScurPurchasingPopup); }},
    {"PopupShopTickets", [] { ShowPopup(PopupType::ACurPurchasingPopup); }},
    {"PopupShopKeys", [] { ShowPopup(PopupType::KeysPurchasingPopup); }},
    {"MenuSubscriptions", [] { ShowSubscriptions(false); }},
    {"MenuSubscriptionsRunning", [] { ShowSubscriptions(true); }},
    {"PopupSubscriptionAbout", [] { PopupManagerV2::Instance().ShowPopup(PopupType::SubscriptionInfoPopup); }},
    {"PopupSubscriptionPrice",
     [] {
       ShowPopup(PopupType::SubscriptionInfoPricePopup);
       // ShowPopup gives no popup back here, so the new one is taken from the top of the manager
       // and cast to its class to be filled. Another popup on top would make the cast throw.
       dynamic_cast<SubscriptionInfoPricePopup&>(*PopupManagerV2::Instance().TopPopup()).Fill("sub30");
     }},
    {"PopupSubscriptionReward",
     [] {
       ShowPopup(PopupType::SubscriptionRewardPopup);
       // The data is dereferenced directly, so the id has to be one that SubscriptionsManager
       // knows.
       dynamic_cast<SubscriptionRewardPopup&>(*PopupManagerV2::Instance().TopPopup())
           .Fill(*SubscriptionsManager::Instance().TryGetSubscriptionBaseData("sub90"));
     }},
    {"PopupShopPlans", [] { ShowCopies(120); }},
    {"PopupShopPlansForFragments", [] { ShowCopies(160); }},
};

}  // namespace
