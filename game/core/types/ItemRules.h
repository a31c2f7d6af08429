#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/core/types/ItemTypes.h"

namespace engine {
template <class T>
class ClassBuilder;
}

// What is special about one item and not in the servers' catalogue. Whoever would compare a system name asks here; the
// rows stand in assets/Config/ItemRules.json.
struct ItemRules {
  // The defaults for an item without a row.
  static const ItemRules& Of(std::string_view systemName);

  std::string fragSprite;                       // whose sprite the kill feed shows for it; empty: its own
  GrenadeType grenadeType = GrenadeType::None;  // where a server names none
  bool hasSniperOverlay = false;                // though it is no sniper rifle
  std::vector<int> menuAnimations = {0, 1, 2};  // the idle ones that suit a character who holds it

  static void Describe(engine::ClassBuilder<ItemRules>& is);
};
