// What players claim for what they have reached.

#include "backend/Rules.h"
#include "backend/web/Endpoint.h"

using gamelogic::OperationCode;

namespace backend::web {

namespace {

std::string ConfirmEvent(const Request& request) {
  return Approve(request, OperationCode::ConfirmSEvent, {.subject = request.Number("ei")});
}

const Endpoints kProgressionEndpoints{
    {UrlType::S_EVENT_CONFIRM, &ConfirmEvent},
};

}  // namespace

}  // namespace backend::web
