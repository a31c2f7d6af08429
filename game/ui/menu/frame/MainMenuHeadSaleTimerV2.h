#pragma once

#include <optional>

#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class LocalisedText;
}

// Counts down the day's two sales in the top bar.
class MainMenuHeadSaleTimerV2 : public engine::Component {
 public:
  static constexpr int SALE_FIRST_TIMER_START_HOUR = 9, SALE_SECOND_TIMER_START_HOUR = 16;  // on the player's clock

  // Of the sale that runs at this local time, if one does. A sale lasts whole hours.
  static std::optional<int> SecondsLeft(const engine::DateTime& now);

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<MainMenuHeadSaleTimerV2>& is);

 private:
  engine::Routine CountDown();

  engine::Ref<engine::SceneObject> _mainPanel;
  engine::Ref<engine::LocalisedText> _timerLabelLocLabelParams;
};
