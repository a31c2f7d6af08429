#include "engine/device/Store.h"

namespace engine {

ENGINE_DESCRIBE(StorePrice) {
  is.Fields<&StorePrice::formattedPrice, &StorePrice::priceAmountMicros, &StorePrice::priceCurrencyCode>();
}

ENGINE_DESCRIBE(SubscriptionPhase) {
  is.Base<StorePrice>();
  is.Fields<&SubscriptionPhase::billingPeriod, &SubscriptionPhase::recurrenceMode>();
}

ENGINE_DESCRIBE(SubscriptionOffer) {
  is.Fields<&SubscriptionOffer::basePlanId, &SubscriptionOffer::offerIdToken, &SubscriptionOffer::pricingPhases>();
}

ENGINE_DESCRIBE(StoreProduct) {
  is.Field("productID", &StoreProduct::productId);
  is.Fields<&StoreProduct::productType, &StoreProduct::name, &StoreProduct::title>();
  is.Field("desc", &StoreProduct::description);
  is.Field("oneTimePurchaseOfferDetails", &StoreProduct::oneTimeOffer);
  is.Field("subscriptionOfferDetails", &StoreProduct::subscriptionOffers);
}

ENGINE_DESCRIBE(StorePurchase) {
  is.Fields<&StorePurchase::orderId, &StorePurchase::packageName, &StorePurchase::purchaseToken,
            &StorePurchase::products>();
  is.Field("purchaseState", &StorePurchase::state);
  is.Field("purchaseTime", &StorePurchase::time);
  is.Fields<&StorePurchase::quantity, &StorePurchase::isAcknowledged, &StorePurchase::isAutoRenewing>();
  is.Field("originalJson", &StorePurchase::signedData);
  is.Fields<&StorePurchase::signature>();
}

}  // namespace engine
