#pragma once

#include "game/core/types/ItemTypes.h"
#include "game/ui/menu/items/ShopCCItemViewItemV2.h"

namespace engine {
class Graphic;
}

// A pulsing glow on the cards of epic and legendary items. Hidden while the card is selected.
class RarityAnimationView : public engine::Component {
 public:
  void SetRarity(ItemRarityType r);
  void SetSelected(bool isSelected);
  static void Describe(engine::ClassBuilder<RarityAnimationView>& is);

 private:
  engine::Ref<engine::SceneObject> _container;
  std::vector<engine::Ref<engine::Graphic>> _rarityGlowSprites;  // keep their alpha when coloured
  bool _needToShow = false;
};

// A list card of a weapon. The mark for new items also appears if there are new parts for the weapon.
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
