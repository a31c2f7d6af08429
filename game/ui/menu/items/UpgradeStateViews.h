#pragma once

#include "engine/scene/SceneObject.h"

class BaseUpgrade;
class BigPriceViewV2;
class BlueprintProgressPanelV2;
namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// Shows the progress of an upgrade, its time left, and the price for completing it immediately. Updates itself.
class RunningUpgradeView : public engine::Component {
 public:
  void Fill(const BaseUpgrade& upg);
  void OnEnable() override { StartRoutine(RefreshRepeatedly()); }
  void OnDisable() override { StopAllRoutines(); }
  static void Describe(engine::ClassBuilder<RunningUpgradeView>& is);

 private:
  void Refresh();
  engine::Routine RefreshRepeatedly();

  engine::Ref<engine::Image> _progressSlider;  // may be null
  engine::Ref<engine::Text> _leftTimeToUpgrade;
  engine::Ref<BigPriceViewV2> _upgradePrice;
  engine::Ref<const BaseUpgrade> _upg;
};

// Shows the price and the duration of the level, or its progress, at the bottom of an upgrade popup.
class NotBuyedOrInProgressStateViewV2 : public engine::Component {
 public:
  void SetVisibility(bool visible) { Owner().SetActive(visible); }
  void Fill(const BaseUpgrade& upg);
  BigPriceViewV2* Price() const { return _upgradePrice.Get(); }  // its button buys the level
  static void Describe(engine::ClassBuilder<NotBuyedOrInProgressStateViewV2>& is);

 private:
  void FillNotBuyed(const BaseUpgrade& upg);

  engine::Ref<engine::SceneObject> _notBuyedState;
  engine::Ref<engine::SceneObject> _delayPanel;
  engine::Ref<engine::Text> _upgradingDelay;
  engine::Ref<BlueprintProgressPanelV2> _copies;
  engine::Ref<BigPriceViewV2> _upgradePrice;
  engine::Ref<engine::SceneObject> _receiveBtn;  // replaces the price if the player has too few copies

  engine::Ref<RunningUpgradeView> _inProgressState;
  engine::Ref<engine::SceneObject> _reduceTimeForADSBtn;
  engine::Ref<engine::LocalisedText> _reduceUpgradeDelayLocParams;
};

// Replaces the price and the progress in an upgrade popup while another upgrade is in progress, because only one is
// possible at a time.
class AnotherDelayedUpgradeIsActiveStateViewV2 : public engine::Component {
 public:
  void SetVisibility(bool visible) { Owner().SetActive(visible); }
  void Fill(const BaseUpgrade& upg);
  static void Describe(engine::ClassBuilder<AnotherDelayedUpgradeIsActiveStateViewV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _warningTitleLocParams;
  engine::Ref<RunningUpgradeView> _running;
};
