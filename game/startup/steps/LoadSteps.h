#pragma once

#include <memory>
#include <vector>

#include "game/startup/steps/BaseLoadManager.h"

// What the login step fails with when the account has been deleted.
inline constexpr const char* USER_DELETED_ERROR = "USER_DELETED";

// A new set of the start-up's steps, in the order in which they run.
std::vector<std::unique_ptr<BaseLoadManager>> MakeLoadSteps();
