#include "backend/web/Endpoint.h"

#include "engine/base/Parse.h"
#include "engine/json/Json.h"
#include "game/profile/records/Response.h"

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

std::string Forward(const std::string& signedText) {
  JSON_SendToGMRequest reply;
  reply.result = true;
  reply.gmreq = signedText;
  return ToJson(reply);
}

}  // namespace backend::web
