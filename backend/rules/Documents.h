#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "game/core/types/ShopCost.h"

namespace backend {

// The static documents that are shipped with the client; the servers use the same files.

// Returns the document's text, or an empty one if it does not exist. `name` is a file name such as "CRCD24".
//
// Some offers, passes and events repeat after `every` days, a key in their records. Their dates `sD` and `eD` are
// updated to the start and end of the latest run.
std::string DocumentText(std::string_view name);
// Whether the current time is between these dates.
bool IsRunning(const std::string& start, const std::string& end);
// Returns the number of days since 1970. Data from these documents must be read again when it changes.
int Today();
// Returns a value of the settings document, or an empty text if there is none.
std::string Setting(int number);
int NumberSetting(int number);                     // 0 if the value is not a number
std::optional<ShopCost> PriceSetting(int number);  // a price in credits and gold

}  // namespace backend
