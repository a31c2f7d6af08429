#pragma once

// Includes every record listed in FightMessages.inl, for code that handles them all.
#include "game/net/battle/events/CombatEvents.h"
#include "game/net/battle/events/KillstreakEvents.h"
#include "game/net/battle/events/MoveEvents.h"
#include "game/net/battle/events/PlayerEvents.h"
#include "game/net/battle/events/RoomEvents.h"
#include "game/net/battle/events/UnitEvents.h"
#include "game/net/battle/events/WeaponEvents.h"
#include "game/net/battle/modes/BaseGameModeUniqueEvent.h"
#include "game/net/battle/modes/ModeResponses.h"
#include "game/net/battle/modes/ModeStateEvents.h"
#include "game/net/battle/responses/UnitResponses.h"
#include "game/net/battle/responses/WeaponResponses.h"
#include "game/net/battle/state/GameState.h"
#include "game/net/battle/state/MapWaypoints.h"
