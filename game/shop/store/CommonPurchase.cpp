/*
 * Turns the store's records of products and purchases into the game's own, and writes a purchase
 * as a form for the front server. Both Read functions log and return nothing when a record has a
 * shape that the game does not support, so callers must test the result. A purchase carries its
 * own copy of the product's details if they are known, and the texts at the end cope with their
 * absence.
 */
#include "game/shop/store/CommonPurchase.h"

#include "engine/base/Log.h"

using namespace engine;

// Only an unknown product type makes this fail. A product without a usable price is still
// returned, with its price fields left at their defaults.
std::optional<CommonProductDetails> CommonProductDetails::Read(const StoreProduct& product) {
  const bool isSubscription = product.productType == "subs";
  if (!isSubscription && product.productType != "inapp") {
    Log::Error("[CommonProductDetails] {0}: unsupported product type '{1}'!", product.productId, product.productType);
    return std::nullopt;
  }
  CommonProductDetails details{.ProductID = product.productId,
                               .Type = isSubscription ? InAppProductType::Subscription : InAppProductType::InApp,
                               .Title = product.title,
                               .Desc = product.description};
  // Points into `product`, so it must not be kept after this call. Null means that no single price
  // has been found.
  const StorePrice* price = product.oneTimeOffer ? &*product.oneTimeOffer : nullptr;
  const std::vector<SubscriptionOffer>& offers = product.subscriptionOffers;
  // A price is taken only when there is no choice to make: one offer with one pricing phase. A
  // subscription with a trial phase and a paid phase has two, so it gets its offer token but no
  // price from here, and without a one-time offer it is logged below.
  if (offers.size() == 1) {
    details.OfferToken = offers.front().offerIdToken;
    if (offers.front().pricingPhases.size() == 1) price = &offers.front().pricingPhases.front();
  }
  if (isSubscription && !price)
    Log::Error("[CommonProductDetails] {0} has not one offer at one price: it is not supported!", product.productId);
  if (price) {
    details.FormattedPrice = price->formattedPrice;
    details.PriceCurrencyCode = price->priceCurrencyCode;
    details.PriceAmountMicros = price->priceAmountMicros;
  }
  return details;
}

std::string CommonProductDetails::ToString() const {
  return Format(
      "[CommonProductDetails] ProductID={0}, Type={1}, Title={2}, Desc={3}, FormattedPrice={4}, PriceCurrencyCode={5}, "
      "PriceAmountMicros={6}",
      ProductID, Type, Title, Desc, FormattedPrice, PriceCurrencyCode, PriceAmountMicros);
}

// `details` may be null, and is copied otherwise, so the caller's object need not outlive the
// purchase.
std::optional<CommonPurchase> CommonPurchase::Read(const StorePurchase& purchase, const CommonProductDetails* details) {
  // Counts different products, not units: three units of one product pass, with Quantity 3. An
  // empty list is refused as well, which makes front() below valid.
  if (purchase.products.size() != 1) {
    Log::Error("[CommonPurchase] A purchase of {0} products is not supported! OrderID={1}", purchase.products.size(),
               purchase.orderId);
    return std::nullopt;
  }
  using State = StorePurchase::State;
  const std::string& product = purchase.products.front();
  // A state that is none of the three named ones becomes UnknownState, while the store's own
  // Unspecified becomes None. The token, signed data and signature are stored twice: under the
  // front server's names, and as fields for the game's code.
  return CommonPurchase{.ProductID = product,
                        .OrderID = purchase.orderId,
                        .PurchaseState = purchase.state == State::Purchased     ? ::PurchaseState::Purchased
                                         : purchase.state == State::Pending     ? ::PurchaseState::Pending
                                         : purchase.state == State::Unspecified ? ::PurchaseState::None
                                                                                : ::PurchaseState::UnknownState,
                        .PurchaseTimeSec = purchase.time,
                        .Quantity = purchase.quantity,
                        .DataForFrontServer = {{"productID", product},
                                               {"purchaseToken", purchase.purchaseToken},
                                               {"json", purchase.signedData},
                                               {"sig", purchase.signature}},
                        .Details = details ? std::optional(*details) : std::nullopt,
                        .PurchaseToken = purchase.purchaseToken,
                        .SignedData = purchase.signedData,
                        .Signature = purchase.signature,
                        .IsAcknowledged = purchase.isAcknowledged};
}

// Each entry is wrapped as "data[name]", so the product's id is sent as "data[productID]". The
// subscription mark stays outside that group and is left out altogether for other purchases.
HttpRequest::Form CommonPurchase::FormForFrontServer() const {
  HttpRequest::Form form;
  for (const auto& [name, value] : DataForFrontServer) form.emplace_back(Format("data[{0}]", name), value);
  if (IsSubscription()) form.emplace_back("sub", "1");
  return form;
}

std::string CommonPurchase::PlatformStoreError::ToString() const {
  return Format("[CommonPurchase.PlatformStoreError] Code={0}, Description={1}", Code, Description);
}

// Without details the type is empty but both colons stay, as in "coins::A1" for product "coins"
// and order "A1".
std::string CommonPurchase::ToStringCompact() const {
  return Format("{0}:{1}:{2}", ProductID, Details ? ToText(Details->Type) : "", OrderID);
}

// Leaves out the purchase token, the signed data and the signature. Missing details or a missing
// store error give empty text.
std::string CommonPurchase::ToString() const {
  return Format(
      "[CommonPurchase] ProductID={0}, OrderID={1}, Type={2}, PurchaseTimeSec={3}, Quantity={4}, "
      "PlatformStoreErrorInfo={5}",
      ProductID, OrderID, Details ? ToText(Details->Type) : "", PurchaseTimeSec, Quantity,
      PlatformStoreErrorInfo ? PlatformStoreErrorInfo->ToString() : "");
}
