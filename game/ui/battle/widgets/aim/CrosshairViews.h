#pragma once

#include "game/ui/battle/widgets/BaseHUDObjectV2.h"
#include "game/ui/battle/widgets/aim/GroupWidgetTweeners.h"

// Base of the crosshairs. There is one for each group of weapon types.
class CrosshairViewBaseV2 : public BaseHUDObjectV2 {
 public:
  void SetTotalState(bool active) { Owner().SetActive(active); }
  void SetContainerState(bool active) { _containerGO->SetActive(active); }  // hides the lines, but not the hit marks
  void SetCantShootByDistanceIndicatorActiveState(bool active) { _cantShootByDistanceIndicator->SetActive(active); }
  void SetColor(const engine::Color& color);  // without a transition
  void TweenColorTo(const engine::Color& color);

  virtual void ShowHitIndicators() = 0;
  virtual void ShowHitHeadIndicators() = 0;
  virtual void ShowKillIndicators() = 0;
  virtual void ForceHideHitIndicators() = 0;
  virtual void ForceHideHitHeadIndicators() = 0;
  virtual void ForceHideKillIndicators() = 0;

  void OnCreate() override;
  void OnFrame() override { _colorTweener.Step(); }
  static void Describe(engine::ClassBuilder<CrosshairViewBaseV2>& is);

 private:
  engine::Ref<engine::SceneObject> _containerGO, _cantShootByDistanceIndicator;
  std::vector<engine::Ref<engine::Image>> _crosshairSprites;  // the images that SetColor changes
  float _colorTweenDelay = 0.1f, _colorTweenSpeed = 1;
  GroupWidgetColorTweenerV2 _colorTweener;
};

// The marks of hits and kills flash and fade out. The mark of a kill hides the others, and blocks new ones for a
// moment.
class DynamicCrosshairViewV2 : public CrosshairViewBaseV2 {
 public:
  void ShowHitIndicators() override { Flash(_hitIndicatorsAlphaTweener); }
  void ShowHitHeadIndicators() override { Flash(_headhitIndicatorsAlphaTweener); }
  void ShowKillIndicators() override;
  void ForceHideHitIndicators() override { _hitIndicatorsAlphaTweener.ResetToEnd(); }
  void ForceHideHitHeadIndicators() override { _headhitIndicatorsAlphaTweener.ResetToEnd(); }
  void ForceHideKillIndicators() override { _killIndicatorsAlphaTweener.ResetToEnd(); }

  void OnCreate() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<DynamicCrosshairViewV2>& is);

 private:
  void Flash(GroupWidgetAlphaTweenerV2& mark);

  engine::Ref<engine::SceneObject> _hitRect, _headHitRect, _killPointersRect;
  GroupWidgetAlphaTweenerV2 _hitIndicatorsAlphaTweener, _headhitIndicatorsAlphaTweener, _killIndicatorsAlphaTweener;
};
