/*
 * Drives what the crosshairs show over time: the colour of their lines, and the marks of hits and
 * kills that flash and fade. OnCreate builds the tweeners from the described fields, so it has to
 * run before any other call here. The other methods only rewind or stop a tweener, and OnFrame
 * then moves each one forward by a step. In the dynamic view, the progress of the kill mark also
 * decides whether a new hit mark may appear.
 */
#include "game/ui/battle/widgets/aim/CrosshairViews.h"

#include "engine/ui/Image.h"

using namespace engine;

ENGINE_DESCRIBE(CrosshairViewBaseV2) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&CrosshairViewBaseV2::_containerGO, &CrosshairViewBaseV2::_cantShootByDistanceIndicator,
            &CrosshairViewBaseV2::_crosshairSprites, &CrosshairViewBaseV2::_colorTweenDelay,
            &CrosshairViewBaseV2::_colorTweenSpeed>();
}
ENGINE_DESCRIBE(DynamicCrosshairViewV2) {
  is.Base<CrosshairViewBaseV2>();
  is.Fields<&DynamicCrosshairViewV2::_hitRect, &DynamicCrosshairViewV2::_headHitRect,
            &DynamicCrosshairViewV2::_killPointersRect>();
}

void CrosshairViewBaseV2::OnCreate() {
  // The tweener starts with ProcessTween off, so OnFrame leaves the colours alone until
  // TweenColorTo is called.
  _colorTweener = {_crosshairSprites, {}, {}, _colorTweenDelay, _colorTweenSpeed};
}

void CrosshairViewBaseV2::SetColor(const Color& color) {
  // Without this, a running transition would pull the images back to its own target in the next
  // frame.
  _colorTweener.ProcessTween = false;
  for (const Ref<Image>& image : _crosshairSprites) image->SetColor(color);
}

void CrosshairViewBaseV2::TweenColorTo(const Color& color) {
  _colorTweener.ProcessTween = true;
  _colorTweener.TargetColor = color;
  // `false` keeps the current colours, so the transition starts from what is on screen.
  _colorTweener.ResetToStart(false);
}

void DynamicCrosshairViewV2::OnCreate() {
  CrosshairViewBaseV2::OnCreate();
  _hitIndicatorsAlphaTweener = {_hitRect.Get(), 1, 0, 0, 0.3f};
  _headhitIndicatorsAlphaTweener = {_headHitRect.Get(), 1, 0, 0, 0.3f};
  _killIndicatorsAlphaTweener = {_killPointersRect.Get(), 1, 0, 0.1f, 0.1f};
  // The constructor leaves ProcessTween off. Without it, Advance returns 0 and a mark would stay
  // at full alpha after its first flash.
  _hitIndicatorsAlphaTweener.ProcessTween = _headhitIndicatorsAlphaTweener.ProcessTween = true;
  _killIndicatorsAlphaTweener.ProcessTween = true;
}

void DynamicCrosshairViewV2::Flash(GroupWidgetAlphaTweenerV2& mark) {
  // The progress of the kill mark is 0 from its reset until its delay of 0.1 s has passed. Hits in
  // that time show no mark.
  if (_killIndicatorsAlphaTweener.Progress() > 0) mark.ResetToStart();
}

void DynamicCrosshairViewV2::ShowKillIndicators() {
  ForceHideHitIndicators();
  ForceHideHitHeadIndicators();
  _killIndicatorsAlphaTweener.ResetToStart();
}

void DynamicCrosshairViewV2::OnFrame() {
  CrosshairViewBaseV2::OnFrame();
  _hitIndicatorsAlphaTweener.Step();
  _headhitIndicatorsAlphaTweener.Step();
  _killIndicatorsAlphaTweener.Step();
}
