#pragma once

#include <optional>

#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class LocalisedText;
}

// Shows the time left of a sale in the top bar. There are two sales a day.
class MainMenuHeadSaleTimerV2 : public engine::Component {
 public:
  static constexpr int SALE_FIRST_TIMER_START_HOUR = 9, SALE_SECOND_TIMER_START_HOUR = 16;  // local time

  // Returns the seconds until the end of the sale that is running at the local time `now`. Empty if there is no sale. A
  // sale lasts whole hours.
  static std::optional<int> SecondsLeft(const engine::DateTime& now);

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<MainMenuHeadSaleTimerV2>& is);

 private:
  engine::Routine CountDown();

  engine::Ref<engine::SceneObject> _mainPanel;
  engine::Ref<engine::LocalisedText> _timerLabelLocLabelParams;
};
