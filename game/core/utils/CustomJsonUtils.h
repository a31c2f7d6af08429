#pragma once

#include <cstdint>
#include <map>
#include <string_view>

#include "engine/json/Json.h"

// Maps with numbers as keys, kept as JSON objects: {"3":12,"24":7}.
namespace CustomJsonUtils {

using engine::ToJson;

// Merges the text into the map. The larger value of a key stays, so that an old text never undoes newer knowledge.
// JsonError for what is no such object; the members before the fault are merged then.
void FromJson(std::map<int32_t, int32_t>& map, std::string_view jsonStr);
void FromJson(std::map<int32_t, int64_t>& map, std::string_view jsonStr);

}  // namespace CustomJsonUtils
