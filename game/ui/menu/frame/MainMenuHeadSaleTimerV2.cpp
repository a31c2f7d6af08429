/*
 * Works out once a second from the local clock whether one of the day's two sales is running, and
 * shows the panel with a countdown or hides it.
 */
#include "game/ui/menu/frame/MainMenuHeadSaleTimerV2.h"

#include "engine/ui/Text.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/TimeUtils.h"

using namespace engine;

ENGINE_DESCRIBE(MainMenuHeadSaleTimerV2) {
  is.Fields<&MainMenuHeadSaleTimerV2::_mainPanel, &MainMenuHeadSaleTimerV2::_timerLabelLocLabelParams>();
}

std::optional<int> MainMenuHeadSaleTimerV2::SecondsLeft(const DateTime& now) {
  constexpr int kSecondsPerHour = 3600;
  for (const int start : {SALE_FIRST_TIMER_START_HOUR, SALE_SECOND_TIMER_START_HOUR}) {
    // With a duration of 7200 seconds, at 10:30:15 the first sale gives (9 + 2 - 10) * 3600 - 30 *
    // 60 - 15 = 1785.
    const int left = (start + Configuration::SaleDurationSec / kSecondsPerHour - now.hour) * kSecondsPerHour -
                     now.minute * 60 - now.second;
    // Before the start `left` is positive too, hence the test of the hour.
    if (now.hour >= start && left > 0) return left;
  }
  return std::nullopt;
}

void MainMenuHeadSaleTimerV2::OnEnable() {
  StopAllRoutines();
  if (Configuration::SaleDurationSec > 0) StartRoutine(CountDown());
}

Routine MainMenuHeadSaleTimerV2::CountDown() {
  while (true) {
    const std::optional<int> left = SecondsLeft(Time::LocalNow());
    _mainPanel->SetActive(left.has_value());
    if (left) _timerLabelLocLabelParams->SetParameter("VALUE", TimeUtils::Get_HH_MM_SS_FormattedTime(*left));
    co_await WaitSeconds(1);
  }
}
