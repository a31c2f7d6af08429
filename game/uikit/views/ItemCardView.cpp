/*
 * Shows an item's name, picture and note, with its rarity as a colour. Fill leaves the selection,
 * blueprint and lock marks alone, so they are set separately.
 */
#include "game/uikit/views/ItemCardView.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/utils/Utils.h"
#include "game/uikit/UIUtils.h"

using namespace engine;

ENGINE_DESCRIBE(ItemCardView) {
  is.Fields<&ItemCardView::_name, &ItemCardView::_lockLevel, &ItemCardView::_note, &ItemCardView::_picture,
            &ItemCardView::_inRarityColor, &ItemCardView::_selected, &ItemCardView::_locked,
            &ItemCardView::_blueprint>();
}

void ItemCardView::Fill(std::string_view nameTerm, Sprite* picture, ItemRarityType rarity, std::string_view note) {
  _name->SetTerm(nameTerm);
  _picture->SetSprite(picture);
  // Written even if empty, which clears the note of the previous item.
  _note->SetText(note);
  for (const Ref<Graphic>& part : _inRarityColor) {
    // Taking the alpha from the current colour keeps it through repeated fills: 0.4 stays 0.4.
    part->SetColor(UIUtils::GetFogRarityTexColor(rarity).WithAlpha(part->GetColor().a));
  }
}

void ItemCardView::SetBlueprint(bool isBlueprint) {
  Utils::ChangeSceneObjectActiveState(_blueprint, isBlueprint);
}

void ItemCardView::SetLockedUntil(int level) {
  // Level 12 shows the lock; 0 or less hides it.
  Utils::ChangeSceneObjectActiveState(_locked, level > 0);
  if (_lockLevel) _lockLevel->SetParameter("LEVEL", ToText(level));
}
