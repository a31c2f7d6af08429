#include "game/ui/menu/armory/WeaponItemV2.h"

#include "engine/ui/Graphic.h"
#include "game/profile/items/Weapon.h"
#include "game/ui/menu/armory/WeaponPartsPanelV2.h"
#include "game/uikit/UIUtils.h"

using namespace engine;

// --- RarityAnimationView

ENGINE_DESCRIBE(RarityAnimationView) {
  is.Fields<&RarityAnimationView::_container, &RarityAnimationView::_rarityGlowSprites>();
}

void RarityAnimationView::SetRarity(ItemRarityType r) {
  _needToShow = r == ItemRarityType::EPIC || r == ItemRarityType::LEGENDARY;
  _container->SetActive(_needToShow);
  for (const Ref<Graphic>& glow : _rarityGlowSprites) {
    glow->SetColor(UIUtils::GetFogRarityTexColor(r).WithAlpha(glow->GetColor().a));
  }
}

void RarityAnimationView::SetSelected(bool isSelected) {
  _container->SetActive(_needToShow && !isSelected);
}

// --- WeaponItemV2

ENGINE_DESCRIBE(WeaponItemV2) {
  is.Base<CCUpgradableItemViewV2>();
  is.Fields<&WeaponItemV2::_rarityAnimation>();
}

void WeaponItemV2::Fill(CCItem& itemData) {
  CCUpgradableItemViewV2::Fill(itemData);
  _rarityAnimation->SetRarity(itemData.RarityType);
  const auto& weapon = dynamic_cast<const Weapon&>(itemData);
  SetNewItemState(weapon.IsNewlyAdded || (weapon.IsBuyed && WeaponPartRules::CountNew(weapon) > 0));
}

void WeaponItemV2::OnSelectedStateChanged(bool isSelected) {
  _rarityAnimation->SetSelected(isSelected);
}
