#pragma once

#include <optional>

#include "game/profile/items/Duration.h"

namespace engine {
class Json;
}
struct JSON_InventoryItemWithDuration;

namespace JSONHelper {

// Returns the item id of an entry in an equipment set, which has the key "w_id" or "id". Throws JsonError if both are
// missing.
int ParseWeaponID(const engine::Json& obj);
int ParseWearID(const engine::Json& obj);

// Returns the remaining rental time, or nothing if the item is owned permanently.
std::optional<Duration> ParseDuration(const JSON_InventoryItemWithDuration& json);

}  // namespace JSONHelper
