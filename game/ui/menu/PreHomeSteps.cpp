#include "game/ui/menu/PreHomeSteps.h"

#include <algorithm>

#include "game/ui/kit/PopupInfoV2.h"

using namespace engine;

namespace PreHomeSteps {

namespace {

std::vector<Row>& Rows() {
  static std::vector<Row> rows;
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

Routine UntilClosed(Ref<PopupInfoV2> popup) {
  while (popup && !popup->IsDestroyed()) co_await NextFrame();
}

}  // namespace PreHomeSteps
