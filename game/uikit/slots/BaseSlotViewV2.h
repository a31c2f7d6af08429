#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"

// This folder shows a player's kits: a button for each, and a slot for each thing in the chosen one.

class CCItem;
class SmallNotificationViewV2;
namespace engine {
class Image;
class Sprite;
}  // namespace engine

// The badge of an item's rarity.
class RarityViewV2 : public engine::Component {
 public:
  void SetRarity(ItemRarityType r);  // None has no badge
  void SetVisibility(bool visible) { Owner().SetActive(visible); }
  static void Describe(engine::ClassBuilder<RarityViewV2>& is);

 private:
  engine::Ref<engine::Image> _rarityIconSprite;
};

// One place of a kit, filled or empty: "Kit/ItemSlot". All of its parts but the picture may be missing.
class BaseSlotViewV2 : public engine::Component {
 public:
  void Fill(CCItem* item);                // null: it is empty
  void FillTexture(engine::Sprite* tex);  // the error icon for none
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
