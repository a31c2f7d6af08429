#include "backend/web/Endpoint.h"

#include "backend/Backend.h"
#include "engine/base/Parse.h"
#include "engine/json/Json.h"
#include "game/records/Response.h"

using namespace engine;

namespace backend::web {

namespace {

std::vector<Endpoint>& Known() {
  static std::vector<Endpoint> endpoints;
  return endpoints;
}

}  // namespace

std::string Request::operator[](const std::string& name) const {
  const auto value = values.find(name);
  return value == values.end() ? "" : value->second;
}

int Request::Number(const std::string& name) const {
  return ParseNumber<int>((*this)[name]).value_or(0);
}

Endpoints::Endpoints(std::initializer_list<Endpoint> endpoints) {
  Known().insert(Known().end(), endpoints);
}

const std::vector<Endpoint>& Endpoints::All() {
  return Known();
}

std::string Refuse(ErrorInfo::CODE code) {
  return ToJson(JSON_Response{.result = false, .code = static_cast<int>(code)});
}

std::string Approve(const Request& request, gamelogic::OperationCode operation, const Approval& approval) {
  GameLogic& gameLogic = request.backend.gameLogic;
  const ErrorInfo::CODE refusal = gameLogic.Check(request.Player(), operation, approval);
  if (refusal != ErrorInfo::CODE::NONE) return Refuse(refusal);
  JSON_SendToGMRequest reply;
  reply.result = true;
  reply.gmreq = gameLogic.Approve(request.Player(), operation, approval);
  return ToJson(reply);
}

}  // namespace backend::web
