#pragma once

// Every record that FightMessages.inl lists, for the few who handle them all.
#include "game/battle/protocol/events/CombatEvents.h"
#include "game/battle/protocol/events/KillstreakEvents.h"
#include "game/battle/protocol/events/MoveEvents.h"
#include "game/battle/protocol/events/PlayerEvents.h"
#include "game/battle/protocol/events/RoomEvents.h"
#include "game/battle/protocol/events/UnitEvents.h"
#include "game/battle/protocol/events/WeaponEvents.h"
#include "game/battle/protocol/modes/BaseGameModeUniqueEvent.h"
#include "game/battle/protocol/modes/ModeResponses.h"
#include "game/battle/protocol/modes/ModeStateEvents.h"
#include "game/battle/protocol/responses/UnitResponses.h"
#include "game/battle/protocol/responses/WeaponResponses.h"
#include "game/battle/protocol/state/GameState.h"
#include "game/battle/protocol/state/MapWaypoints.h"
