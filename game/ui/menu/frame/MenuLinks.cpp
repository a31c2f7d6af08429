/*
 * Turns a wish, such as more of a currency, into the window, shop tab or popup that serves it.
 * ShowSourceOf decides: without offers it explains how to earn the currency, otherwise the
 * currency's source selects the target. Buttons call these functions directly, while lower layers
 * reach them through events that are hooked during static initialisation.
 */
#include "game/ui/menu/frame/MenuLinks.h"

#include "engine/text/Localisation.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/shop/BankManager.h"
#include "game/ui/menu/frame/TabsWindowBaseV2.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/widgets/SmallWidgets.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/InfoPopup.h"

using namespace engine;
using Currency = ShopCost::Currency;

namespace MenuLinks {

namespace {

void ShowWindow(WindowType type, WindowsManagerV2::OnFaded onFaded = {}) {
  // Without a window manager the request is dropped.
  if (WindowsManagerV2* const windows = WindowsManagerV2::Instance()) windows->Show(type, std::move(onFaded));
}

void ShowPopup(PopupType type) {
  PopupManagerV2::Instance().ShowPopup(type);
}

void ShowHowToEarn(Currency currency, bool isMissing) {
  InfoPopup* const popup = PopupManagerV2::Instance().Show<InfoPopup>();
  if (!popup) return;
  // The localisation terms are built from the currency, so each currency needs a name and a text
  // about earning it.
  const std::string name = Localisation::Translate(Format("Gui/txt{0}_Name", currency));
  popup->FillWithText(isMissing ? Localisation::Translate("Popups/titleNotEnough", {{"NAME", name}}) : name,
                      Localisation::Translate(Format("Popups/txtEarn{0}", currency)));
}

// The lower layers of the game request these windows by events.
[[maybe_unused]] const bool isHooked = [] {
  // This request is treated as a purchase that the player could not afford, hence `true`.
  ShopCostHelper::OnShowAppropriateShopTab.Add([](const CurrencyInfo& info) { ShowSourceOf(info.currency, true); });
  PopupManagerV2::OnShopTabWanted.Add([](Currency currency) { ShowSourceOf(currency); });
  PopupManagerV2::OnBlackMarketWanted.Add([] { ShowWindow(WindowType::BlackMarket); });
  // The value only gives the constant something to hold; its initialisation is what adds the
  // handlers, once.
  return true;
}();

}  // namespace

void ShowShopTab(std::string_view tabClass, std::string_view reason) {
  // The callback may run after this function has returned, so it owns copies of both strings
  // instead of the views.
  ShowWindow(WindowType::Shop,
             {kNoOwner, [name = std::string(tabClass), reason = std::string(reason)](WindowBaseV2& shop) {
                // The cast to a reference throws if it fails, so the shop's window must derive
                // from TabsWindowBaseV2.
                const TabViewBaseV2* const tab = dynamic_cast<TabsWindowBaseV2&>(shop).ShowTabByType(name);
                AdviceField* const advice = tab ? tab->Owner().GetComponentInChildren<AdviceField>() : nullptr;
                if (advice && !reason.empty()) advice->Say(reason);
              }});
}

bool HasOffersOf(Currency currency) {
  const bool isOnlyInStore = currency == Currency::RCur || currency == Currency::PVPCur || currency == Currency::ACur;
  // Currencies outside this group count as offered without asking the bank.
  return !isOnlyInStore || BankManager::Instance().HasPacksOf(currency);
}

void ShowSourceOf(Currency currency, bool isMissing) {
  // Must precede the switch, or the player could be led to a shop tab without packs.
  if (!HasOffersOf(currency)) return ShowHowToEarn(currency, isMissing);
  switch (CurrencyInfo::Of(currency).source) {
    case CurrencyInfo::Source::SellBlueprints:
      return ShowWindow(WindowType::SellBlueprints);
    case CurrencyInfo::Source::GloryPointsPopup:
      return ShowPopup(PopupType::GloryPointsPurchasingPopup);
    case CurrencyInfo::Source::Shop:
      break;
  }
  // This currency has the shop as its source but is sold in a popup, so it must be caught before a
  // tab is chosen.
  if (currency == Currency::ACur) return ShowPopup(PopupType::ACurPurchasingPopup);
  // For PVPCur with `isMissing`, this opens "KeysTab" with the advice "Shop/txtTooLittle".
  // Currencies not named here end up at "GoldTabV2".
  ShowShopTab(currency == Currency::VCur     ? "CreditsTabV2"
              : currency == Currency::PVPCur ? "KeysTab"
                                             : "GoldTabV2",
              isMissing ? "Shop/txtTooLittle" : "");
}

void ShowSettings() {
  ShowPopup(PopupType::SettingsPopup);
}

}  // namespace MenuLinks
