#pragma once

#include <string>

#include "game/core/types/ItemTypes.h"

class ItemCardView;
struct Reward;

namespace engine {
class Sprite;
}

// How a reward looks wherever it is shown: in tiles, popups and rows.
struct RewardLook {
  std::string name;  // a term
  engine::Sprite* picture = nullptr;
  ItemRarityType rarity = ItemRarityType::COMMON;
  std::string amount;        // "1 500", "x10"; empty for a single thing
  bool isBlueprint = false;  // of the thing that is shown
};

RewardLook LookOf(const Reward& reward);
// Fills a "Kit/RewardTile".
void ShowReward(ItemCardView& tile, const Reward& reward);
