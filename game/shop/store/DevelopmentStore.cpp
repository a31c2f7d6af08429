/*
 * Sets up a local store whose products come from two sources: the bank's document gives the ids
 * and types, and a JSON resource gives the prices. Open installs such a store, or takes over one
 * that is already there, and gives it a popup as its buying dialog. Open and NoticeTerm share
 * `developmentStore`, so there is no notice before the first Open.
 */
#include "game/shop/store/DevelopmentStore.h"

#include <cmath>

#include "engine/device/App.h"
#include "engine/device/LocalServices.h"
#include "engine/json/Json.h"
#include "engine/storage/Resources.h"
#include "engine/text/Localisation.h"
#include "game/profile/data/DataManager.h"
#include "game/records/BankGoods.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/PromptPopupV2.h"

using namespace engine;

namespace {

constexpr const char *kTestCurrency = "TEST", *kNotice = "Bank/txtDevelopmentStore";

// A price of 4.99 gives the text "4.99 TEST" and 4'990'000 micros. The amount is rounded because
// the product of two doubles may fall just below the whole number, and a plain cast would then
// lose one micro.
StorePrice PriceOf(double price) {
  constexpr double kMicros = 1e6;
  return {.formattedPrice = Format("{0:F2} {1}", price, kTestCurrency),
          .priceAmountMicros = std::llround(price * kMicros),
          .priceCurrencyCode = kTestCurrency};
}

std::string NameOf(const std::string& product) {
  return Localisation::Translate(Format("Bank/iap_{0}", product));
}

StoreProduct MakeProduct(const BaseIAPItem& item, double price) {
  StoreProduct product{.productId = item.SystemName, .title = NameOf(item.SystemName)};
  const auto* const subscription = dynamic_cast<const SubscriptionIAP*>(&item);
  if (!subscription) {
    product.oneTimeOffer = PriceOf(price);
    return product;
  }
  constexpr int kHoursPerDay = 24;
  SubscriptionPhase phase;
  // Assigns only the price part of the phase. The billing period is not part of it and follows
  // separately: 720 hours become "P30D".
  static_cast<StorePrice&>(phase) = PriceOf(price);
  phase.billingPeriod = Format("P{0}D", subscription->DurationHour / kHoursPerDay);
  product.productType = "subs";
  product.subscriptionOffers = {{.basePlanId = item.SystemName, .offerIdToken = "test", .pricingPhases = {phase}}};
  return product;
}

std::vector<StoreProduct> MakeProducts() {
  std::string text;
  Resources::ReadText("Config/TestStore", text);
  const Json prices = Json::ParseAuthored(text);
  std::vector<StoreProduct> products;
  for (const JSON_BankIAP& json : FromJson<JSON_BANK_IAP>(DataManager::Instance().GetData(CRCType::BANK_IAP)).d) {
    const auto item = BaseIAPItem::Read(json);
    // A product without an entry in the price resource is left out, so the store does not know it.
    if (item && prices.Has(json.sn)) products.push_back(MakeProduct(*item, prices[json.sn].Number()));
  }
  return products;
}

void AskToBuy(const StoreProduct& product, const Callback<bool>& answer) {
  const StorePrice& price =
      product.oneTimeOffer ? *product.oneTimeOffer : product.subscriptionOffers.front().pricingPhases.front();
  PromptPopupV2* const sheet = PopupManagerV2::Instance().Show<PromptPopupV2>(PopupPriority::Critical, true);
  if (!sheet) return answer(false);
  sheet->FillWithText(NameOf(product.productId),
                      Format("{0}\n{1}", price.formattedPrice, Localisation::Translate(kNotice)));
  sheet->FillButtonsWithLocalization("Popups/btnBuy", "Popups/btnCancel");
  // The answer depends on how the popup ends: closing it by anything but the buy button counts as
  // a refusal.
  sheet->AddDestroyEventListener(sheet, [answer](const std::string& result, const std::any&) {
    answer(result == PromptPopupV2::YES_BTN_CLICKED);
  });
}

Ref<LocalStore> developmentStore;

}  // namespace

void DevelopmentStore::Open() {
  if (!developmentStore) {
    developmentStore = dynamic_cast<LocalStore*>(&Store::Get());  // a simulated device may already have a LocalStore
    if (!developmentStore) developmentStore = &Store::Install(std::make_unique<LocalStore>());
    developmentStore->SaveIn(App::DataFolder() + "store.db");
    developmentStore->dialog = &AskToBuy;
  }
  developmentStore->products = MakeProducts();
}

void DevelopmentStore::Close() {
  // Only a LocalStore is removed. A platform store stays installed.
  if (dynamic_cast<LocalStore*>(&Store::Get())) Store::Remove();
}

std::string DevelopmentStore::NoticeTerm() {
  return developmentStore ? kNotice : "";
}
