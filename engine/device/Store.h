#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/describe/ClassInfo.h"
#include "engine/device/Service.h"

namespace engine {

ENGINE_ENUM(StoreCode, int32_t, FeatureNotSupported = -2, ServiceDisconnected = -1, Ok = 0, UserCanceled = 1,
            ServiceUnavailable = 2, BillingUnavailable = 3, ItemUnavailable = 4, DeveloperError = 5, Error = 6,
            ItemAlreadyOwned = 7, ItemNotOwned = 8, NetworkError = 12);

// What the store tells of its products and purchases. As JSON the records read as the phones' stores write them.
struct StorePrice {
  std::string formattedPrice;     // as the store shows it, currency included
  int64_t priceAmountMicros = 0;  // millionths of the currency's unit: exact
  std::string priceCurrencyCode;  // "EUR"
  static void Describe(ClassBuilder<StorePrice>&);
};

struct SubscriptionPhase : StorePrice {
  std::string billingPeriod;  // "P30D"
  int recurrenceMode = 1;     // 1 endless, 2 for some periods, 3 once
  static void Describe(ClassBuilder<SubscriptionPhase>&);
};

struct SubscriptionOffer {
  std::string basePlanId;
  std::string offerIdToken;  // names the offer when buying
  std::vector<SubscriptionPhase> pricingPhases;
  static void Describe(ClassBuilder<SubscriptionOffer>&);
};

struct StoreProduct {
  std::string productId;
  std::string productType = "inapp";  // or "subs"
  std::string name, title, description;
  std::optional<StorePrice> oneTimeOffer;
  std::vector<SubscriptionOffer> subscriptionOffers;
  static void Describe(ClassBuilder<StoreProduct>&);
};

struct StorePurchase {
  enum class State { Unspecified = 0, Purchased = 1, Pending = 2 };

  std::string orderId, packageName;
  std::string purchaseToken;  // names the purchase when it is consumed or acknowledged
  std::vector<std::string> products;
  State state = State::Unspecified;
  int64_t time = 0;  // milliseconds since 1970
  int quantity = 1;
  bool isAcknowledged = false;
  bool isAutoRenewing = false;
  std::string signedData, signature;  // for the game's server to check
  static void Describe(ClassBuilder<StorePurchase>&);
};

// Sells the game's products for real money.
class Store : public Service<Store> {
 public:
  virtual void Connect(Answer<> done);
  virtual void Disconnect() {}
  virtual bool IsConnected() const { return false; }

  // Products that the store does not sell are left out.
  virtual void QueryProducts(const std::vector<std::string>& oneTimeIds,
                             const std::vector<std::string>& subscriptionIds, Answer<std::vector<StoreProduct>> done);
  // What is paid for and not consumed, running subscriptions included: this is also how purchases are restored.
  virtual void QueryPurchases(Answer<std::vector<StorePurchase>> done);

  // Opens the store's dialog, whose end arrives as one of the events. After a failure nothing opened and none comes.
  virtual Outcome Buy(const std::string& productId, const std::string& offerToken = {});
  // Ends a purchase so that the product can be bought again. Subscriptions are acknowledged instead.
  virtual void Consume(const std::string& purchaseToken, Answer<> done);
  virtual void Acknowledge(const std::string& purchaseToken, Answer<> done);
  virtual bool VerifySignature(const std::string& signature, const std::string& signedData) const;

  // A purchase was paid for, or waits for its payment: it comes again once that has arrived.
  inline static Event<const StorePurchase&> OnPurchaseUpdated;
  inline static Event<const std::string& /*productId*/, const Outcome&> OnPurchaseFailed;
};

}  // namespace engine
