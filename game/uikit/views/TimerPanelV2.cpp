/*
 * Displays the countdown of an item while the panel is enabled. DurationManager's events arrive
 * for various items, so each handler first checks whether the sender is the panel's own. A tick
 * leads through UpdateTimer to the virtual ShowTime, where the derived panels choose their format,
 * and the end of the duration calls the end handler.
 */
#include "game/uikit/views/TimerPanelV2.h"

#include "engine/ui/Text.h"
#include "game/core/config/TimeUtils.h"
#include "game/profile/items/DurationManager.h"

using namespace engine;

ENGINE_DESCRIBE(TimerPanelV2) {
  is.Fields<&TimerPanelV2::_timerLabel, &TimerPanelV2::_isWhite>();
}

void TimerPanelV2::OnEnable() {
  DurationManager::Instance().OnTick.Add(this, &TimerPanelV2::DurationManager_OnTick);
  DurationManager::Instance().OnEnd.Add(this, &TimerPanelV2::DurationManager_OnEnd);
  // Ticks are not received while the panel is disabled, so the label may be out of date.
  UpdateTimer();
}

void TimerPanelV2::OnDisable() {
  // The manager may be destroyed before the panel, and then there is nothing to unsubscribe from.
  if (!DurationManager::HasInstance()) return;
  DurationManager::Instance().OnTick.RemoveReceiver(*this);
  DurationManager::Instance().OnEnd.RemoveReceiver(*this);
}

void TimerPanelV2::Init(IItemWithDuration* item) {
  _item = item;
  // Shows the new item's time at once instead of waiting for the next tick.
  UpdateTimer();
}

void TimerPanelV2::UpdateTimer() {
  // A duration that has already run out is shown as 0, not as a negative time.
  if (_item && _item->Duration()) ShowTime(std::max(0.0f, _item->Duration()->TotalSecLeft()));
}

void TimerPanelV2::ShowTime(float secondsLeft) {
  (_isWhite ? TimeUtils::SetTimeLocalizationWhite : TimeUtils::SetTimeLocalization)(secondsLeft,
                                                                                    LocalisedText::Of(*_timerLabel));
}

bool TimerPanelV2::IsOwn(const IItemWithDuration& sender) const {
  const IItemWithDuration* const own = _item.Get();
  // Compares class and hash instead of addresses, so a different object that represents the same
  // item also matches. The class is included because items of different classes could share a
  // hash.
  return own && typeid(*own) == typeid(sender) && own->HashForDurationManager() == sender.HashForDurationManager();
}

void TimerPanelV2::DurationManager_OnTick(IItemWithDuration& sender) {
  if (IsOwn(sender)) UpdateTimer();
}

void TimerPanelV2::DurationManager_OnEnd(IItemWithDuration& sender) {
  if (IsOwn(sender)) _onEndHandler();
}

ENGINE_DESCRIBE(ChestTimerPanelV2) {
  is.Base<TimerPanelV2>();
}

// The cast drops the fraction, so 59.9 seconds are shown as 59.
void ChestTimerPanelV2::ShowTime(float secondsLeft) {
  _timerLabel->SetText(TimeUtils::Get_HH_MM_SS_FormattedTime(static_cast<int64_t>(secondsLeft)));
}

// --- timers whose label is a sentence with the time as a parameter

void TimerInTextPanel::Show(std::string_view parameter, std::string_view time) {
  LocalisedText::Of(*_timerLabel).SetParameter(parameter, time);
}

ENGINE_DESCRIBE(StockTimerPanel) {
  is.Base<TimerPanelV2>();
}

void StockTimerPanel::ShowTime(float secondsLeft) {
  Show("TIME", TimeUtils::GetStockTimeTranslationStr(secondsLeft));
}

ENGINE_DESCRIBE(BlueprintRequestsTimerPanelV2) {
  is.Base<TimerPanelV2>();
}

void BlueprintRequestsTimerPanelV2::ShowTime(float secondsLeft) {
  Show("TIMER", TimeUtils::GetShortTimeLocalization(secondsLeft));
}
