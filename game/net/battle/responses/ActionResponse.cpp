/*
 * Decides which refused actions are errors and logs only those, by comparing the return code with
 * three codes.
 */
#include "game/net/battle/responses/ActionResponse.h"

#include "engine/base/Log.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(ActionResponse) {
  is.Fields<&ActionResponse::IsSuccessful>();
}

bool ActionResponse::IsSuperseded(const OperationResponse& response) {
  using enum ReturnCode;
  const ReturnCode why{response.returnCode};
  return why == PlayerIsDead || why == CantLaunchBoosterByHPAndAP || why == Overtaken;
}

void ActionResponse::OnRefused(const ClassInfo& type, const OperationResponse& response) const {
  // Must come before the log call, or a dead fighter's late actions would be reported as errors.
  if (IsSuperseded(response)) return;
  Log::Error("{0} invalid response returnCode:{1} msg:{2}", type.Name(), response.returnCode, response.debugMessage);
}

}  // namespace battle
