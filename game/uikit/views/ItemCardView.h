#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"

// This folder has the classes that fill the kit's pieces: cards, prices, tabs, badges, rows and timers.

namespace engine {
class Graphic;
class Image;
class LocalisedText;
class Sprite;
class Text;
}  // namespace engine

// A thing with its picture, in the colour of its rarity: "Kit/ItemCard" in lists, "Kit/RewardTile" among rewards.
class ItemCardView : public engine::Component {
 public:
  // `note` stands beside it as it is: a class, an amount.
  void Fill(std::string_view nameTerm, engine::Sprite* picture, ItemRarityType rarity, std::string_view note = {});
  void SetSelected(bool isSelected) { _selected->SetActive(isSelected); }
  void SetBlueprint(bool isBlueprint);  // the card shows the plan of the thing
  // Dimmed, with the level that opens it; 0: it is open.
  void SetLockedUntil(int level);

  static void Describe(engine::ClassBuilder<ItemCardView>& is);

 private:
  engine::Ref<engine::LocalisedText> _name, _lockLevel;
  engine::Ref<engine::Text> _note;
  engine::Ref<engine::Image> _picture;
  std::vector<engine::Ref<engine::Graphic>> _inRarityColor;         // with their own alpha
  engine::Ref<engine::SceneObject> _selected, _locked, _blueprint;  // all may be missing
};
