/*
 * Runs purchases for real money and supplies the text of their prices. Buy looks up the product in
 * the bank's list and in the store's data, notes the goods and then starts the purchase. The
 * store's answer leads to a reward popup or a message, and after that to the caller's callback.
 * PriceOf reads the same store data, while StoreNotice is independent of both and refreshes its
 * label when it is enabled.
 */
#include "game/ui/menu/items/StoreCheckout.h"

#include "engine/text/Localisation.h"
#include "engine/ui/Text.h"
#include "game/profile/user/LocalUser.h"
#include "game/shop/BankManager.h"
#include "game/shop/store/DevelopmentStore.h"
#include "game/shop/store/InAppPurchasesManager.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/popups/InfoPopup.h"
#include "game/uikit/popups/ItemRewardPopups.h"
#include "game/uikit/popups/RewardPopupV2.h"

using namespace engine;

namespace {

// The pointer refers to an entry of BankManager's list. Null if no product has this id.
const BaseIAPItem* FindProduct(const std::string& productId) {
  const auto& items = BankManager::Instance().BankIAPItems();
  const auto found = std::ranges::find(items, productId, [](const auto& item) { return item->SystemName; });
  return found != items.end() ? found->get() : nullptr;
}

const CommonProductDetails* DetailsOf(const std::string& productId) {
  const InAppPurchasesManager& store = InAppPurchasesManager::Instance();
  // Null also stands for a store that is not initialised yet, so callers cannot tell this from a
  // product without details.
  return store.IsInitialized() ? store.GetProduct(productId) : nullptr;
}

// Returns what the player gets for the purchase. Call this before the purchase: the money box pays out what it
// contains, and the purchase empties it.
std::optional<Reward> GoodsOf(const BaseIAPItem& item) {
  const auto* const box = dynamic_cast<const PigIAP*>(&item);
  if (!box) return item.Reward;
  return Reward{.id = static_cast<int>(ShopCost::Currency::RCur),
                .count = static_cast<int>(box->PayoutAt(LocalUser::TCur()).RCost)};
}

// Shows what the player has bought in a popup. Does nothing for items, set packs and subscriptions, because they are
// announced elsewhere.
void ShowGoods(const std::optional<Reward>& goods) {
  if (!goods || goods->kind == Reward::Kind::Item) return;
  PopupManagerV2& popups = PopupManagerV2::Instance();
  if (goods->kind == Reward::Kind::Currency) {
    if (auto* const popup = popups.Show<RewardPopupV2>(PopupPriority::Low, true))
      popup->Fill(goods->count, goods->Currency());
  } else if (auto* const popup = popups.Show<BuyedItemRewardPopup>(PopupPriority::Low, true)) {
    popup->Fill(*goods);
  }
}

void Tell(const char* term) {
  InfoPopup* const popup = PopupManagerV2::Instance().Show<InfoPopup>();
  if (!popup) return;
  popup->FillWithLocalization("Popups/titleAttention", term);
  popup->FillButtonsWithLocalization("Gui/btnOk");
}

void ShowPurchaseFailure(StorePurchaseEnd end) {
  // Every end other than these two gets the text for a failure, so Bought must not be passed here.
  Tell(end == StorePurchaseEnd::Cancelled ? "Popups/txtYouCanceledThePayment"
       : end == StorePurchaseEnd::Delayed ? "Popups/txtPaymentIsDelayed"
                                          : "Popups/txtPaymentFailed");
}

}  // namespace

void StoreCheckout::Buy(const std::string& productId, Callback<bool> onEnded) {
  const BaseIAPItem* const item = FindProduct(productId);
  if (!item) return onEnded(false);
  if (!DetailsOf(productId)) {
    Tell("Popups/txtStoreIsSilent");
    return onEnded(false);
  }
  // `end` keeps copies of the goods and of `onEnded` but no reference to `item`, so it can outlive
  // this call. GoodsOf runs on this line, which must therefore stay above the call of Purchase.
  const auto end = [goods = GoodsOf(*item), onEnded](StorePurchaseEnd how) {
    const bool isBought = how == StorePurchaseEnd::Bought;
    isBought ? ShowGoods(goods) : ShowPurchaseFailure(how);
    onEnded(isBought);
  };
  // If the purchase does not start, the caller is told here, without a message to the player from
  // this function.
  if (!InAppPurchasesManager::Instance().Purchase(productId, {kNoOwner, end})) onEnded(false);
}

std::optional<std::string> StoreCheckout::PriceOf(const std::string& productId) {
  const CommonProductDetails* const product = DetailsOf(productId);
  if (!product) return Localisation::Translate("Gui/txtFindOutPrice");
  // A known product without a currency or a positive amount yields no price, whereas a product
  // without details gets the placeholder above. An amount of 4990000 millionths with a currency
  // code passes this check and is formatted as 4.99.
  if (product->PriceCurrencyCode.empty() || product->PriceAmountMicros <= 0) return std::nullopt;
  return UIUtils::ParseFormatedPrice(product->FormattedPrice, product->PriceAmountMicros);
}

ENGINE_DESCRIBE(StoreNotice) {
  is.Fields<&StoreNotice::_label>();
}

void StoreNotice::OnEnable() {
  // The term is read again at each enabling, and an empty one hides the label's object.
  const std::string notice = DevelopmentStore::NoticeTerm();
  _label->SetTerm(notice);
  _label->Owner().SetActive(!notice.empty());
}
