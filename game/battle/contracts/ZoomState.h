#pragma once

#include "engine/base/Enum.h"

// How far the sights are up. The first two are on the way.
ENGINE_ENUM(ZoomState, int32_t, ZoomIn = 0, ZoomOut = 1, ZoomedIn = 2, ZoomedOut = 3);
