#include "game/ui/menu/PreHomeSteps.h"

#include <algorithm>

#include "game/rooms/BattleReturnOffer.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace PreHomeSteps {

namespace {

Routine ProcessBattleReturn() {
  if (!BattleReturnOffer::ShowIfDue()) co_return;
  // If the player returns to his battle, a waiting popup stays open until the menu closes. Wait for it, because the
  // next steps would open popups that are shown only once.
  while (PopupManagerV2::Instance().HaveAnyOpenedPopup()) co_await NextFrame();
}

std::vector<Row>& Rows() {
  static std::vector<Row> rows = {{PreHomeStep::BattleReturn, &ProcessBattleReturn}};
  return rows;
}

}  // namespace

bool Add(PreHomeStep step, Routine (*process)()) {
  Rows().insert(std::ranges::upper_bound(Rows(), step, {}, &Row::step), {step, process});
  return true;
}

std::vector<Row> All() {
  return Rows();
}

Routine Run(PreHomeStep step) {
  const auto row = std::ranges::find(Rows(), step, &Row::step);
  if (row != Rows().end()) co_await row->process();
}

Routine UntilClosed(Ref<PopupInfoV2> popup) {
  while (popup && !popup->IsDestroyed()) co_await NextFrame();
}

}  // namespace PreHomeSteps
