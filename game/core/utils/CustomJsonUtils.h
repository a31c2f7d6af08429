#pragma once

#include <cstdint>
#include <map>
#include <string_view>

#include "engine/json/Json.h"

// Maps with numeric keys, stored as JSON objects: {"3":12,"24":7}.
namespace CustomJsonUtils {

using engine::ToJson;

// Merges a JSON object into the map. If both have a key, the larger value is kept, so old data never replaces newer
// data. Throws a JsonError if the text is invalid. The members before the error may already be merged.
void FromJson(std::map<int32_t, int32_t>& map, std::string_view jsonStr);
void FromJson(std::map<int32_t, int64_t>& map, std::string_view jsonStr);

}  // namespace CustomJsonUtils
