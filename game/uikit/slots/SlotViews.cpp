#include "game/uikit/slots/SlotViews.h"

#include "engine/base/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/BaseUpgrade.h"
#include "game/profile/items/Weapon.h"

using namespace engine;

ENGINE_DESCRIBE(UpgradableSlotView) {
  using S = UpgradableSlotView;
  is.Base<BaseSlotViewV2>();
  is.Fields<&S::_nameLocLabel, &S::_levelRankLabel, &S::_levelValueGO, &S::_grid>();
}

void UpgradableSlotView::Fill(IUpgradableCCItem* item) {
  BaseSlotViewV2::Fill(item);
  if (item) FillName(item->Name);
  FillLevelValue(item);
}

void UpgradableSlotView::FillName(std::string_view nameTerm) {
  if (_nameLocLabel) _nameLocLabel->SetTerm(nameTerm);
}

// Shows the item's level. The highest item of an upgrade chain has no upgrade of its own, so its level is that of the
// upgrade that leads to it.
void UpgradableSlotView::FillLevelValue(const IUpgradableCCItem* item) {
  if (!item) return FillLevelLabel(0);
  const BaseUpgrade* const own = item->Upgrade.Get();
  const BaseUpgrade* const level =
      !own ? ShopManager::Instance().UpgradesManager.GetLastUpgradeLevel(item->ItemType(), item->UpgradeID)
      : own->GetLastBuyedLevel() ? own->GetLastBuyedLevel()
                                 : own;
  if (!level || !level->RewardShopItem || !level->RewardShopItem->IsBuyed) return FillLevelLabel(0);
  FillActiveLevel(level->Rank + 1, own ? level->GetLastRankIndex(true) : level->Rank + 1);
}

void UpgradableSlotView::FillActiveLevel(int curLvl, int maxLvl) {
  FillLevelLabel(curLvl);
  if (_grid && curLvl == maxLvl) _grid->SetActive(false);
  if (!_levelRankLabel) return;
  _levelRankLabel->SetText(Format(curLvl == maxLvl
                                      ? "<color=#FBC900>{0}</color>"
                                      : "<color=#FBC900>{0}</color><size={2}><color=#C0BCB5>/{1}</color></size> ",
                                  curLvl, maxLvl, _levelRankLabel->FontSize() - 5));
}

void UpgradableSlotView::FillLevelLabel(int level) {
  if (_levelValueGO) _levelValueGO->SetActive(level > 0);
  if (_levelRankLabel) _levelRankLabel->SetText(ToText(level));
}

ENGINE_DESCRIBE(WeaponSlotViewV2) {
  is.Base<UpgradableSlotView>();
  is.Fields<&WeaponSlotViewV2::_rarityView>();
}

void WeaponSlotViewV2::Fill(Weapon* w) {
  UpgradableSlotView::Fill(w);
  FillRarity(w ? w->RarityType : ItemRarityType::None);
}

void WeaponSlotViewV2::FillRarity(ItemRarityType rarity) {
  if (_rarityView) _rarityView->SetRarity(rarity);
}

ENGINE_DESCRIBE(BoostSlotViewV2) {
  is.Base<BaseSlotViewV2>();
  is.Fields<&BoostSlotViewV2::_countLabel>();
}

void BoostSlotViewV2::Fill(CCItem* item, int count) {
  BaseSlotViewV2::Fill(item);
  FillCountLabel(count);
}

void BoostSlotViewV2::FillCountLabel(int count) {
  if (_countLabel) _countLabel->SetText(ToText(count));
}

ENGINE_DESCRIBE(WeaponLevelItemV2) {
  is.Fields<&WeaponLevelItemV2::_starColorActive, &WeaponLevelItemV2::_starColorInactive,
            &WeaponLevelItemV2::_starSprite>();
}

void WeaponLevelItemV2::Fill(bool isBeyondCurrentLevel) {
  _starSprite->SetColor(isBeyondCurrentLevel ? _starColorInactive : _starColorActive);
}
