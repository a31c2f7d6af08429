#include "game/ui/menu/frame/MenuLinks.h"

#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/ui/menu/frame/TabsWindowBaseV2.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/uikit/InfoPopup.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;
using Currency = ShopCost::Currency;

namespace MenuLinks {

namespace {

void ShowWindow(WindowType type, WindowsManagerV2::OnFaded onFaded = {}) {
  if (WindowsManagerV2* const windows = WindowsManagerV2::Instance()) windows->Show(type, std::move(onFaded));
}

// One that fills itself. `part` names it to the player while the game lacks it.
void ShowPopup(PopupType type, WindowType part) {
  if (!PopupManagerV2::HasTemplate(type)) return ShowComingSoon(WindowBaseV2::TitleOf(part));
  PopupManagerV2::Instance().ShowPopup(type);
}

// What is short of money, further down in the game, asks by these events.
[[maybe_unused]] const bool isHooked = [] {
  ShopCostHelper::OnShowAppropriateShopTab.Add([](const CurrencyInfo& info) { ShowSourceOf(info.currency); });
  PopupManagerV2::OnShopTabWanted.Add(&ShowSourceOf);
  PopupManagerV2::OnBlackMarketWanted.Add([] { ShowWindow(WindowType::BlackMarket); });
  return true;
}();

}  // namespace

void ShowShopTab(std::string_view tabClass) {
  ShowWindow(WindowType::Shop, {kNoOwner, [name = std::string(tabClass)](WindowBaseV2& shop) {
                                  dynamic_cast<TabsWindowBaseV2&>(shop).ShowTabByType(name);
                                }});
}

void ShowSourceOf(Currency currency) {
  switch (CurrencyInfo::Of(currency).source) {
    case CurrencyInfo::Source::SellBlueprints:
      return ShowWindow(WindowType::SellBlueprints);
    case CurrencyInfo::Source::GloryPointsPopup:
      return ShowPopup(PopupType::GloryPointsPurchasingPopup, WindowType::Shop);
    case CurrencyInfo::Source::Shop:
      break;
  }
  if (currency == Currency::ACur) return ShowPopup(PopupType::ACurPurchasingPopup, WindowType::Shop);
  ShowShopTab(currency == Currency::VCur ? "CreditsTabV2" : currency == Currency::PVPCur ? "KeysTab" : "GoldTabV2");
}

void ShowSettings() {
  PopupManagerV2::Instance().ShowPopup(PopupType::SettingsPopup);
}

void ShowComingSoon(std::string_view title) {
  InfoPopup* const popup = PopupManagerV2::Instance().Show<InfoPopup>();
  if (popup) popup->FillWithLocalization("Menu/titleComingSoon", "Menu/txtComingSoon", {{"NAME", std::string(title)}});
}

}  // namespace MenuLinks
