/*
 * Shows health and armour as bars that appear, wait and fade, and stacks the visible ones. A new
 * value goes through SetValue, which may show the bar and then lets the subclass draw it. SetAlpha
 * is the one place where a bar's opacity changes, and it reports a hidden bar to
 * ProgressBarsController. The controller then closes the gap and tells its own listener that the
 * top has moved.
 */
#include "game/ui/battle/world/info/InfoProgressBars.h"

#include "engine/base/Time.h"
#include "engine/render/SpriteRenderer.h"
#include "game/core/config/Configuration.h"

using namespace engine;

namespace CombatUnitsInfoView {

ENGINE_DESCRIBE(BaseBattlePlayerInfoProgressBar) {
  using B = BaseBattlePlayerInfoProgressBar;
  is.Fields<&B::_type, &B::_sprites, &B::_maxAlpha>();
}
ENGINE_DESCRIBE(HPProgressBar) {
  is.Base<BaseBattlePlayerInfoProgressBar>();
  is.Fields<&HPProgressBar::_foregroundTr, &HPProgressBar::_parts, &HPProgressBar::_teammatesColor,
            &HPProgressBar::_enemyColor>();
}
ENGINE_DESCRIBE(ArmorProgressBar) {
  is.Base<BaseBattlePlayerInfoProgressBar>();
  is.Fields<&ArmorProgressBar::_parts>();
}
ENGINE_DESCRIBE(ShieldBattleUnitArmorProgressBar) {
  is.Base<BaseBattlePlayerInfoProgressBar>();
  is.Fields<&ShieldBattleUnitArmorProgressBar::_progressBarSprite>();
}
ENGINE_DESCRIBE(ProgressBarsController) {
  is.Fields<&ProgressBarsController::_progressBars, &ProgressBarsController::_indicatorHeightInUnits>();
}

// --- A bar. Its object is inactive while it is transparent.

void BaseBattlePlayerInfoProgressBar::SetValue(float value, bool show) {
  // A NaN would otherwise reach the scale and the material, so the last good value stays.
  if (std::isnan(value)) return;
  _value = value;
  // The bar is shown before it is drawn, because ArmorProgressBar hides itself again at 0. In the
  // reverse order its empty track would stay visible.
  if (show) ShowBar();
  OnValueChanged();
}

void BaseBattlePlayerInfoProgressBar::ShowBar() {
  if (!Owner().Parent()->IsActive()) return;
  _currentDelay = Configuration::PlayerHPAndEnergyProgressBarsFadingDelaySec;
  SetAlpha(_maxAlpha);
}

void BaseBattlePlayerInfoProgressBar::OnFrame() {
  // The delay runs out first, and ShowBar starts it anew, so repeated damage keeps the bar at full
  // strength.
  if (_currentDelay >= 0) {
    _currentDelay -= Time::Delta();
  } else {
    SetAlpha(std::max(_currentAlpha - Time::Delta() * Configuration::PlayerHPAndEnergyProgressBarsFadingSpeed, 0.0f));
  }
}

void BaseBattlePlayerInfoProgressBar::SetAlpha(float alpha) {
  _currentAlpha = alpha;
  for (const Ref<SpriteRenderer>& sprite : _sprites) sprite->SetAlpha(alpha);
  Owner().SetActive(alpha > 0);
  // A bar counts as hidden from an alpha of 0.05 down, while its object is active until 0. The
  // stack thus closes just before the bar has faded completely.
  if (!IsProgressBarVisible()) _onHideCallback();
}

void HPProgressBar::SetTeam(bool isEnemy) {
  // Keeps the present alpha, so that a change of team does not disturb the fading.
  for (const Ref<SpriteRenderer>& part : _parts)
    part->SetColor((isEnemy ? _enemyColor : _teammatesColor).WithAlpha(part->GetColor().a));
}

void HPProgressBar::OnValueChanged() {
  const Vec3 scale = _foregroundTr->LocalScale();
  _foregroundTr->SetLocalScale({Clamp(Value(), MIN_SCALE_VALUE, 1.0f), scale.y, scale.z});
}

void ArmorProgressBar::OnValueChanged() {
  const int parts = static_cast<int>(_parts.size());
  // A segment that is partly used stays lit. With a background and four segments, 0.6 gives 2 + 1
  // = 3, so the background and three segments are on. At 1 the result is 5, past the last index,
  // which only means that all are on.
  const int last = Value() > 0 ? FloorToInt(Value() * static_cast<float>(parts - 1)) + 1 : 0;
  for (int i = 0; i < parts; ++i) _parts[i]->SetEnabled(i <= last);
  if (Value() <= 0) HideBar();  // hides the empty track
}

void ShieldBattleUnitArmorProgressBar::OnValueChanged() {
  static const MaterialProperty kMissing = "_Arc1";
  // The shader property takes the missing part in degrees: a value of 0.75 gives 90.
  _progressBarSprite->OwnMaterial().SetFloat(kMissing, (1 - Value()) * 360);
}

// --- The stack of bars

void ProgressBarsController::Init(Callback<> onReposition) {
  _onRepositionCallback = std::move(onReposition);
  for (const auto& bar : _progressBars) bar->SetHideCallback({this, &ProgressBarsController::Reposition});
}

BaseBattlePlayerInfoProgressBar* ProgressBarsController::Get(ProgressBarType type) const {
  for (const auto& bar : _progressBars) {
    if (bar->Type() == type) return bar.Get();
  }
  return nullptr;
}

void ProgressBarsController::SetTeam(bool isEnemy) {
  for (const auto& bar : _progressBars) bar->SetTeam(isEnemy);
}

void ProgressBarsController::HideAll() {
  for (const auto& bar : _progressBars) bar->HideBar();
}

// Hidden bars take no room. Two visible bars of height 0.05 get their centres at 0.025 and 0.075,
// and the second is the top; without visible bars the top is 0.
void ProgressBarsController::Reposition() {
  float top = 0, below = 0;
  for (const auto& bar : _progressBars) {
    if (!bar->IsProgressBarVisible()) continue;
    top = below + _indicatorHeightInUnits / 2;
    below += _indicatorHeightInUnits;
    const Vec3 place = bar->Owner().LocalPosition();
    bar->Owner().SetLocalPosition({place.x, top, place.z});
  }
  _topYPos = Owner().LocalPosition().y + top;
  _onRepositionCallback();
}

}  // namespace CombatUnitsInfoView
