#pragma once

#include "game/core/types/ItemTypes.h"
#include "game/ui/menu/items/ShopCCItemViewItemV2.h"

namespace engine {
class Graphic;
}

// A light that comes and goes on the cards of rare things, until they are looked at.
class RarityAnimationView : public engine::Component {
 public:
  void SetRarity(ItemRarityType r);
  void SetSelected(bool isSelected);
  static void Describe(engine::ClassBuilder<RarityAnimationView>& is);

 private:
  engine::Ref<engine::SceneObject> _container;
  std::vector<engine::Ref<engine::Graphic>> _rarityGlowSprites;  // with their own alpha
  bool _needToShow = false;
};

// A weapon in its window's list. New parts for it are news of the weapon, too.
class WeaponItemV2 : public CCUpgradableItemViewV2 {
 public:
  using CCUpgradableItemViewV2::Fill;
  void Fill(CCItem& itemData) override;
  static void Describe(engine::ClassBuilder<WeaponItemV2>& is);

 protected:
  void OnSelectedStateChanged(bool isSelected) override;

 private:
  engine::Ref<RarityAnimationView> _rarityAnimation;
};
