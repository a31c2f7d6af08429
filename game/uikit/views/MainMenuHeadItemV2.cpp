/*
 * Shows a number at once or counts to it in a routine. Both ways stop the running routine first,
 * so two counts never write to the label in turn, and both go through Show, which keeps the stored
 * number equal to the label.
 */
#include "game/uikit/views/MainMenuHeadItemV2.h"

#include "engine/ui/Text.h"
#include "game/core/utils/UtilsText.h"

using namespace engine;

namespace {

constexpr int kSteps = 10;
constexpr float kStepSeconds = 0.1f;

}  // namespace

ENGINE_DESCRIBE(MainMenuHeadItemV2) {
  is.Fields<&MainMenuHeadItemV2::_itemLabel>();
}

void MainMenuHeadItemV2::Fill(int value) {
  _counting.Stop();
  Show(value);
}

void MainMenuHeadItemV2::StartAmountChanging(int value) {
  _counting.Stop();
  if (Owner().IsActive()) _counting = StartRoutine(CountTo(value));
}

void MainMenuHeadItemV2::Show(int value) {
  _oldItemValue = value;
  _itemLabel->SetText(Utils::GetMoneyFormattedStr(value));
}

Routine MainMenuHeadItemV2::CountTo(int target) {
  const auto rest = [&] { return int64_t{target} - _oldItemValue; };
  // From 0 to 95 the step is 9: the loop shows 9, 18 and so on up to 90, and the last 5 are left
  // to the final Show. The minimum of 1 keeps the loop moving for differences below 10.
  const int64_t step = std::max<int64_t>(1, std::abs(rest()) / kSteps);
  while (std::abs(rest()) > step) {
    Show(static_cast<int>(_oldItemValue + (rest() > 0 ? step : -step)));
    co_await WaitSeconds(kStepSeconds);
  }
  Show(target);
}
