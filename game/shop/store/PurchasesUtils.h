#pragma once

#include <string>

struct JSON_IAP;

namespace PurchasesUtils {

// Grants the goods of a store product after the web server has accepted the purchase. Not for subscriptions, which
// SubscriptionsManager handles.
void ApplyIAP(const std::string& productId, const JSON_IAP& reply);
// Raises the events of a set pack's purchase without granting the goods. For a purchase whose reply got lost: its goods
// come with the reloaded profile.
void RaiseBoughtEventsOf(const std::string& productId);

}  // namespace PurchasesUtils
