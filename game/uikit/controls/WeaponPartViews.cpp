#include "game/uikit/controls/WeaponPartViews.h"

#include "engine/ui/Image.h"
#include "game/profile/items/Weapon.h"
#include "game/uikit/UIUtils.h"

ENGINE_DESCRIBE(CurrentWeaponPart) {
  using P = CurrentWeaponPart;
  is.Fields<&P::PartType, &P::_emptyState, &P::_notEmptyState, &P::_currentWeaponPartIcon, &P::_rarityFrame>();
}
ENGINE_DESCRIBE(GetWeaponPartsScript) {
  using S = GetWeaponPartsScript;
  is.Fields<&S::_mainGameObject, &S::_opticPart, &S::_muzzlePart, &S::_underbarrelPart, &S::_bulletPart>();
}

void CurrentWeaponPart::SetCurrentWeaponPartState(CurrentWeaponPartState state, WeaponPart* weaponPart) {
  using enum CurrentWeaponPartState;
  _currentState = state == NotEmpty && !weaponPart ? Empty : state;
  _emptyState->SetActive(_currentState != NotEmpty);
  _notEmptyState->SetActive(_currentState == NotEmpty);
  if (_currentState != NotEmpty) return;
  _currentWeaponPartIcon->SetSprite(weaponPart->Ico().Sprite());
  if (_rarityFrame) _rarityFrame->SetColor(UIUtils::GetColorByRarityType(weaponPart->RarityType));
}

void GetWeaponPartsScript::SetWeaponPartsState(WeaponPartsState state, const Weapon* weapon) {
  using enum WeaponPartsState;
  _currentState = state == NotEmpty && !weapon ? Empty : state;
  _mainGameObject->SetActive(_currentState == NotEmpty);
  if (_currentState != NotEmpty) return;
  const auto fill = [&](CurrentWeaponPart& view, WeaponPartType type) {
    view.SetCurrentWeaponPartState(CurrentWeaponPartState::NotEmpty, weapon->FittedParts()[type]);
  };
  fill(*_opticPart, WeaponPartType::OPTIC);
  fill(*_muzzlePart, WeaponPartType::MUZZLE);
  fill(*_underbarrelPart, WeaponPartType::UNDERBARREL);
  fill(*_bulletPart, WeaponPartType::MAGAZINE);
}
