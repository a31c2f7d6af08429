/*
 * Joins the markers, bars and icons of one unit into a panel and keeps it over the unit's head,
 * turned to the observer. Init ties the panel to its unit and can be repeated for the same panel.
 * Changes of value pass through SetBar to the bars, whose new height comes back through
 * OnProgressBarsReposition and moves the icons. The fighter's panel adds the icons for blindness
 * and the bomb.
 */
#include "game/ui/battle/world/info/ThirdLookCombatUnitInfoPanel.h"

#include "game/battle/contracts/BaseCombatUnit.h"

using namespace engine;
using namespace CombatUnitsInfoView;

ENGINE_DESCRIBE(ThirdLookCombatUnitInfoPanel) {
  using P = ThirdLookCombatUnitInfoPanel;
  is.Fields<&P::_teammateMarkerGO, &P::_enemyMarkerGO, &P::_progressBarsCtrl, &P::_indicatorCtrl, &P::_distanceFactor,
            &P::_minScale, &P::_maxScale, &P::_height>();
}
ENGINE_DESCRIBE(ThirdLookBattlePlayerInfoPanel) {
  is.Base<ThirdLookCombatUnitInfoPanel>();
  is.Fields<&ThirdLookBattlePlayerInfoPanel::_healingIndicator>();
}

void ThirdLookCombatUnitInfoPanel::Init(const BaseThirdLookCombatUnit& owner, bool isEnemy) {
  _owner = &owner;
  // Cleared first because Init may run again. If no target point is a head, it stays null and
  // Anchor uses the unit's position.
  _head = nullptr;
  for (const Ref<AssistTarget>& point : owner.GetTargetPoints()) {
    if (point && point->BodyTargetType == BodyTargetType::Head) _head = &point->Owner();
  }
  // The callback must be set before the values, since SetBar ends with a Reposition that calls it.
  _progressBarsCtrl->Init({this, &ThirdLookCombatUnitInfoPanel::OnProgressBarsReposition});
  UpdateIsEnemyFlag(isEnemy);
  if (owner.MaxHealth() > 0) SetHP(owner.Health() / owner.MaxHealth(), false);
  if (owner.MaxArmor() > 0) SetArmor(owner.Armor() / owner.MaxArmor(), false);
}

void ThirdLookCombatUnitInfoPanel::UpdateIsEnemyFlag(bool isEnemy) {
  _isEnemy = isEnemy;
  if (_teammateMarkerGO) _teammateMarkerGO->SetActive(!isEnemy);
  if (_enemyMarkerGO) _enemyMarkerGO->SetActive(isEnemy);
  _progressBarsCtrl->SetTeam(isEnemy);
}

void ThirdLookCombatUnitInfoPanel::SetBar(ProgressBarType type, float value, bool show) {
  if (BaseBattlePlayerInfoProgressBar* const bar = _progressBarsCtrl->Get(type)) bar->SetValue(value, show);
  // ShowBar does not place the bar, so the stack is arranged here after a bar may have appeared.
  _progressBarsCtrl->Reposition();
}

void ThirdLookCombatUnitInfoPanel::OnProgressBarsReposition() {
  if (_indicatorCtrl) _indicatorCtrl->SetYPos(_progressBarsCtrl->TopYPos());
}

// Hides the bars, so that they do not continue to fade when the panel becomes visible again.
void ThirdLookCombatUnitInfoPanel::SetTotalVisibility(bool isVisible) {
  // The manager repeats this call in each frame for dead units, so an unchanged state must cost
  // nothing.
  if (isVisible == IsVisible()) return;
  Owner().SetActive(isVisible);
  if (!isVisible) _progressBarsCtrl->HideAll();
}

void ThirdLookCombatUnitInfoPanel::OnPlayerDeath() {
  _progressBarsCtrl->HideAll();
  // SetTotalVisibility hides only bars. Icons left active here would be seen again when the panel
  // returns after a respawn.
  if (_indicatorCtrl) _indicatorCtrl->HideAll();
}

Vec3 ThirdLookCombatUnitInfoPanel::Anchor() const {
  return (_head ? _head->Position() : _owner->WorldPosition()) + Vec3::Up() * _height;
}

void ThirdLookCombatUnitInfoPanel::CustomLateUpdate(const SceneObject& observer, float size) {
  if (!IsVisible() || !_owner) return;
  const Vec3 anchor = Anchor();
  // Copies the observer's rotation instead of pointing at him, so the panels stay parallel to the
  // screen.
  Owner().SetPositionAndRotation(anchor, observer.Rotation());
  // Between the two limits the scale grows with the distance, which cancels the perspective and
  // keeps the size on the screen. Beyond the upper limit the panel looks smaller with distance.
  Owner().SetLocalScale(Vec3::One() * size *
                        Clamp(Distance(anchor, observer.Position()) * _distanceFactor, _minScale, _maxScale));
}

// --- The panel of a fighter

void ThirdLookBattlePlayerInfoPanel::ShowBlindIndicator(int strength) {
  // A strength of 51 or more counts as full blindness; 50 is still partial.
  dynamic_cast<BlindIndicator&>(Indicators().Show(Sign::BlindPower)).Fill(strength > 50);
}

void ThirdLookBattlePlayerInfoPanel::ShowBombProgress(Sign sign, int whenWillFinish, int duration) {
  // Planting and defusing share one class, so this cast fits both icons. It throws std::bad_cast
  // if the icon of that type has another class.
  dynamic_cast<BombPlantingIndicator&>(Indicators().Show(sign)).Init(whenWillFinish, duration);
}

void ThirdLookBattlePlayerInfoPanel::OnPlayerDeath() {
  _healingIndicator->Hide(true);
  ThirdLookCombatUnitInfoPanel::OnPlayerDeath();
}
