// The static documents that the client is installed with.

#include "backend/rules/Documents.h"

#include "backend/web/Endpoint.h"
#include "engine/base/Parse.h"
#include "engine/json/Json.h"
#include "game/net/protocol/Versions.h"

using namespace engine;

namespace backend::web {

namespace {

std::string Versions(const Request&) {
  Json versions = Json::Array();
  const Json shipped = Json::Parse(DocumentText("CRC"));
  for (const auto& [type, version] : shipped.Members()) {
    // The key gives the document's name: "24" leads to "CRCD24". The version is computed from the
    // text, as in OneDocument, so both replies give the same number for a document.
    const int currentVersion = VersionOfDocument(DocumentText(Format("CRCD{0}", type)));
    versions.Add(Json::Object({{"t", ParseNumber<int>(type).value()}, {"v", currentVersion}}));
  }
  return Json::Object({{"result", true}, {"crc", versions}}).Write();
}

std::string OneDocument(const Request& request) {
  std::string text = DocumentText(Format("CRCD{0}", request.document));
  if (!text.starts_with('{')) throw NotFound();
  // The check above ensures that index 1 is just behind the opening brace. With version 7, {"a":1}
  // becomes {"crc":7,"a":1}. The version is that of the text before the insertion.
  return text.insert(1, Format("\"crc\":{0},", VersionOfDocument(text)));
}

const Endpoints kDocumentsEndpoints{
    {UrlType::GET_CRC_URL, &Versions, Access::Open},
    {UrlType::GET_DATA_URL, &OneDocument, Access::Open},
};

}  // namespace

}  // namespace backend::web
