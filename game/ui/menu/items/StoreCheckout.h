#pragma once

#include <optional>
#include <string>

#include "engine/scene/SceneObject.h"

namespace engine {
class LocalisedText;
}

// What the player meets when he buys for real money: the price, the store's dialog, and then what he has got, or why
// not.
namespace StoreCheckout {

// `onEnded` hears once whether the player has it now.
void Buy(const std::string& productId, engine::Callback<bool> onEnded = {});

// What the store asks for a product: "4.99 €", or words that stand in its place until the store has answered. Nothing
// for a product that the store sells without a price: such an offer is not shown.
std::optional<std::string> PriceOf(const std::string& productId);

}  // namespace StoreCheckout

// Stands beside the prices of the store, and says so where nobody pays them: "Menu/StoreNotice". Hidden elsewhere.
class StoreNotice : public engine::Component {
 public:
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<StoreNotice>& is);

 private:
  engine::Ref<engine::LocalisedText> _label;
};
