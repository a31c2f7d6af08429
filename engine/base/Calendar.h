#pragma once

#include <cstdint>

#include "engine/base/Time.h"

namespace engine {

// Converts a local date and time to UTC milliseconds since 1970. Takes daylight saving time at that date into account.
int64_t UtcMillisecondsOf(const DateTime& local);

}  // namespace engine
