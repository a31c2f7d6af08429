#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

class ChestTimerPanelV2;

namespace engine {
class Button;
class Text;
}  // namespace engine

// Offers gold for watching an advert, and shows the time until the next one (template "Kit/FreeGold").
class FreeGoldItemViewV2 : public engine::Component {
 public:
  void InitCallbacks(engine::Callback<FreeGoldItemViewV2&> onBuyBtnClicked) {
    _onBuyBtnClicked = std::move(onBuyBtnClicked);
  }
  ChestTimerPanelV2* TimerPanel() const;
  void SetButtonState(bool enabled);
  // Disables the button during the cooldown, and enables it afterwards. Does nothing if the shop's tab has already
  // hidden the button's panel for the cooldown, or shown it afterwards.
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
