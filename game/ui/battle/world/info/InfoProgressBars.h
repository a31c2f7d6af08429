#pragma once

#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"

// This folder is the little panel that stands in the world over each fighter and unit: a marker of his side, bars, and
// signs of what he does. Lengths are in the panel's own units, which grow with its distance.

namespace engine {
class SpriteRenderer;
}

namespace CombatUnitsInfoView {

ENGINE_ENUM(ProgressBarType, int32_t, None, Health, Armor, BombPlanting, BombDefusing);

// A bar that appears when damage changes it, stays a moment, and fades.
class BaseBattlePlayerInfoProgressBar : public engine::Component {
 public:
  ProgressBarType Type() const { return _type; }
  float Value() const { return _value; }  // what is left, from 0 to 1
  void SetValue(float value, bool show);
  virtual void SetTeam(bool /*isEnemy*/) {}

  bool IsProgressBarVisible() const { return _currentAlpha > 0.05f; }
  void ShowBar();  // not while it sleeps
  void HideBar() { SetAlpha(0); }
  void SetHideCallback(engine::Callback<> callback) { _onHideCallback = std::move(callback); }

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<BaseBattlePlayerInfoProgressBar>& is);

 protected:
  virtual void OnValueChanged() = 0;

 private:
  void SetAlpha(float alpha);

  ProgressBarType _type = ProgressBarType::None;
  std::vector<engine::Ref<engine::SpriteRenderer>> _sprites;  // all that fades
  float _maxAlpha = 0.5f;
  float _value = 1, _currentAlpha = 0, _currentDelay = 0;
  engine::Callback<> _onHideCallback;
};

class HPProgressBar : public BaseBattlePlayerInfoProgressBar {
 public:
  static constexpr float MIN_SCALE_VALUE = 0.0001f;
  void SetTeam(bool isEnemy) override;
  static void Describe(engine::ClassBuilder<HPProgressBar>& is);

 private:
  void OnValueChanged() override;

  engine::Ref<engine::SceneObject> _foregroundTr;           // at the bar's left end
  std::vector<engine::Ref<engine::SpriteRenderer>> _parts;  // in the colour of his side
  engine::Color _teammatesColor = engine::Color::FromBytes(0xA2, 0xE3, 0xFE);
  engine::Color _enemyColor = engine::Color::FromBytes(0xFF, 0x98, 0x00);
};

// The first part is the track, which is always drawn; the others go one by one.
class ArmorProgressBar : public BaseBattlePlayerInfoProgressBar {
 public:
  static void Describe(engine::ClassBuilder<ArmorProgressBar>& is);

 private:
  void OnValueChanged() override;

  std::vector<engine::Ref<engine::SpriteRenderer>> _parts;
};

// A ring.
class ShieldBattleUnitArmorProgressBar : public BaseBattlePlayerInfoProgressBar {
 public:
  static void Describe(engine::ClassBuilder<ShieldBattleUnitArmorProgressBar>& is);

 private:
  void OnValueChanged() override;

  engine::Ref<engine::SpriteRenderer> _progressBarSprite;
};

// Stacks the bars that are seen, without gaps.
class ProgressBarsController : public engine::Component {
 public:
  // The handler hears of each new stack.
  void Init(engine::Callback<> onReposition);
  BaseBattlePlayerInfoProgressBar* Get(ProgressBarType type) const;  // or null
  void SetTeam(bool isEnemy);
  void HideAll();
  void Reposition();
  float TopYPos() const { return _topYPos; }  // the middle of the highest, in the panel

  static void Describe(engine::ClassBuilder<ProgressBarsController>& is);

 private:
  std::vector<engine::Ref<BaseBattlePlayerInfoProgressBar>> _progressBars;  // from below
  float _indicatorHeightInUnits = 0.05f;
  float _topYPos = 0;
  engine::Callback<> _onRepositionCallback;
};

}  // namespace CombatUnitsInfoView
