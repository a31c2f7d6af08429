#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/core/types/ItemTypes.h"

namespace engine {
template <class T>
class ClassBuilder;
}

// Special properties of single items that the servers' catalogue does not have. Add a column here instead of comparing
// system names elsewhere. The rows are in assets/Config/ItemRules.json.
struct ItemRules {
  // Returns the row of this item, or the defaults if it has none.
  static const ItemRules& Of(std::string_view systemName);

  std::string fragSprite;  // system name of the item whose sprite the kill feed shows; empty: this item
  GrenadeType grenadeType = GrenadeType::None;  // used if the server does not send a type
  bool hasSniperOverlay = false;                // true: uses the overlay of sniper rifles, whatever the weapon's type
  std::vector<int> menuAnimations = {0, 1, 2};  // idle animations that suit a character who holds the item

  static void Describe(engine::ClassBuilder<ItemRules>& is);
};
