/*
 * Checks the local store from buying to consuming, including its error codes and JSON records. Buy
 * returns whether the purchase could begin, and its result follows through the store's static
 * events once the task queue runs. StoreLog turns these events into short lines with the product
 * and either its state, 1 for paid and 2 for pending, or the error code. Connect has to come
 * before Buy.
 */
#include <gmock/gmock.h>

#include "engine/device/LocalServices.h"
#include "engine/json/Json.h"

using namespace engine;
using testing::ElementsAre;

namespace {

StoreProduct OneTime(const std::string& id) {
  // The amount counts millionths of the currency unit: 0.99 * 1,000,000 = 990,000.
  return {.productId = id, .oneTimeOffer = StorePrice{"€0,99", 990'000, "EUR"}};
}

// Records the store's events in order.
struct StoreLog : Object {
  std::vector<std::string> lines;
  std::vector<StorePurchase> purchases;

  StoreLog() {
    Store::OnPurchaseUpdated.Add(this, [this](const StorePurchase& purchase) {
      purchases.push_back(purchase);
      lines.push_back(purchase.products.front() + " " + std::to_string(static_cast<int>(purchase.state)));
    });
    Store::OnPurchaseFailed.Add(this, [this](const std::string& product, const Outcome& outcome) {
      lines.push_back(product + " failed " + std::to_string(outcome.code));
    });
  }
};

}  // namespace

TEST(Store, SellsAndKeepsAPurchaseUntilItIsConsumed) {
  LocalStore& store = Store::Install(std::make_unique<LocalStore>());
  store.products = {OneTime("gold")};
  StoreLog log;
  EXPECT_EQ(store.Buy("gold", "").code, -1) << "not connected";
  store.Connect({});
  EXPECT_EQ(store.Buy("silver", "").code, 4);

  ASSERT_TRUE(store.Buy("gold", ""));
  EXPECT_FALSE(store.Buy("gold", "")) << "one dialog at a time";
  EXPECT_THAT(log.lines, ElementsAre()) << "never inside the call";
  TaskQueue::RunPosted();
  ASSERT_THAT(log.lines, ElementsAre("gold 1"));
  // A copy, since a later purchase may make the vector move its elements.
  const StorePurchase bought = log.purchases[0];
  EXPECT_TRUE(store.VerifySignature(bought.signature, bought.signedData));
  EXPECT_FALSE(store.VerifySignature(bought.signature, bought.signedData + " "));

  // A product cannot be bought again before its last purchase was consumed. A query still returns that purchase.
  ASSERT_TRUE(store.Buy("gold", ""));
  TaskQueue::RunPosted();
  // Buy itself succeeded, as the dialog could open. That gold is still owned arrives only
  // afterwards, as failure 7.
  EXPECT_EQ(log.lines.back(), "gold failed 7");
  size_t owned = 0;
  // Asked for before Consume, so the purchase is still counted.
  store.QueryPurchases({kNoOwner, [&](const Outcome&, const auto& purchases) { owned = purchases.size(); }});
  store.Consume(bought.purchaseToken, {});
  TaskQueue::RunPosted();
  EXPECT_EQ(owned, 1u);
  ASSERT_TRUE(store.Buy("gold", ""));
  TaskQueue::RunPosted();
  EXPECT_EQ(log.lines.back(), "gold 1");
}

TEST(Store, TellsOfDelayedAndFailedPayments) {
  LocalStore& store = Store::Install(std::make_unique<LocalStore>());
  store.products = {OneTime("gold"), OneTime("keys")};
  store.Connect({});
  StoreLog log;
  store.isPaymentDelayed = true;
  ASSERT_TRUE(store.Buy("gold", ""));
  TaskQueue::RunPosted();
  int code = 0;
  // Decided while the payment is still pending. The queue does not run again until after
  // ReceivePayments, and the answer is 8 all the same.
  store.Consume(log.purchases[0].purchaseToken, {kNoOwner, [&](const Outcome& outcome) { code = outcome.code; }});
  store.ReceivePayments();
  // Makes the next purchase end as cancelled by the user, which is code 1 in the log.
  store.buying = StoreCode::UserCanceled;
  ASSERT_TRUE(store.Buy("keys", ""));
  TaskQueue::RunPosted();
  EXPECT_EQ(code, 8) << "an unpaid purchase cannot be consumed";
  EXPECT_THAT(log.lines, ElementsAre("gold 2", "gold 1", "keys failed 1"));
}

TEST(Store, WritesItsRecordsAsThePhonesStoresDo) {
  // The key is productID although the member is productId, and empty texts and lists are written
  // as well.
  EXPECT_EQ(ToJson(OneTime("gold")),
            R"({"productID":"gold","productType":"inapp","name":"","title":"","desc":"",)"
            R"("oneTimePurchaseOfferDetails":{"formattedPrice":"€0,99","priceAmountMicros":990000,)"
            R"("priceCurrencyCode":"EUR"},"subscriptionOfferDetails":[]})");
  // Keys that the text leaves out do not keep the record from being read.
  const auto purchase = FromJson<StorePurchase>(R"({"orderId":"1","purchaseState":2,"products":["gold"]})");
  EXPECT_EQ(purchase.state, StorePurchase::State::Pending);
}
