#pragma once

#include "engine/base/Math.h"

struct SegmentLine {
  engine::Vec3 from, to;
};
