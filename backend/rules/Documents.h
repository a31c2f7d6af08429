#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "game/core/types/ShopCost.h"

namespace backend {

// The static documents that the client ships: the servers go by the same ones.

// Empty when there is no such document. `name` is a file's, such as "CRCD24".
//
// A record with a key `every` comes round after so many days: its dates `sD` and `eD` are moved by whole periods, to
// its latest start. So offers, passes and events never run out, and each has an end that a player can wait for.
std::string DocumentText(std::string_view name);
// Whether now lies between these dates.
bool IsRunning(const std::string& start, const std::string& end);
// The days since 1970: for whoever keeps what he has read of such a document.
int Today();
// A value of the settings document, or an empty text.
std::string Setting(int number);
int NumberSetting(int number);                     // 0 when it is none
std::optional<ShopCost> PriceSetting(int number);  // in credits or gold

}  // namespace backend
