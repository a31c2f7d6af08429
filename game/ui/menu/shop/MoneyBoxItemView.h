#pragma once

#include "engine/scene/SceneObject.h"

class TimerPanelV2;

namespace engine {
class CanvasGroup;
class Image;
class LocalisedText;
class Text;
}  // namespace engine

class OfferPriceView;

// The money box in the shop. It fills while the player plays, and pays out gold according to how full it is.
class MoneyBoxItemView : public engine::Component {
 public:
  void OnBuyBtnClicked();
  void OnInfoBtnClicked();

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<MoneyBoxItemView>& is);

 private:
  void Fill();

  engine::Ref<engine::SceneObject> _panel, _doneState;
  engine::Ref<engine::LocalisedText> _title;
  engine::Ref<engine::Image> _picture, _progressSlider;
  engine::Ref<engine::Text> _progressLabel, _rewardLabel;
  engine::Ref<OfferPriceView> _price;
  engine::Ref<engine::CanvasGroup> _priceGroup;
  engine::Ref<TimerPanelV2> _salesTimerPanel;
};
