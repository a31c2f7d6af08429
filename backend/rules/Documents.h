#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "game/core/types/ShopCost.h"

namespace backend {

// The static documents that are shipped with the client; the servers use the same files.

// Returns the document's text, or an empty one if it does not exist. `name` is a file name such as "CRCD24".
//
// Records with the key `every` repeat after that number of days: their dates `sD` and `eD` are moved by whole periods
// to the latest start. So offers, passes and events never run out, and each run has an end date.
std::string DocumentText(std::string_view name);
// Whether the current time is between these dates.
bool IsRunning(const std::string& start, const std::string& end);
// Days since 1970. Compare it to find out whether data read from these documents is out of date.
int Today();
// A value of the settings document, or an empty text.
std::string Setting(int number);
int NumberSetting(int number);                     // 0 if the value is not a number
std::optional<ShopCost> PriceSetting(int number);  // in credits or gold

}  // namespace backend
