#pragma once

#include <ostream>

#include "engine/base/Enum.h"

// Lets GoogleTest print the game's enums by name, in failures and in the list of tests.
template <engine::NamedEnum E>
void PrintTo(const E& value, std::ostream* out) {
  *out << engine::EnumText(value);
}

// GoogleTest only looks for it in the enum's own namespace.
namespace backend {
using ::PrintTo;
}
namespace battle {
using ::PrintTo;
}
namespace engine {
using ::PrintTo;
}
namespace social {
using ::PrintTo;
}
