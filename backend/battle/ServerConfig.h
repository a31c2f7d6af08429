#pragma once

#include "engine/wire/Value.h"
#include "game/net/battle/config/ThrowTrajectories.h"

namespace backend {

// The settings that each client needs for all battles. They are the parameters of the response to ServerConfig.
const engine::Dictionary& ServerConfigParameters();
// The part of these settings that describes the flight of grenades and other thrown units.
const BattleUnitThrowTrajectoryDataConfig& ThrowFlights();

}  // namespace backend
