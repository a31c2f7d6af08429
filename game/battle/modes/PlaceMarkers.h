#pragma once

#include <span>
#include <vector>

#include "engine/base/Object.h"

class ControlPoint;
class IBattle;
namespace battle {
struct PlaceDC;
}

// Creates a copy of the map item `mapItem` at each place. Returns the markers by the index of their place; a marker
// that could not be created is null.
std::vector<engine::Ref<ControlPoint>> SpawnPlaceMarkers(IBattle& battle, std::span<const battle::PlaceDC> places,
                                                         const char* mapItem);
