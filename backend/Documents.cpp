#include "backend/Documents.h"

#include "engine/base/Format.h"
#include "engine/base/Parse.h"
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

int NumberSetting(int number) {
  return ParseNumber<int>(Setting(number)).value_or(0);
}

std::optional<ShopCost> PriceSetting(int number) {
  const std::string text = Setting(number);
  if (text.empty()) return std::nullopt;
  const Json price = Json::Parse(text);
  return ShopCost{.VCost = static_cast<uint32_t>(price["vcur"].Int()),
                  .RCost = static_cast<uint32_t>(price["rcur"].Int())};
}

}  // namespace backend
