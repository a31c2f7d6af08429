#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"

class CCItem;
class ShopChest;
namespace engine {
class Graphic;
class Image;
class LocalisedText;
}  // namespace engine

// Names the chest of the black market that may hold an item or its blueprint: "Menu/ItemInChest". A click tells of it.
class ItemInChestPanel : public engine::Component {
 public:
  // NONE, and the panel is hidden, when no chest for sale holds it.
  ChestType Initialization(const CCItem& item);
  void OnBtnInfoClicked();
  static void Preload();  // reads what all chests hold, which takes too long for a frame
  static void Describe(engine::ClassBuilder<ItemInChestPanel>& is);

 private:
  engine::Ref<engine::Image> _chestIcon;
  engine::Ref<engine::LocalisedText> _chestName;
  engine::Ref<engine::Graphic> _chestNameColor;
  engine::Ref<ShopChest> _chest;
};
