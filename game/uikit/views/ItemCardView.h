#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"

// This folder contains the classes of the templates in "Kit/": cards, prices, tabs, badges, rows and timers.

namespace engine {
class Graphic;
class Image;
class LocalisedText;
class Sprite;
class Text;
}  // namespace engine

// An item with its image, in the colour of its rarity. Uses the template "Kit/ItemCard" in lists, and "Kit/RewardTile"
// for rewards.
class ItemCardView : public engine::Component {
 public:
  // `note` is an additional plain text, such as a class or an amount.
  void Fill(std::string_view nameTerm, engine::Sprite* picture, ItemRarityType rarity, std::string_view note = {});
  void SetSelected(bool isSelected) { _selected->SetActive(isSelected); }
  void SetBlueprint(bool isBlueprint);  // marks the card as a blueprint of the item
  // Dims the card and shows the level that unlocks the item. 0: unlocked.
  void SetLockedUntil(int level);

  static void Describe(engine::ClassBuilder<ItemCardView>& is);

 private:
  engine::Ref<engine::LocalisedText> _name, _lockLevel;
  engine::Ref<engine::Text> _note;
  engine::Ref<engine::Image> _picture;
  // Coloured by the item's rarity, but each keeps its own alpha.
  std::vector<engine::Ref<engine::Graphic>> _inRarityColor;
  engine::Ref<engine::SceneObject> _selected, _locked, _blueprint;  // all may be null
};
