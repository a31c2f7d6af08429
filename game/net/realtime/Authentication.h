#pragma once

#include "engine/wire/Value.h"

// What a realtime server learns of the player when the connection begins: the account, its session key, and the
// version.
engine::Dictionary AuthenticationTable();
