#pragma once

#include "engine/wire/Value.h"
#include "game/core/types/GameModeType.h"
#include "game/net/battle/config/ThrowTrajectories.h"

namespace backend {

// The settings that each client needs for all battles. They are the parameters of the response to ServerConfig. Their
// rewards are without the bonus of a league.
const engine::Dictionary& ServerConfigParameters();
// The same, but only with the rewards for players of this RewardLeague in this mode. The tables of all leagues and
// modes would be 240 KB.
engine::Dictionary ServerConfigParameters(GameModeType mode, int league);
// The part of these settings that describes the flight of grenades and other thrown units.
const BattleUnitThrowTrajectoryDataConfig& ThrowFlights();

}  // namespace backend
