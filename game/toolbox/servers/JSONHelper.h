#pragma once

#include <optional>

#include "game/profile/items/Duration.h"

namespace engine {
class Json;
}
struct JSON_InventoryItemWithDuration;

namespace JSONHelper {

// The item that an entry of an equipment set names, under "w_id" or "id". JsonError when it names none.
int ParseWeaponID(const engine::Json& obj);
int ParseWearID(const engine::Json& obj);

// What is left of a rent; nothing for an item that is owned for good.
std::optional<Duration> ParseDuration(const JSON_InventoryItemWithDuration& json);

}  // namespace JSONHelper
