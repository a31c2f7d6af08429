#pragma once

#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"

// This folder has the info panel over each fighter and unit in the world: a team marker, bars, and icons for the
// fighter's actions. Lengths are in the panel's local units, because the panel is scaled with its distance.

namespace engine {
class SpriteRenderer;
}

namespace CombatUnitsInfoView {

ENGINE_ENUM(ProgressBarType, int32_t, None, Health, Armor, BombPlanting, BombDefusing);

// A bar that appears when damage changes its value, and fades out after a delay.
class BaseBattlePlayerInfoProgressBar : public engine::Component {
 public:
  ProgressBarType Type() const { return _type; }
  float Value() const { return _value; }  // the remaining fraction, 0 to 1
  void SetValue(float value, bool show);
  virtual void SetTeam(bool /*isEnemy*/) {}

  bool IsProgressBarVisible() const { return _currentAlpha > 0.05f; }
  void ShowBar();  // does nothing while the parent is inactive
  void HideBar() { SetAlpha(0); }
  void SetHideCallback(engine::Callback<> callback) { _onHideCallback = std::move(callback); }

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<BaseBattlePlayerInfoProgressBar>& is);

 protected:
  virtual void OnValueChanged() = 0;

 private:
  void SetAlpha(float alpha);

  ProgressBarType _type = ProgressBarType::None;
  std::vector<engine::Ref<engine::SpriteRenderer>> _sprites;  // fade with the bar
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

  engine::Ref<engine::SceneObject> _foregroundTr;           // its pivot is the bar's left end
  std::vector<engine::Ref<engine::SpriteRenderer>> _parts;  // these get the team colour
  engine::Color _teammatesColor = engine::Color::FromBytes(0xA2, 0xE3, 0xFE);
  engine::Color _enemyColor = engine::Color::FromBytes(0xFF, 0x98, 0x00);
};

// The armour as a row of segments, which disappear one by one. `_parts` contains the background of the bar and then the
// segments.
class ArmorProgressBar : public BaseBattlePlayerInfoProgressBar {
 public:
  static void Describe(engine::ClassBuilder<ArmorProgressBar>& is);

 private:
  void OnValueChanged() override;

  std::vector<engine::Ref<engine::SpriteRenderer>> _parts;
};

// A ring, for shields.
class ShieldBattleUnitArmorProgressBar : public BaseBattlePlayerInfoProgressBar {
 public:
  static void Describe(engine::ClassBuilder<ShieldBattleUnitArmorProgressBar>& is);

 private:
  void OnValueChanged() override;

  engine::Ref<engine::SpriteRenderer> _progressBarSprite;
};

// Stacks the visible bars without gaps.
class ProgressBarsController : public engine::Component {
 public:
  // The handler is called whenever the bars have moved.
  void Init(engine::Callback<> onReposition);
  BaseBattlePlayerInfoProgressBar* Get(ProgressBarType type) const;  // null if the panel lacks it
  void SetTeam(bool isEnemy);
  void HideAll();
  void Reposition();
  float TopYPos() const { return _topYPos; }  // centre of the highest bar, in the panel's units

  static void Describe(engine::ClassBuilder<ProgressBarsController>& is);

 private:
  std::vector<engine::Ref<BaseBattlePlayerInfoProgressBar>> _progressBars;  // from bottom to top
  float _indicatorHeightInUnits = 0.05f;
  float _topYPos = 0;
  engine::Callback<> _onRepositionCallback;
};

}  // namespace CombatUnitsInfoView
