#include "backend/Documents.h"

#include "engine/base/Format.h"
#include "engine/json/Json.h"
#include "engine/storage/Resources.h"

using namespace engine;

namespace backend {

std::string DocumentText(std::string_view name) {
  std::string text;
  Resources::ReadText(Format("Config/CRC/{0}", name), text);
  return text;
}

std::string Setting(int number) {
  for (const Json& setting : Json::Parse(DocumentText("CRCD24"))["d"].Items()) {
    if (setting["i"].Int() == number) return setting["v"].Text();
  }
  return {};
}

}  // namespace backend
