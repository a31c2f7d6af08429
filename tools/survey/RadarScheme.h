#pragma once

#include <memory>

#include "engine/base/Math.h"
#include "engine/render/Texture.h"

// The loaded map from above, north up, between its two radar markers: where a fighter who starts at `start` can go, the
// lighter the higher, with what stands in his way drawn into it. All else is clear. Null without the markers.
std::unique_ptr<engine::Texture> DrawRadarScheme(int size, const engine::Vec3& start);
