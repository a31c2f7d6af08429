// The static documents: those that the client ships.

#include "backend/Documents.h"

#include "backend/web/Endpoint.h"
#include "engine/base/Parse.h"
#include "engine/json/Json.h"

using namespace engine;

namespace backend::web {

namespace {

std::string Versions(const Request&) {
  Json versions = Json::Array();
  const Json shipped = Json::Parse(DocumentText("CRC"));
  for (const auto& [type, version] : shipped.Members()) {
    versions.Add(Json::Object({{"t", ParseNumber<int>(type).value()}, {"v", version}}));
  }
  return Json::Object({{"result", true}, {"crc", versions}}).Write();
}

std::string OneDocument(const Request& request) {
  const std::string text = DocumentText(Format("CRCD{0}", request.document));
  if (text.empty()) throw NotFound();
  return text;
}

const Endpoints kDocumentsEndpoints{
    {UrlType::GET_CRC_URL, &Versions, Access::Open},
    {UrlType::GET_DATA_URL, &OneDocument, Access::Open},
};

}  // namespace

}  // namespace backend::web
