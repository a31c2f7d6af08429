#pragma once

#include "game/battle/world/effects/HealingIndicator.h"
#include "game/ui/battle/world/info/InfoIndicators.h"
#include "game/ui/battle/world/info/InfoProgressBars.h"

class BaseThirdLookCombatUnit;

// Follows its unit from above, faces the viewer, and grows with its distance so that it stays readable. It is no part
// of the unit's body. Its template may lack the marker, a bar or the row of signs.
class ThirdLookCombatUnitInfoPanel : public engine::Component {
 public:
  void Init(const BaseThirdLookCombatUnit& owner, bool isEnemy);
  void UpdateIsEnemyFlag(bool isEnemy);
  bool IsEnemy() const { return _isEnemy; }

  // What is left, from 0 to 1. With `show` the bar appears.
  void SetHP(float value, bool show) { SetBar(CombatUnitsInfoView::ProgressBarType::Health, value, show); }
  void SetArmor(float value, bool show) { SetBar(CombatUnitsInfoView::ProgressBarType::Armor, value, show); }

  void SetTotalVisibility(bool isVisible);
  bool IsVisible() const { return Owner().IsActiveSelf(); }
  virtual void OnPlayerDeath();  // nothing of this life is seen in the next

  // `size`: against the usual one.
  void CustomLateUpdate(const engine::SceneObject& observer, float size = 1);
  engine::Vec3 Anchor() const;  // where its foot is, also while it is hidden

  float FollowedByLocalPlayerSec = 0;  // how long the player has been looking at the unit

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
  float _height = 1;  // metres above his head, or above the feet of a unit that has none

  engine::Ref<const BaseThirdLookCombatUnit> _owner;
  engine::Ref<const engine::SceneObject> _head;
  bool _isEnemy = false;
};
// A shield's template has only the armour's ring. A unit that shows nothing gets no panel.
using ThirdLookShieldBattleUnitInfoPanel = ThirdLookCombatUnitInfoPanel;

// A fighter's. Times are the battle's, in milliseconds.
class ThirdLookBattlePlayerInfoPanel : public ThirdLookCombatUnitInfoPanel {
 public:
  void ShowBlindIndicator(int strength);  // above 50 he sees nothing at all
  void HideBlindIndicator() { Indicators().Hide(Sign::BlindPower); }
  void ShowBombPlantingIndicator(int whenWillFinish, int duration) {
    ShowWork(Sign::BombPlanting, whenWillFinish, duration);
  }
  void HideBombPlantingIndicator() { Indicators().Hide(Sign::BombPlanting); }
  void ShowBombDefusingIndicator(int whenWillFinish, int duration) {
    ShowWork(Sign::BombDefusing, whenWillFinish, duration);
  }
  void HideBombDefusingIndicator() { Indicators().Hide(Sign::BombDefusing); }
  void SetHealBoosterVisibility(bool isVisible) {
    isVisible ? _healingIndicator->Show() : _healingIndicator->Hide(false);
  }
  void OnPlayerDeath() override;

  static void Describe(engine::ClassBuilder<ThirdLookBattlePlayerInfoPanel>& is);

 private:
  using Sign = CombatUnitsInfoView::IndicatorType;
  void ShowWork(Sign sign, int whenWillFinish, int duration);

  engine::Ref<HealingIndicator> _healingIndicator;
};
