#include "game/uikit/motion/ItemRarityFogTextureV2.h"

#include "engine/base/Time.h"
#include "engine/render/SpriteRenderer.h"
#include "game/uikit/UIUtils.h"

using namespace engine;

ENGINE_DESCRIBE(ItemRarityFogTextureV2) {
  using Self = ItemRarityFogTextureV2;
  is.Fields<&Self::_mainGO, &Self::_tex, &Self::_colorChangingSpeed>();
}

void ItemRarityFogTextureV2::OnCreate() {
  if (_tex) _tex->SetColor(_tex->GetColor().WithAlpha(0));
}

void ItemRarityFogTextureV2::SetVisibility(bool visible) {
  if (_mainGO) _mainGO->SetActive(visible);
  if (_tex) _tex->Owner().SetActive(visible);
  if (!visible) StopColorChanging();
}

void ItemRarityFogTextureV2::SetRarity(ItemRarityType rarity) {
  StopColorChanging();
  if (_tex && Owner().IsActive()) _changing = StartRoutine(ChangeColor(UIUtils::GetFogRarityTexColor(rarity)));
}

Routine ItemRarityFogTextureV2::ChangeColor(Color target) {
  const Color start = _tex->GetColor();
  for (float t = 0; t < 1;) {
    t += Time::Delta() * _colorChangingSpeed;
    _tex->SetColor(Lerp(start, target, t));
    co_await NextFrame();
  }
  _tex->SetColor(target);
}
