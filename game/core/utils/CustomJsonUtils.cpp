/*
 * Reads numeric maps from JSON. Both overloads share Merge, which sends each member's name and
 * value through Parse, so text that is no number of the wanted type ends in a JsonError.
 */
#include "game/core/utils/CustomJsonUtils.h"

#include "engine/base/Format.h"
#include "engine/base/Parse.h"

namespace CustomJsonUtils {

namespace {

template <class V>
V Parse(std::string_view text) {
  const std::optional<V> number = engine::ParseNumber<V>(text);
  if (!number) throw engine::JsonError(engine::Format("'{0}' is no whole number or does not fit", text));
  return *number;
}

template <class V>
void Merge(std::map<int32_t, V>& map, std::string_view jsonStr) {
  const engine::Json object = engine::Json::Parse(jsonStr);
  if (!object.IsObject()) throw engine::JsonError("a map must be an object");
  for (const auto& [name, json] : object.Members()) {
    // A number may be in quotes.
    const V value = Parse<V>(json.IsText() ? json.Text() : json.Write());
    // Name and value are both parsed before the insertion, so a bad member adds no entry. With 12
    // held for key 3, a new 9 leaves 12, and a new 15 replaces it.
    const auto [held, isNew] = map.try_emplace(Parse<int32_t>(name), value);
    if (!isNew) held->second = std::max(held->second, value);
  }
}

}  // namespace

void FromJson(std::map<int32_t, int32_t>& map, std::string_view jsonStr) {
  Merge(map, jsonStr);
}
void FromJson(std::map<int32_t, int64_t>& map, std::string_view jsonStr) {
  Merge(map, jsonStr);
}

}  // namespace CustomJsonUtils
