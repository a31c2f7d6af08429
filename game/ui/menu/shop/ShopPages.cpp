// The shop in the gallery.

#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Blueprint.h"
#include "game/shop/BankManager.h"
#include "game/shop/store/DevelopmentStore.h"
#include "game/startup/steps/Documents.h"
#include "game/ui/gallery/Gallery.h"
#include "game/ui/gallery/SamplePlayer.h"
#include "game/ui/menu/frame/MenuGallery.h"
#include "game/ui/menu/frame/TabsWindowBaseV2.h"
#include "game/ui/menu/shop/BankSetPopups.h"
#include "game/ui/menu/shop/MoneyBoxItemView.h"
#include "game/ui/menu/shop/PurchasingPopups.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

// Opens the development store before the bank's documents are handed out. Pages that show offers
// depend on both.
void OpenBank() {
  DevelopmentStore::Open();
  HandOutBankDocuments();
}

void ShowShop(std::string_view tab) {
  // No sale is forced here, so the sales tab lists only those banner packs that BankManager
  // reports as available.
  WindowBaseV2& shop =
      MenuGallery::ShowWindow(WindowType::Shop, SamplePlayer::kNewcomer, [](WindowBaseV2&) { OpenBank(); });
  dynamic_cast<TabsWindowBaseV2&>(shop).ShowTabByType(tab);
}

void ShowPopup(PopupType type) {
  // The player and the bank have to be ready before the popup is shown, because
  // CurrencyPurchasingPopup collects its offers in OnEnable and does not look again later.
  SamplePlayer::SignIn(SamplePlayer::kNewcomer);
  OpenBank();
  PopupManagerV2::Instance().ShowPopup(type);
}

void ShowPack(PopupType type, int id) {
  SamplePlayer::SignIn(SamplePlayer::kNewcomer);
  OpenBank();
  // A new page needs the id of a pack that is in AllSetPacks, since the result is dereferenced
  // unchecked.
  BankSetPopupV2::Show(type, *FindItem(BankManager::Instance().AllSetPacks, id));
}

void ShowCopies(int blueprint) {
  SamplePlayer::SignIn(SamplePlayer::kNewcomer);
  OpenBank();
  // Show comes before Fill because the popup needs to exist to receive its blueprint. An unknown
  // id would dereference a null pointer.
  PopupManagerV2::Instance().Show<BlueprintsPurchasePopupV2>()->Fill(
      *ShopManager::Instance().GetBlueprintByID(blueprint));
}

// Each entry is a page's name and the function that shows it. The functions do their work when
// they are called, not when this table is created.
const Gallery::Pages pages = {
    {"MenuShopPacks", [] { ShowShop("PacksTabV2"); }},
    {"MenuShopSales", [] { ShowShop("SalesTab"); }},
    {"MenuShopCredits", [] { ShowShop("CreditsTabV2"); }},
    {"MenuShopGold", [] { ShowShop("GoldTabV2"); }},
    {"MenuShopKeys", [] { ShowShop("KeysTab"); }},
    {"MenuShopPremium", [] { ShowShop("PremiumstTabV2"); }},
    {"PopupShopPack", [] { ShowPack(PopupType::BankSetsPopup, 1); }},
    {"PopupShopPackForMoney", [] { ShowPack(PopupType::SpecialOfferPopup, 6); }},
    {"PopupShopPackInLobby", [] { ShowPack(PopupType::LobbyBankSetPopup, 5); }},
    {"PopupShopPackToday", [] { ShowPack(PopupType::OnlyTodayBankSetPopup, 4); }},
    {"PopupShopPackBought",
     [] {
       SamplePlayer::SignIn(SamplePlayer::kNewcomer);
       OpenBank();
       // Uses whichever pack comes first, so the page needs at least one set pack but no
       // particular id.
       PopupManagerV2::Instance().Show<BankSetPurchasedPopup>()->Fill(*BankManager::Instance().AllSetPacks[0]);
     }},
    {"PopupShopMoneyBox", [] { PopupManagerV2::Instance().Show<MoneyBoxInfoPopup>(); }},
    {"PopupShopGlory", [] { ShowPopup(PopupType::GloryPointsPurchasingPopup); }},
    {"PopupShopTickets", [] { ShowPopup(PopupType::ACurPurchasingPopup); }},
    {"PopupShopKeys", [] { ShowPopup(PopupType::KeysPurchasingPopup); }},
    {"PopupShopPlans", [] { ShowCopies(120); }},
    {"PopupShopPlansForFragments", [] { ShowCopies(160); }},
};

}  // namespace
