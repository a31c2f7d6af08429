#pragma once

#include "game/battle/world/effects/HealingIndicator.h"
#include "game/ui/battle/world/info/InfoIndicators.h"
#include "game/ui/battle/world/info/InfoProgressBars.h"

class BaseThirdLookCombatUnit;

// The info panel over a unit. It faces the viewer, and grows with the distance to stay readable. It is not a child of
// the unit. Its template may lack the marker, a bar or the icons.
class ThirdLookCombatUnitInfoPanel : public engine::Component {
 public:
  void Init(const BaseThirdLookCombatUnit& owner, bool isEnemy);
  void UpdateIsEnemyFlag(bool isEnemy);
  bool IsEnemy() const { return _isEnemy; }

  // `value` is the remaining fraction, 0 to 1. `show` makes the bar appear.
  void SetHP(float value, bool show) { SetBar(CombatUnitsInfoView::ProgressBarType::Health, value, show); }
  void SetArmor(float value, bool show) { SetBar(CombatUnitsInfoView::ProgressBarType::Armor, value, show); }

  void SetTotalVisibility(bool isVisible);
  bool IsVisible() const { return Owner().IsActiveSelf(); }
  virtual void OnPlayerDeath();  // clears bars and icons for the next life

  // `size` is an additional scale; 1 is the default.
  void CustomLateUpdate(const engine::SceneObject& observer, float size = 1);
  engine::Vec3 Anchor() const;  // world position of its lower end, also valid while hidden

  float FollowedByLocalPlayerSec = 0;  // how long the player has looked at the unit without a break

  static void Describe(engine::ClassBuilder<ThirdLookCombatUnitInfoPanel>& is);

 protected:
  CombatUnitsInfoView::IndicatorsController& Indicators() const { return *_indicatorCtrl; }

 private:
  void SetBar(CombatUnitsInfoView::ProgressBarType type, float value, bool show);
  void OnProgressBarsReposition();

  engine::Ref<engine::SceneObject> _teammateMarkerGO, _enemyMarkerGO;
  engine::Ref<CombatUnitsInfoView::ProgressBarsController> _progressBarsCtrl;
  engine::Ref<CombatUnitsInfoView::IndicatorsController> _indicatorCtrl;
  float _distanceFactor = 0.5f, _minScale = 0.75f, _maxScale = 2.5f;
  float _height = 1;  // metres above the head, or above the position of a unit without a head

  engine::Ref<const BaseThirdLookCombatUnit> _owner;
  engine::Ref<const engine::SceneObject> _head;
  bool _isEnemy = false;
};
// Shields have the same panel, but their template only contains the armour ring.
using ThirdLookShieldBattleUnitInfoPanel = ThirdLookCombatUnitInfoPanel;

// The panel of a fighter. Times are milliseconds of the battle's clock.
class ThirdLookBattlePlayerInfoPanel : public ThirdLookCombatUnitInfoPanel {
 public:
  void ShowBlindIndicator(int strength);  // in percent; above 50 the icon shows full blindness
  void HideBlindIndicator() { Indicators().Hide(Sign::BlindPower); }
  void ShowBombPlantingIndicator(int whenWillFinish, int duration) {
    ShowBombProgress(Sign::BombPlanting, whenWillFinish, duration);
  }
  void HideBombPlantingIndicator() { Indicators().Hide(Sign::BombPlanting); }
  void ShowBombDefusingIndicator(int whenWillFinish, int duration) {
    ShowBombProgress(Sign::BombDefusing, whenWillFinish, duration);
  }
  void HideBombDefusingIndicator() { Indicators().Hide(Sign::BombDefusing); }
  void SetHealBoosterVisibility(bool isVisible) {
    isVisible ? _healingIndicator->Show() : _healingIndicator->Hide(false);
  }
  void OnPlayerDeath() override;

  static void Describe(engine::ClassBuilder<ThirdLookBattlePlayerInfoPanel>& is);

 private:
  using Sign = CombatUnitsInfoView::IndicatorType;
  void ShowBombProgress(Sign sign, int whenWillFinish, int duration);

  engine::Ref<HealingIndicator> _healingIndicator;
};
