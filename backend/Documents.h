#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "game/core/types/ShopCost.h"

namespace backend {

// The static documents that the client ships: the servers go by the same ones.

// Empty when there is no such document. `name` is a file's, such as "CRCD24".
std::string DocumentText(std::string_view name);
// A value of the settings document, or an empty text.
std::string Setting(int number);
int NumberSetting(int number);                     // 0 when it is none
std::optional<ShopCost> PriceSetting(int number);  // in credits or gold

}  // namespace backend
