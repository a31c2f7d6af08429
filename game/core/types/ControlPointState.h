/*
 * Lists the states of a control point, numbered upwards from None in one byte.
 */
#pragma once

#include "engine/base/Enum.h"

ENGINE_ENUM(ControlPointState, uint8_t, None, Capture, Captured);
