// Texts of the game that are newer than those of the installed client. They are in assets/Config/LocCRC/, where the
// file LOC_CRC contains their versions.

#include "backend/web/Endpoint.h"
#include "engine/json/Json.h"
#include "engine/storage/Resources.h"
#include "game/records/Response.h"

using namespace engine;

namespace backend::web {

namespace {

std::string Read(const std::string& name) {
  std::string text;
  if (!Resources::ReadText("Config/LocCRC/" + name, text)) throw NotFound();
  return text;
}

std::string TextVersions(const Request&) {
  JSON_DATA_CRC reply;
  reply.result = true;
  for (const auto& [number, version] : FromJson<std::map<int, int>>(Read("LOC_CRC")))
    reply.crc.push_back({number, version});
  return ToJson(reply);
}

std::string Category(const Request& request) {
  return Read(Format("LOC_CRCD{0}", request.document));
}

const Endpoints kTextsEndpoints{
    {UrlType::GET_LOC_CRC_URL, &TextVersions, Access::Open},
    {UrlType::GET_LOC_DATA_URL, &Category, Access::Open},
};

}  // namespace

}  // namespace backend::web
