#pragma once

#include <vector>

#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class SpriteRenderer;
}  // namespace engine

namespace CombatUnitsInfoView {

ENGINE_ENUM(IndicatorType, int32_t, None, BlindPower, Healing, BombPlanting, BombDefusing);

// An icon for something that a fighter does or suffers. It is visible while its object is active.
class BaseIndicator : public engine::Component {
 public:
  IndicatorType Type() const { return _type; }
  bool IsIndicatorVisible() const { return Owner().IsActiveSelf(); }
  static void Describe(engine::ClassBuilder<BaseIndicator>& is);

 private:
  IndicatorType _type = IndicatorType::None;
};

class BlindIndicator : public BaseIndicator {
 public:
  void Fill(bool isFullBlind);
  static void Describe(engine::ClassBuilder<BlindIndicator>& is);

 private:
  engine::Ref<engine::SpriteRenderer> _eyeSprite;
  engine::Color _fullBlindEyeSpriteColor{1, 0, 0, 1}, _partlyBlindEyeSpriteColor;
};

// A progress ring. Times are milliseconds of the battle's clock.
class BombPlantingIndicator : public BaseIndicator {
 public:
  void Init(int whenWillFinishMSec, int durationMSec);

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<BombPlantingIndicator>& is);

 private:
  engine::Ref<engine::SpriteRenderer> _progressBarSprite;
  int _whenWillFinishMSec = 0, _durationMSec = 1;
};
using BombDefusingIndicator = BombPlantingIndicator;

// Arranges the visible icons in a row, centred on the panel.
class IndicatorsController : public engine::Component {
 public:
  BaseIndicator& Get(IndicatorType type) const;  // throws std::logic_error if the row lacks it
  BaseIndicator& Show(IndicatorType type);
  void Hide(IndicatorType type);
  void HideAll();
  void SetYPos(float topOfBars);

  static void Describe(engine::ClassBuilder<IndicatorsController>& is);

 private:
  void Reposition();

  std::vector<engine::Ref<BaseIndicator>> _indicators;
  float _indicatorWidthInUnits = 0.157142f, _yPosOffset = 0.01f;
};

}  // namespace CombatUnitsInfoView
