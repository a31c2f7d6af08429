/*
 * Loads the table of special item properties from a JSON resource and answers lookups by system
 * name. An item without a row gets a shared default object.
 */
#include "game/core/types/ItemRules.h"

#include <map>

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/storage/Resources.h"

using namespace engine;

ENGINE_DESCRIBE(ItemRules) {
  is.Fields<&ItemRules::fragSprite, &ItemRules::grenadeType, &ItemRules::hasSniperOverlay,
            &ItemRules::menuAnimations>();
}

namespace {

using Rows = std::map<std::string, ItemRules>;

Rows ReadRows() {
  Rows rows;
  std::string text;
  Resources::ReadText("Config/ItemRules", text);
  Log::Guard("Config/ItemRules", [&] { ReadJson(Json::ParseAuthored(text), TypeOf<Rows>(), &rows); });
  return rows;
}

}  // namespace

const ItemRules& ItemRules::Of(std::string_view systemName) {
  // Read once, at the first call; later changes to the resource have no effect until a restart.
  static const Rows rows = ReadRows();
  static const ItemRules usual;
  const auto row = rows.find(std::string(systemName));
  return row == rows.end() ? usual : row->second;
}
