/*
 * Maps the JSON of two phone stores onto the shared product and purchase records, so that later
 * code need not know either store's field names. A caller reads the product first, because
 * ReadPurchase puts the product's details into the purchase. The results depend on the arguments
 * alone, and no state is kept between calls.
 */
#include "game/shop/store/OtherStores.h"

#include <cmath>

#include "engine/base/Log.h"

using namespace engine;

CommonProductDetails iOS::ReadProduct(const Json& json) {
  constexpr double kMicros = 1e6;
  const std::string& symbol = json["currencySymbol"].Text();
  // A subscription is recognised by its group id; a product whose group id is empty is InApp.
  const bool isSubscription = !json["subInfo"]["subGroupID"].Text().empty();
  // llround matters because most decimal prices have no exact binary form: 4.99 times a million
  // may land just beside 4990000, and truncation could then lose one unit.
  return {.ProductID = json["productID"].Text(),
          .Type = isSubscription ? InAppProductType::Subscription : InAppProductType::InApp,
          .Title = json["title"].Text(),
          .Desc = json["desc"].Text(),
          .FormattedPrice = Format("{0} {1}", json["price"].Number(), symbol),
          .PriceCurrencyCode = symbol,
          .PriceAmountMicros = std::llround(json["price"].Number() * kMicros)};
}

CommonPurchase iOS::ReadPurchase(const Json& json, const CommonProductDetails& details) {
  // The store's state number is the index, so the order of this array must not change: 1 gives
  // Purchased, 3 gives Restored.
  constexpr PurchaseState kStates[] = {PurchaseState::Purchasing, PurchaseState::Purchased, PurchaseState::Failed,
                                       PurchaseState::Restored, PurchaseState::Deferred};
  // The unsigned cast turns a negative state into a huge index, so the one comparison with the
  // array's size rejects it too: both -1 and 5 give UnknownState.
  const auto state = static_cast<size_t>(json["transactionState"].Int());
  CommonPurchase purchase{.ProductID = json["payment"]["productIdentifier"].Text(),
                          .OrderID = json["transactionIdentifier"].Text(),
                          .PurchaseState = state < std::size(kStates) ? kStates[state] : PurchaseState::UnknownState,
                          .PurchaseTimeSec = json["transactionDate"].Int64(),
                          .Quantity = json["payment"]["quantity"].Int(),
                          .Details = details};
  if (purchase.PurchaseState == PurchaseState::UnknownState)
    Log::Error("[iOS.Purchase.ctor] Unknown purchase state! j.transactionState={0}. OrderID={1}", state,
               purchase.OrderID);
  // An error is stored only if it has a description; a bare code is dropped.
  if (const Json& error = json["error"]; !error["desc"].Text().empty())
    purchase.PlatformStoreErrorInfo = {error["code"].Int(), error["desc"].Text()};
  if (purchase.IsPaid())
    purchase.DataForFrontServer = {
        {"productID", purchase.ProductID}, {"orderId", purchase.OrderID}, {"sig", json["receiptData"].Text()}};
  return purchase;
}

CommonProductDetails Huawei::ReadProduct(const Json& json) {
  constexpr int kSubscriptionPriceType = 2;
  const bool isSubscription = json["priceType"].Int() == kSubscriptionPriceType;
  return {.ProductID = json["productId"].Text(),
          .Type = isSubscription ? InAppProductType::Subscription : InAppProductType::InApp,
          .Title = json["productName"].Text(),
          .Desc = json["productDesc"].Text(),
          .FormattedPrice = json["price"].Text(),
          .PriceCurrencyCode = json["currency"].Text(),
          .PriceAmountMicros = json["microsPrice"].Int64()};
}

CommonPurchase Huawei::ReadPurchase(const Json& json, const CommonProductDetails& details) {
  // State 0 becomes Purchased, and every other number becomes Failed.
  CommonPurchase purchase{
      .ProductID = json["productId"].Text(),
      .OrderID = json["orderId"].Text(),
      .PurchaseState = json["purchaseState"].Int() == 0 ? PurchaseState::Purchased : PurchaseState::Failed,
      .PurchaseTimeSec = json["purchaseTime"].Int64(),
      .Quantity = json["quantity"].Int(),
      .Details = details,
      .PurchaseToken = json["purchaseToken"].Text(),
      .Signature = json["signature"].Text()};
  // The server gets the id with a store prefix, while ProductID itself stays bare: `sub30` is sent
  // as `hw.sub30`.
  purchase.DataForFrontServer = {{"purchaseToken", purchase.PurchaseToken}, {"productID", "hw." + purchase.ProductID}};
  const std::string& subscription = json["subscriptionId"].Text();
  if (purchase.IsSubscription() && !subscription.empty())
    purchase.DataForFrontServer.emplace_back("subscriptionID", subscription);
  return purchase;
}
