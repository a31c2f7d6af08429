#pragma once

#include "engine/base/Enum.h"

// How the player enters a room.
ENGINE_ENUM(RoomConnectionMode, int32_t, None, Join, Fast, Create, Friend, JoinAsSpectator,
            FindUsersRoomAndJoinAsSpectator);
