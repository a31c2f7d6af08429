#pragma once

#include <memory>
#include <vector>

#include "game/startup/steps/BaseLoadManager.h"

// The login step fails with this text if the account has been deleted.
inline constexpr const char* USER_DELETED_ERROR = "USER_DELETED";

// Creates the steps of the start-up, in the order in which they run.
std::vector<std::unique_ptr<BaseLoadManager>> MakeLoadSteps();
