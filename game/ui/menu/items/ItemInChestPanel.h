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

// Shows a chest of the black market that may contain an item or its blueprint (template "Menu/ItemInChest"). A click
// opens the black market at this chest.
class ItemInChestPanel : public engine::Component {
 public:
  // Returns the type of the chest. If no chest for sale can contain the item, hides the panel and returns NONE.
  ChestType Initialization(const CCItem& item);
  void OnBtnInfoClicked();
  static void Preload();  // caches the contents of all chests, which takes longer than a frame
  static void Describe(engine::ClassBuilder<ItemInChestPanel>& is);

 private:
  engine::Ref<engine::Image> _chestIcon;
  engine::Ref<engine::LocalisedText> _chestName;
  engine::Ref<engine::Graphic> _chestNameColor;
  engine::Ref<ShopChest> _chest;
};
