#pragma once

#include <string>

#include "game/core/types/ItemTypes.h"

class CCItem;
class ItemCardView;
struct Reward;

namespace engine {
class Sprite;
}

// The appearance of a reward in tiles, popups and rows.
struct RewardLook {
  std::string name;  // a term of Localisation
  engine::Sprite* picture = nullptr;
  ItemRarityType rarity = ItemRarityType::COMMON;
  std::string amount;        // "1 500", "x10", a paint's weapon or a uniform's team; empty for other single items
  bool isBlueprint = false;  // whether the reward is a blueprint of the displayed item
};

std::string TeamOfUniform(const CCItem& item);  // the translated name; empty if the item is no uniform
RewardLook LookOf(const Reward& reward);
RewardLook LookOf(ChestType chest);
// Shows the reward on a tile from the template "Kit/RewardTile".
void ShowReward(ItemCardView& tile, const Reward& reward);
