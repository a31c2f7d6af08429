/*
 * Runs the icons above a fighter: their colour or progress, and their places in a row.
 * IndicatorsController finds an icon by its type, switches its object on or off and then spreads
 * the active ones around the centre. Show returns the icon so that the caller can fill it with its
 * own data.
 */
#include "game/ui/battle/world/info/InfoIndicators.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Format.h"
#include "engine/render/SpriteRenderer.h"
#include "game/battle/contracts/BattleServerTimeManager.h"

using namespace engine;

namespace CombatUnitsInfoView {

ENGINE_DESCRIBE(BaseIndicator) {
  is.Fields<&BaseIndicator::_type>();
}
ENGINE_DESCRIBE(BlindIndicator) {
  is.Base<BaseIndicator>();
  is.Fields<&BlindIndicator::_eyeSprite, &BlindIndicator::_fullBlindEyeSpriteColor,
            &BlindIndicator::_partlyBlindEyeSpriteColor>();
}
ENGINE_DESCRIBE(BombPlantingIndicator) {
  is.Base<BaseIndicator>();
  is.Fields<&BombPlantingIndicator::_progressBarSprite>();
}
ENGINE_DESCRIBE(IndicatorsController) {
  using C = IndicatorsController;
  is.Fields<&C::_indicators, &C::_indicatorWidthInUnits, &C::_yPosOffset>();
}

void BlindIndicator::Fill(bool isFullBlind) {
  _eyeSprite->SetColor(isFullBlind ? _fullBlindEyeSpriteColor : _partlyBlindEyeSpriteColor);
}

void BombPlantingIndicator::Init(int whenWillFinishMSec, int durationMSec) {
  _whenWillFinishMSec = whenWillFinishMSec;
  // A duration of at least 1 keeps the division in OnFrame valid.
  _durationMSec = std::max(durationMSec, 1);
  // Draws at once, so that the ring does not show the progress of its last use.
  OnFrame();
}

void BombPlantingIndicator::OnFrame() {
  static const MaterialProperty kProgress = "_Progress";
  // If the end is at 10000, the duration is 4000 and the clock says 9000, a quarter is left and
  // the progress is 0.75.
  const float left = static_cast<float>(_whenWillFinishMSec - BattleTimeMSec()) / static_cast<float>(_durationMSec);
  _progressBarSprite->OwnMaterial().SetFloat(kProgress, 1 - left);
}

// --- The row of icons

BaseIndicator& IndicatorsController::Get(IndicatorType type) const {
  const auto found = std::ranges::find(_indicators, type, [](const auto& indicator) { return indicator->Type(); });
  if (found == _indicators.end()) throw std::logic_error(Format("The panel has no indicator {0}", type));
  return **found;
}

BaseIndicator& IndicatorsController::Show(IndicatorType type) {
  BaseIndicator& indicator = Get(type);
  indicator.Owner().SetActive(true);
  // The object must be active before this, because Reposition counts only active icons.
  Reposition();
  return indicator;
}

void IndicatorsController::Hide(IndicatorType type) {
  Get(type).Owner().SetActive(false);
  Reposition();
}

void IndicatorsController::HideAll() {
  // Needs no Reposition, since no icon remains to be placed.
  for (const auto& indicator : _indicators) indicator->Owner().SetActive(false);
}

void IndicatorsController::SetYPos(float topOfBars) {
  const Vec3 place = Owner().LocalPosition();
  Owner().SetLocalPosition({place.x, topOfBars + _yPosOffset, place.z});
}

void IndicatorsController::Reposition() {
  const auto seen = std::ranges::count_if(_indicators, [](const auto& some) { return some->IsIndicatorVisible(); });
  // The first icon starts half a row left of the centre. Two icons get x = -0.5 and +0.5 widths;
  // three get -1, 0 and +1.
  float x = _indicatorWidthInUnits * static_cast<float>(1 - seen) / 2;
  for (const auto& indicator : _indicators) {
    if (!indicator->IsIndicatorVisible()) continue;
    const Vec3 place = indicator->Owner().LocalPosition();
    indicator->Owner().SetLocalPosition({x, place.y, place.z});
    x += _indicatorWidthInUnits;
  }
}

}  // namespace CombatUnitsInfoView
