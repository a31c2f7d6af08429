#include "game/net/battle/responses/ActionResponse.h"

#include "engine/base/Log.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(ActionResponse) {
  is.Fields<&ActionResponse::IsSuccessful>();
}

void ActionResponse::OnRefused(const ClassInfo& type, const OperationResponse& response) const {
  if (ReturnCode{response.returnCode} == ReturnCode::PlayerIsDead) return;  // a shot was faster
  Log::Error("{0} invalid response returnCode:{1} msg:{2}", type.Name(), response.returnCode, response.debugMessage);
}

}  // namespace battle
