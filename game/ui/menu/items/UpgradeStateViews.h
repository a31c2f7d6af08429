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

// The delay of an upgrade that is under way: how far it is, what is left, and what it costs to end it now. It keeps up
// by itself.
class RunningUpgradeView : public engine::Component {
 public:
  void Fill(const BaseUpgrade& upg);
  void OnEnable() override { StartRoutine(KeepUp()); }
  void OnDisable() override { StopAllRoutines(); }
  static void Describe(engine::ClassBuilder<RunningUpgradeView>& is);

 private:
  void Refresh();
  engine::Routine KeepUp();

  engine::Ref<engine::Image> _progressSlider;  // may be missing
  engine::Ref<engine::Text> _leftTimeToUpgrade;
  engine::Ref<BigPriceViewV2> _upgradePrice;
  engine::Ref<const BaseUpgrade> _upg;
};

// At the foot of an upgrade's popup: what the level takes, or how far it is.
class NotBuyedOrInProgressStateViewV2 : public engine::Component {
 public:
  void SetVisibility(bool visible) { Owner().SetActive(visible); }
  void Fill(const BaseUpgrade& upg);
  BigPriceViewV2* Price() const { return _upgradePrice.Get(); }  // whose button buys the level
  static void Describe(engine::ClassBuilder<NotBuyedOrInProgressStateViewV2>& is);

 private:
  void FillNotBuyed(const BaseUpgrade& upg);

  engine::Ref<engine::SceneObject> _notBuyedState;
  engine::Ref<engine::SceneObject> _delayPanel;
  engine::Ref<engine::Text> _upgradingDelay;
  engine::Ref<BlueprintProgressPanelV2> _copies;
  engine::Ref<BigPriceViewV2> _upgradePrice;
  engine::Ref<engine::SceneObject> _receiveBtn;  // in the price's place, while copies are missing

  engine::Ref<RunningUpgradeView> _inProgressState;
  engine::Ref<engine::SceneObject> _reduceTimeForADSBtn;
  engine::Ref<engine::LocalisedText> _reduceUpgradeDelayLocParams;
};

// Another upgrade is under way, and only one is at a time.
class AnotherDelayedUpgradeIsActiveStateViewV2 : public engine::Component {
 public:
  void SetVisibility(bool visible) { Owner().SetActive(visible); }
  void Fill(const BaseUpgrade& upg);
  static void Describe(engine::ClassBuilder<AnotherDelayedUpgradeIsActiveStateViewV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _warningTitleLocParams;
  engine::Ref<RunningUpgradeView> _running;
};
