#pragma once

#include "engine/wire/Value.h"

namespace backend {

// How battles are tuned here, as a client is told once: the parameters of the answer to ServerConfig.
const engine::Dictionary& ServerConfigParameters();

}  // namespace backend
