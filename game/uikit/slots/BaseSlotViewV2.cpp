#include "game/uikit/slots/BaseSlotViewV2.h"

#include "engine/text/Unicode.h"
#include "engine/ui/Image.h"
#include "game/profile/items/CCItem.h"
#include "game/uikit/GUIHelperV2.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/views/SmallNotificationViewV2.h"

using namespace engine;

ENGINE_DESCRIBE(RarityViewV2) {
  is.Fields<&RarityViewV2::_rarityIconSprite>();
}

void RarityViewV2::SetRarity(ItemRarityType r) {
  _rarityIconSprite->SetEnabled(r != ItemRarityType::None);
  if (r != ItemRarityType::None)
    _rarityIconSprite->SetSprite(SpriteAtlasCache::Sign("IconChest_" + ToUpper(EnumText(r))));
}

ENGINE_DESCRIBE(BaseSlotViewV2) {
  using S = BaseSlotViewV2;
  is.Fields<&S::_texture, &S::_raritySprite, &S::_activeSlot, &S::_emptySlot, &S::_newItemNotification,
            &S::_newUpgradeItemNotification>();
}

void BaseSlotViewV2::Fill(CCItem* item) {
  FillRaritySprite(item ? item->RarityType : ItemRarityType::COMMON);
  SetSlotActive(item != nullptr);
  if (item) FillTexture(ItemPicture(*item));
}

void BaseSlotViewV2::FillTexture(Sprite* tex) {
  _texture->SetSprite(tex ? tex : SpriteAtlasCache::GetErrorSprite());
}

void BaseSlotViewV2::FillRaritySprite(ItemRarityType rarity) {
  if (!_raritySprite) return;
  Color color = GUIHelperV2::GetRarityColor(rarity);
  color.a = _raritySprite->GetColor().a;
  _raritySprite->SetColor(color);
}

void BaseSlotViewV2::SetSlotActive(bool active) {
  if (_activeSlot) _activeSlot->SetActive(active);
  if (_emptySlot) _emptySlot->SetActive(!active);
}

void BaseSlotViewV2::SetNewItemNotificationsCount(int count) {
  if (_newItemNotification) _newItemNotification->SetCount(count);
}

void BaseSlotViewV2::SetNewUpgradeNotificationsCount(int count) {
  if (_newUpgradeItemNotification) _newUpgradeItemNotification->SetCount(count);
}
