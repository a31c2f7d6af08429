#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/device/Store.h"
#include "engine/web/Http.h"

// This folder sells the store's products: it asks for prices, has each purchase checked by the web server, gives the
// player what he paid for, and only then ends the purchase in the store.

ENGINE_ENUM(InAppProductType, int32_t, InApp, Subscription);
ENGINE_ENUM(PurchaseState, int32_t, UnknownState = -1, None = 0, Purchasing = 1, Purchased = 2, Pending = 3, Failed = 4,
            Restored = 5, Deferred = 6);

// What a store says of a product.
struct CommonProductDetails {
  std::string ProductID;
  InAppProductType Type = InAppProductType::InApp;
  std::string Title, Desc;
  // Empty, and 0, when the store names no single price.
  std::string FormattedPrice;  // as the store writes it, with its currency
  std::string PriceCurrencyCode;
  int64_t PriceAmountMicros = 0;  // in millionths
  std::string OfferToken;         // names a subscription's offer when it is bought

  // Nothing, with an error, for a kind of product that the game does not sell.
  static std::optional<CommonProductDetails> Read(const engine::StoreProduct& product);
  std::string ToString() const;
};

// One purchase, as any of the stores tells of it.
struct CommonPurchase {
  struct PlatformStoreError {
    int Code = 0;
    std::string Description;
    std::string ToString() const;
  };
  // What the web server checks it by, in this order.
  using Data = std::vector<std::pair<std::string, std::string>>;

  std::string ProductID, OrderID;
  ::PurchaseState PurchaseState = ::PurchaseState::None;
  int64_t PurchaseTimeSec = 0;  // as the store counts
  int Quantity = 0;
  std::optional<PlatformStoreError> PlatformStoreErrorInfo;
  Data DataForFrontServer;
  std::optional<CommonProductDetails> Details;  // absent: the game does not know the product
  std::string PurchaseToken;                    // names it when it is confirmed
  std::string SignedData, Signature;            // the store's
  bool IsAcknowledged = false;

  // Nothing, with an error, for a purchase that is not of one product.
  static std::optional<CommonPurchase> Read(const engine::StorePurchase& purchase, const CommonProductDetails* details);

  bool IsPaid() const {
    return PurchaseState == ::PurchaseState::Purchased || PurchaseState == ::PurchaseState::Restored;
  }
  bool IsSubscription() const { return Details && Details->Type == InAppProductType::Subscription; }
  engine::HttpRequest::Form FormForFrontServer() const;
  // Neither of them has a token, a signature or signed data.
  std::string ToStringCompact() const;
  std::string ToString() const;
};
