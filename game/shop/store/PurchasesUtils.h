#pragma once

#include <string>

struct JSON_IAP;

namespace PurchasesUtils {

// Grants the goods of a store product after the web server has accepted the purchase. Not for subscriptions, which
// SubscriptionsManager handles.
void ApplyIAP(const std::string& productId, const JSON_IAP& reply);
// Raises the events of a bought set pack if the profile already has the goods, because the reply to the purchase got
// lost.
void RaiseBoughtEventsOf(const std::string& productId);

}  // namespace PurchasesUtils
