#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

class ChestTimerPanelV2;

namespace engine {
class Button;
class Text;
}  // namespace engine

// The gold that a video earns, and the time until the next: "Kit/FreeGold".
class FreeGoldItemViewV2 : public engine::Component {
 public:
  void InitCallbacks(engine::Callback<FreeGoldItemViewV2&> onBuyBtnClicked) {
    _onBuyBtnClicked = std::move(onBuyBtnClicked);
  }
  ChestTimerPanelV2* TimerPanel() const;
  void SetButtonState(bool enabled);
  // Only while the button's panel still shows the other state; the shop's tab switches that panel.
  void SetFreeGoldState(bool isInCooldown);

  void OnBuyBtnClicked() { _onBuyBtnClicked(*this); }
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<FreeGoldItemViewV2>& is);

 private:
  engine::Ref<engine::Button> _buyBtn;
  engine::Ref<engine::SceneObject> _buyBtnPanel;
  engine::Ref<ChestTimerPanelV2> _timerPanel;
  engine::Ref<engine::Text> _rewardCount;
  engine::Callback<FreeGoldItemViewV2&> _onBuyBtnClicked;
};
