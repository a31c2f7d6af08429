#pragma once

#include "engine/base/Enum.h"

// The state of the aim zoom. ZoomIn and ZoomOut: the zoom is still changing.
ENGINE_ENUM(ZoomState, int32_t, ZoomIn = 0, ZoomOut = 1, ZoomedIn = 2, ZoomedOut = 3);
