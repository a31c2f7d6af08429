// Popups that many parts of the menu use.

#include "engine/scene/FrameLoop.h"
#include "game/core/diagnostics/GameError.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/BaseUpgrade.h"
#include "game/profile/items/Blueprint.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/InfoPopup.h"
#include "game/uikit/popups/PromptPopupV2.h"
#include "game/uikit/popups/PurchaseConfirmationPopupV2.h"
#include "game/uikit/popups/WaitingPopupV2.h"

using namespace engine;
using Currency = ShopCost::Currency;

namespace {

// Whether the shop has a tab for the currency.
bool IsSoldInShop(Currency currency) {
  return currency == Currency::VCur || currency == Currency::RCur || currency == Currency::PVPCur;
}

// When the popup closes, calls the handler with whether `agreement` was the result. Without a popup, calls it with
// false immediately.
void Ask(PopupInfoV2* popup, const char* agreement, const Callback<bool>& handler) {
  if (!popup) return handler(false);
  popup->AddDestroyEventListener(popup,
                                 [=](const std::string& result, const std::any&) { handler(result == agreement); });
}

void ShowNotEnoughCurrency(Currency currency) {
  PopupManagerV2::Instance().ShowNoMoneyPopup(currency);
}
[[maybe_unused]] const Subscription noMoneySubscription =
    ShopCostHelper::OnShowNoMoneyPopup.Add(&ShowNotEnoughCurrency);

void ConfirmPurchase(const ShopCostHelper::PurchaseQuestion& question, const Callback<bool>& onAnswer) {
  PopupManagerV2::Instance().ShowPurchaseConfirmationPopup(question.name, question.price, question.rarity, false,
                                                           onAnswer, question.isNameTerm);
}
[[maybe_unused]] const Subscription confirmationSubscription =
    ShopCostHelper::OnConfirmationWanted.Add(&ConfirmPurchase);

// Shows a waiting popup while a purchase or the claiming of a reward takes longer than usual. Not during a battle.
Routine ShowWaitingPopupAfterDelay(const PopupManagerV2& popups) {
  constexpr float kPopupDelaySeconds = 0.7f, kTimeoutSeconds = 60;
  co_await WaitSeconds(kPopupDelaySeconds);
  // A payment with real money already has a waiting popup, and a second one would close it.
  const PopupInfoV2* const cover = popups.GetCurrentPopup(PopupPriority::Low);
  const bool isPaying = cover && cover->CurrentType() == PopupType::WaitingPurchasePopup;
  if (isPaying || CustomSceneManager::IsCurrentSceneIsGame()) co_return;
  WaitingPopupV2::ShowPopupWhile({&popups, &Purchase::IsAnyPending}, kTimeoutSeconds);
}
void OnPurchasePending() {
  static RoutineHandle covering;
  covering.Stop();
  if (!Purchase::IsAnyPending() || FrameLoop::IsQuitting()) return;
  PopupManagerV2& popups = PopupManagerV2::Instance();
  covering = popups.StartRoutine(ShowWaitingPopupAfterDelay(popups));
}
[[maybe_unused]] const Subscription purchasePendingSubscription = Purchase::OnPendingChanged.Add(&OnPurchasePending);

void OpenBlackMarket(const BaseUpgrade&) {
  PopupManagerV2::Instance().DestroyAllPopupsInAllLayer(PopupPriority::Low);
  PopupManagerV2::OnBlackMarketWanted();
}
[[maybe_unused]] const Subscription blueprintsMissingSubscription =
    ShopUpgradesManager::OnBlueprintsMissing.Add(&OpenBlackMarket);

}  // namespace

void PopupManagerV2::ShowPurchaseConfirmationPopup(std::string_view itemNameTerm,
                                                   const std::optional<ShopCost>& shopCost, ItemRarityType rt,
                                                   bool isUpgrade, Callback<bool> onCheckDoneHandler,
                                                   bool getTermTranslation) {
  if (!shopCost) {
    ShowGameError(GameError::Of(ErrorInfo::CODE::MISSING_MONEY));
    return;
  }
  const Currency currency = ShopCostHelper::SelectedCurrency(*shopCost);
  if (currency != Currency::VCur && currency != Currency::RCur) return onCheckDoneHandler(true);
  PurchaseConfirmationPopupV2* const popup = Show<PurchaseConfirmationPopupV2>();
  if (popup) popup->Fill(shopCost, itemNameTerm, rt, isUpgrade, getTermTranslation);
  Ask(popup, PurchaseConfirmationPopupV2::ON_BUY_BTN_CLICKED, onCheckDoneHandler);
}

void PopupManagerV2::ShowPurchaseConfirmationPopup(std::string_view itemNameTerm,
                                                   const std::optional<ShopCost>& shopCost,
                                                   Callback<bool> onCheckDoneHandler, bool getTermTranslation) {
  ShowPurchaseConfirmationPopup(itemNameTerm, shopCost, ItemRarityType::COMMON, false, std::move(onCheckDoneHandler),
                                getTermTranslation);
}

void PopupManagerV2::ShowPurchaseConfirmationPopup(const CCItem& item, Callback<bool> onCheckDoneHandler) {
  ShowPurchaseConfirmationPopup(item.Name, item.ShopCost, item.RarityType, false, std::move(onCheckDoneHandler), true);
}

void PopupManagerV2::ShowUpgradePurchaseConfirmationPopup(const BaseUpgrade& upg, Callback<bool> onCheckDoneHandler) {
  if (!ShopUpgradesManager::HasBlueprintsFor(upg)) {
    OnBlackMarketWanted();
    return onCheckDoneHandler(false);
  }
  const CCItem& reward = *upg.RewardShopItem;
  ShowPurchaseConfirmationPopup(reward.Name, upg.Cost, reward.RarityType, true, std::move(onCheckDoneHandler), true);
}

PromptPopupV2* PopupManagerV2::ShowNoMoneyPopup(Currency currency, Callback<bool> onClickedHandler) {
  PromptPopupV2* const prompt = Show<PromptPopupV2>();
  if (prompt) {
    IsSoldInShop(currency)
        ? prompt->FillWithLocalization("Popups/titleAttention", Format("Popups/txtNotEnough{0}", currency))
        : prompt->FillWithText(Format("Currency = {0}", currency), "Error! Unknown currency!");
    prompt->FillButtonsWithLocalization("Popups/btnBuy", "Popups/btnClose");
  }
  Ask(prompt, PromptPopupV2::YES_BTN_CLICKED, onClickedHandler);
  return prompt;
}

PromptPopupV2* PopupManagerV2::ShowNoMoneyPopup(Currency currency) {
  const auto openShop = [currency](bool isWanted) {
    if (isWanted && IsSoldInShop(currency)) OnShopTabWanted(currency);
  };
  return ShowNoMoneyPopup(currency, {this, openShop});
}

InfoPopup* PopupManagerV2::ShowNoBlueprintPopup() {
  InfoPopup* const popup = Show<InfoPopup>();
  if (popup) popup->FillWithLocalization("Popups/titleAttention", "Popups/txtNotEnoughBP");
  return popup;
}
