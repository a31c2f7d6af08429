#pragma once

#include <memory>

#include "engine/base/Math.h"
#include "engine/render/Texture.h"

// Draws the loaded map from above, north up, between its two radar markers. Ground that can be reached from `start` is
// lighter the higher it is, with its obstacles; the rest is transparent. Null if the map has no markers.
std::unique_ptr<engine::Texture> DrawRadarScheme(int size, const engine::Vec3& start);
