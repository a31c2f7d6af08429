#pragma once

#include <string>

struct JSON_IAP;

namespace PurchasesUtils {

// Gives the player what a product of the store holds, once the web server has agreed. Subscriptions pay in another way:
// see SubscriptionsManager.
void ApplyIAP(const std::string& productId, const JSON_IAP& reply);
// The player has it already, and the answer that said so was lost: whoever offers it hears of it.
void TellGranted(const std::string& productId);

}  // namespace PurchasesUtils
