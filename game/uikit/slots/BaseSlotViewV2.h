#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"

// This folder contains the views of a player's kits: a button per kit, and a slot per item of the selected kit.

class CCItem;
class SmallNotificationViewV2;
namespace engine {
class Image;
class Sprite;
}  // namespace engine

// The badge of an item's rarity.
class RarityViewV2 : public engine::Component {
 public:
  void SetRarity(ItemRarityType r);  // hidden for None
  void SetVisibility(bool visible) { Owner().SetActive(visible); }
  static void Describe(engine::ClassBuilder<RarityViewV2>& is);

 private:
  engine::Ref<engine::Image> _rarityIconSprite;
};

// A slot of a kit (template "Kit/ItemSlot"). All members except the image may be null.
class BaseSlotViewV2 : public engine::Component {
 public:
  void Fill(CCItem* item);                // null: the slot is empty
  void FillTexture(engine::Sprite* tex);  // shows the error icon if null
  void FillRaritySprite(ItemRarityType rarity);
  void SetSlotActive(bool active);

  void SetNewItemNotificationsCount(int count);
  void SetNewUpgradeNotificationsCount(int count);

  static void Describe(engine::ClassBuilder<BaseSlotViewV2>& is);

 private:
  engine::Ref<engine::Image> _texture, _raritySprite;
  engine::Ref<engine::SceneObject> _activeSlot, _emptySlot;
  engine::Ref<SmallNotificationViewV2> _newItemNotification, _newUpgradeItemNotification;
};
