#pragma once

#include <optional>
#include <string>

#include "engine/scene/SceneObject.h"

namespace engine {
class LocalisedText;
}

// Purchases for real money: shows the price, the store's dialog, and the result or the reason for a failure.
namespace StoreCheckout {

// Calls `onEnded` once with whether the product was bought.
void Buy(const std::string& productId, engine::Callback<bool> onEnded = {});

// The price of a product, for example "4.99 €", or a placeholder until the store has replied. Empty if the store has no
// price for the product. Such an offer must not be shown.
std::optional<std::string> PriceOf(const std::string& productId);

}  // namespace StoreCheckout

// Says beside the prices that the test store charges nothing (template "Menu/StoreNotice"). Hidden with a real store.
class StoreNotice : public engine::Component {
 public:
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<StoreNotice>& is);

 private:
  engine::Ref<engine::LocalisedText> _label;
};
