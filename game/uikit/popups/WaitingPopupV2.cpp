#include "game/uikit/popups/WaitingPopupV2.h"

#include <optional>

#include "engine/base/Time.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

struct Wait {
  Ref<WaitingPopupV2> popup;
  WaitingPopupV2::Condition shouldContinue;
  float secondsLeft = 0;
  // The last frame in which `secondsLeft` was reduced. If two waiting popups are visible, both call OnFrame, but the
  // time must only be counted once.
  int lastFrame = 0;
};
std::optional<Wait> currentWait;

// Ends the current wait, and closes its popup. `currentWait` is reset first, because listeners may start the next wait.
void EndWait(const char* closingResult) {
  const Ref<WaitingPopupV2> popup = std::exchange(currentWait, std::nullopt)->popup;
  if (popup) popup->Destroy(closingResult);
}

}  // namespace

ENGINE_DESCRIBE(WaitingPopupV2) {
  is.Base<PopupInfoV2>();
}
ENGINE_DESCRIBE(WaitingPurchasePopup) {
  is.Base<WaitingPopupV2>();
}

WaitingPopupV2* WaitingPopupV2::ShowPopupWhile(Condition whileFunc, float maxDurationSec) {
  DoneLastCoroutineIfNeed();
  WaitingPopupV2* const popup = PopupManagerV2::Instance().Show<WaitingPopupV2>();
  if (popup) popup->BeginWait(std::move(whileFunc), maxDurationSec);
  return popup;
}

WaitingPurchasePopup* WaitingPurchasePopup::ShowPopupWhile(Condition whileFunc, float maxDurationSec) {
  DoneLastCoroutineIfNeed();
  WaitingPurchasePopup* const popup = PopupManagerV2::Instance().Show<WaitingPurchasePopup>();
  if (popup) popup->BeginWait(std::move(whileFunc), maxDurationSec);
  return popup;
}

void WaitingPopupV2::DoneLastCoroutineIfNeed() {
  // A listener may start another wait when this one ends. End it as well, because nothing else would close its popup.
  while (currentWait) EndWait(currentWait->shouldContinue() ? IS_CLOSED_BY_TIMOUT : IS_CLOSED_BY_CONDITION);
}

void WaitingPopupV2::BeginWait(Condition whileFunc, float maxDurationSec) {
  currentWait = Wait{this, std::move(whileFunc), maxDurationSec, Time::FrameCount()};
  if (!currentWait->shouldContinue()) EndWait(IS_CLOSED_BY_CONDITION);
}

void WaitingPopupV2::OnFrame() {
  if (!currentWait || std::exchange(currentWait->lastFrame, Time::FrameCount()) == Time::FrameCount()) return;
  currentWait->secondsLeft -= Time::Delta();
  if (currentWait->secondsLeft < 0) return EndWait(IS_CLOSED_BY_TIMOUT);
  if (!currentWait->shouldContinue()) EndWait(IS_CLOSED_BY_CONDITION);
}
