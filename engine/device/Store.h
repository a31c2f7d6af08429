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

// The store's data about products and purchases. Their JSON format is that of the stores on phones.
struct StorePrice {
  std::string formattedPrice;     // in the store's format, including the currency
  int64_t priceAmountMicros = 0;  // millionths of the currency unit
  std::string priceCurrencyCode;  // "EUR"
  static void Describe(ClassBuilder<StorePrice>&);
};

struct SubscriptionPhase : StorePrice {
  std::string billingPeriod;  // "P30D" is 30 days
  int recurrenceMode = 1;     // 1: endless, 2: a limited number of periods, 3: once
  static void Describe(ClassBuilder<SubscriptionPhase>&);
};

struct SubscriptionOffer {
  std::string basePlanId;
  std::string offerIdToken;  // identifies the offer when buying
  std::vector<SubscriptionPhase> pricingPhases;
  static void Describe(ClassBuilder<SubscriptionOffer>&);
};

struct StoreProduct {
  std::string productId;
  std::string productType = "inapp";  // "subs" for a subscription
  std::string name, title, description;
  std::optional<StorePrice> oneTimeOffer;
  std::vector<SubscriptionOffer> subscriptionOffers;
  static void Describe(ClassBuilder<StoreProduct>&);
};

struct StorePurchase {
  enum class State { Unspecified = 0, Purchased = 1, Pending = 2 };

  std::string orderId, packageName;
  std::string purchaseToken;  // identifies the purchase when it is consumed or acknowledged
  std::vector<std::string> products;
  State state = State::Unspecified;
  int64_t time = 0;  // milliseconds since 1970
  int quantity = 1;
  bool isAcknowledged = false;
  bool isAutoRenewing = false;
  std::string signedData, signature;  // to be checked by the game's server
  static void Describe(ClassBuilder<StorePurchase>&);
};

// Sells products for real money.
class Store : public Service<Store> {
 public:
  virtual void Connect(Answer<> done);
  virtual void Disconnect() {}
  virtual bool IsConnected() const { return false; }

  // Omits products that the store does not sell.
  virtual void QueryProducts(const std::vector<std::string>& oneTimeIds,
                             const std::vector<std::string>& subscriptionIds, Answer<std::vector<StoreProduct>> done);
  // Returns purchases that are paid and not consumed, including active subscriptions. Also use it to restore purchases.
  virtual void QueryPurchases(Answer<std::vector<StorePurchase>> done);

  // Opens the store's dialog. Its result arrives as one of the events. If this returns a failure, no dialog was opened
  // and no event follows.
  virtual Outcome Buy(const std::string& productId, const std::string& offerToken = {});
  // Marks a purchase as used, so that the product can be bought again. For subscriptions, use Acknowledge instead.
  virtual void Consume(const std::string& purchaseToken, Answer<> done);
  virtual void Acknowledge(const std::string& purchaseToken, Answer<> done);
  virtual bool VerifySignature(const std::string& signature, const std::string& signedData) const;

  // Raised when a purchase was paid or is waiting for its payment. A waiting purchase is reported again after its
  // payment.
  inline static Event<const StorePurchase&> OnPurchaseUpdated;
  inline static Event<const std::string& /*productId*/, const Outcome&> OnPurchaseFailed;
};

}  // namespace engine
