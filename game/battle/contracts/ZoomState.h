#pragma once

#include "engine/base/Enum.h"

// The state of the aim zoom. ZoomIn and ZoomOut are in progress.
ENGINE_ENUM(ZoomState, int32_t, ZoomIn = 0, ZoomOut = 1, ZoomedIn = 2, ZoomedOut = 3);
