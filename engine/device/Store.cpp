#include "engine/device/Store.h"

namespace engine {

ENGINE_DESCRIBE(StorePrice) {
  is.Field("formattedPrice", &StorePrice::formattedPrice);
  is.Field("priceAmountMicros", &StorePrice::priceAmountMicros);
  is.Field("priceCurrencyCode", &StorePrice::priceCurrencyCode);
}

ENGINE_DESCRIBE(SubscriptionPhase) {
  is.Base<StorePrice>();
  is.Field("billingPeriod", &SubscriptionPhase::billingPeriod);
  is.Field("recurrenceMode", &SubscriptionPhase::recurrenceMode);
}

ENGINE_DESCRIBE(SubscriptionOffer) {
  is.Field("basePlanId", &SubscriptionOffer::basePlanId);
  is.Field("offerIdToken", &SubscriptionOffer::offerIdToken);
  is.Field("pricingPhases", &SubscriptionOffer::pricingPhases);
}

ENGINE_DESCRIBE(StoreProduct) {
  is.Field("productID", &StoreProduct::productId);
  is.Field("productType", &StoreProduct::productType);
  is.Field("name", &StoreProduct::name);
  is.Field("title", &StoreProduct::title);
  is.Field("desc", &StoreProduct::description);
  is.Field("oneTimePurchaseOfferDetails", &StoreProduct::oneTimeOffer);
  is.Field("subscriptionOfferDetails", &StoreProduct::subscriptionOffers);
}

ENGINE_DESCRIBE(StorePurchase) {
  is.Field("orderId", &StorePurchase::orderId);
  is.Field("packageName", &StorePurchase::packageName);
  is.Field("purchaseToken", &StorePurchase::purchaseToken);
  is.Field("products", &StorePurchase::products);
  is.Field("purchaseState", &StorePurchase::state);
  is.Field("purchaseTime", &StorePurchase::time);
  is.Field("quantity", &StorePurchase::quantity);
  is.Field("isAcknowledged", &StorePurchase::isAcknowledged);
  is.Field("isAutoRenewing", &StorePurchase::isAutoRenewing);
  is.Field("originalJson", &StorePurchase::signedData);
  is.Field("signature", &StorePurchase::signature);
}

}  // namespace engine
