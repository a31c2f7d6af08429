#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/device/Store.h"
#include "engine/web/Http.h"

// This folder sells the products of the platform's store. It loads their prices, has each purchase checked by the web
// server, grants the goods, and only then confirms the purchase to the store.

ENGINE_ENUM(InAppProductType, int32_t, InApp, Subscription);
ENGINE_ENUM(PurchaseState, int32_t, UnknownState = -1, None = 0, Purchasing = 1, Purchased = 2, Pending = 3, Failed = 4,
            Restored = 5, Deferred = 6);

// A store's details of a product.
struct CommonProductDetails {
  std::string ProductID;
  InAppProductType Type = InAppProductType::InApp;
  std::string Title, Desc;
  // The price. If the store does not have exactly one price for the product, the texts are empty and the amount is 0.
  std::string FormattedPrice;  // formatted by the store, with the currency
  std::string PriceCurrencyCode;
  int64_t PriceAmountMicros = 0;  // millionths of the currency unit
  std::string OfferToken;         // identifies the offer when a subscription is bought

  // Logs an error and returns nothing for an unsupported type of product.
  static std::optional<CommonProductDetails> Read(const engine::StoreProduct& product);
  std::string ToString() const;
};

// A purchase, in the same form for all stores.
struct CommonPurchase {
  struct PlatformStoreError {
    int Code = 0;
    std::string Description;
    std::string ToString() const;
  };
  // The form fields with which the web server checks the purchase, in this order.
  using Data = std::vector<std::pair<std::string, std::string>>;

  std::string ProductID, OrderID;
  ::PurchaseState PurchaseState = ::PurchaseState::None;
  int64_t PurchaseTimeSec = 0;  // milliseconds since 1970, despite the name
  int Quantity = 0;
  std::optional<PlatformStoreError> PlatformStoreErrorInfo;
  Data DataForFrontServer;
  std::optional<CommonProductDetails> Details;  // absent for an unknown product
  std::string PurchaseToken;                    // identifies the purchase when it is confirmed
  std::string SignedData, Signature;            // data signed by the store, for the web server's check
  bool IsAcknowledged = false;

  // Logs an error and returns nothing if the purchase does not have exactly one product.
  static std::optional<CommonPurchase> Read(const engine::StorePurchase& purchase, const CommonProductDetails* details);

  bool IsPaid() const {
    return PurchaseState == ::PurchaseState::Purchased || PurchaseState == ::PurchaseState::Restored;
  }
  bool IsSubscription() const { return Details && Details->Type == InAppProductType::Subscription; }
  engine::HttpRequest::Form FormForFrontServer() const;
  // Both functions are for logs, and omit the token, the signature and the signed data.
  std::string ToStringCompact() const;
  std::string ToString() const;
};
