#pragma once

#include "engine/wire/Value.h"

// The data that a realtime server gets when a connection begins: the account, its session key, and the client's
// version.
engine::Dictionary AuthenticationTable();
