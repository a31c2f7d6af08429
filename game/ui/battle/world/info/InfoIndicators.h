#pragma once

#include <vector>

#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class SpriteRenderer;
}  // namespace engine

namespace CombatUnitsInfoView {

ENGINE_ENUM(IndicatorType, int32_t, None, BlindPower, Healing, BombPlanting, BombDefusing);

// A sign of what somebody does or suffers. It is seen while its object is awake.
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

// A ring that closes by the battle's clock, in milliseconds.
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

// Keeps the signs that are seen in a row, around the panel's middle.
class IndicatorsController : public engine::Component {
 public:
  BaseIndicator& Get(IndicatorType type) const;  // the row must have it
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
