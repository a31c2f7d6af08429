#include "game/ui/battle/widgets/HUDHealthBarsV2.h"

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/battle/contracts/Combatant.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;

using HealthBarView = HUDHealthBarsV2::HealthBarViewDataV2;

ENGINE_DESCRIBE(HUDHealthBarsV2::HealthBarViewDataV2) {
  is.Fields<&HUDHealthBarsV2::HealthBarViewDataV2::_slider, &HUDHealthBarsV2::HealthBarViewDataV2::_backgroundSprite,
            &HUDHealthBarsV2::HealthBarViewDataV2::_foregroundSprite,
            &HUDHealthBarsV2::HealthBarViewDataV2::_lossSprite, &HUDHealthBarsV2::HealthBarViewDataV2::_textValueLabel,
            &HUDHealthBarsV2::HealthBarViewDataV2::_lowColorBackground,
            &HUDHealthBarsV2::HealthBarViewDataV2::_normalColorBackground,
            &HUDHealthBarsV2::HealthBarViewDataV2::_lowColorForeground,
            &HUDHealthBarsV2::HealthBarViewDataV2::_normalColorForeground>();
}
ENGINE_DESCRIBE(HUDHealthBarsV2::ArmorBarViewDataV2) {
  is.Base<HealthBarView>();
  is.Fields<&HUDHealthBarsV2::ArmorBarViewDataV2::_armorIcon, &HUDHealthBarsV2::ArmorBarViewDataV2::_simpleArmorSprite,
            &HUDHealthBarsV2::ArmorBarViewDataV2::_helmetArmorSprite>();
}
ENGINE_DESCRIBE(HUDHealthBarsV2) {
  is.Fields<&HUDHealthBarsV2::_healtBarView, &HUDHealthBarsV2::_armorBarView>();
}

void HealthBarView::Fill(float currentValue, float maxValue, int lowValue) {
  _slider->SetFillAmount(currentValue / std::max(maxValue, 1.0f));
  _textValueLabel->SetText(ToText(CeilToInt(currentValue)));
  if (lowValue < 1) return;
  const bool isLow = currentValue <= lowValue;
  _backgroundSprite->SetColor(isLow ? _lowColorBackground : _normalColorBackground);
  _foregroundSprite->SetColor(isLow ? _lowColorForeground : _normalColorForeground);
  _textValueLabel->SetColor(isLow ? _lowColorForeground : _normalColorForeground);
}

void HealthBarView::UpdateLoss(float seconds) {
  constexpr float kLossBarsPerSecond = 0.5f;
  if (!_lossSprite) return;
  _lossSprite->SetFillAmount(std::max(_slider->FillAmount(), _lossSprite->FillAmount() - kLossBarsPerSecond * seconds));
}

void HUDHealthBarsV2::ArmorBarViewDataV2::SetHasHelmet(bool hasHelmet) {
  _armorIcon->SetSprite(SpriteAtlasCache::Sign(hasHelmet ? _helmetArmorSprite : _simpleArmorSprite));
}

void HUDHealthBarsV2::Init(const Combatant& player) {
  _player = &player;
}

void HUDHealthBarsV2::UpdateHealth() {
  _player ? FillHealth(_player->Health(), _player->MaxHealth()) : FillHealth(0, 0);
}

void HUDHealthBarsV2::UpdateArmor() {
  _player ? FillArmor(_player->Armor(), _player->MaxArmor()) : FillArmor(0, 0);
}

void HUDHealthBarsV2::UpdateFully() {
  UpdateHealth();
  UpdateArmor();
}

void HUDHealthBarsV2::OnFrame() {
  _healtBarView.UpdateLoss(Time::Delta());
  _armorBarView.UpdateLoss(Time::Delta());
}
