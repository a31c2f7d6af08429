/*
 * Extracts item ids from loosely typed JSON, where the key and the type of the value vary, and
 * converts rental ends to durations. The weapon and wear variants differ only in the word used in
 * error messages.
 */
#include "game/toolbox/servers/JSONHelper.h"

#include <cmath>

#include "engine/base/Format.h"
#include "engine/base/Parse.h"
#include "engine/json/Json.h"
#include "game/records/InventoryRecords.h"

using namespace engine;

namespace {

int ParseID(const Json& obj, std::string_view kind) {
  if (!obj.Has("w_id") && !obj.Has("id")) {
    throw JsonError(Format("Can`t parse {0} ID. JSON doesn`t contain 'w_id' or 'id' field.", kind));
  }
  // "w_id" wins if both keys are present.
  const Json& id = obj[obj.Has("w_id") ? "w_id" : "id"];
  // A fractional number is rounded to the nearest integer, so 11.9 becomes 12.
  if (id.IsNumber()) return Json(std::nearbyint(id.Number())).Int();
  // An id may also be text, and spaces around the digits are ignored.
  if (const auto number = ParseNumber<int>(Trim(id.Text()))) return *number;
  throw JsonError(Format("{0} is no {1} ID", id.Write(), kind));
}

}  // namespace

int JSONHelper::ParseWeaponID(const Json& obj) {
  return ParseID(obj, "weapon");
}

int JSONHelper::ParseWearID(const Json& obj) {
  return ParseID(obj, "wear");
}

std::optional<Duration> JSONHelper::ParseDuration(const JSON_InventoryItemWithDuration& json) {
  return Duration::UntilIfAny(json.eD);
}
