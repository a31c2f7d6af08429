#pragma once

#include <cstdint>

#include "engine/base/Time.h"

namespace engine {

// When this device's clocks show that date, in milliseconds since 1970: they may be set forward or back until then.
int64_t UtcMillisecondsOf(const DateTime& local);

}  // namespace engine
