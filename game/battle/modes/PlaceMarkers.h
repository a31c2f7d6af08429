#pragma once

#include <span>
#include <vector>

#include "engine/base/Object.h"

class ControlPoint;
class IBattle;
namespace battle {
struct PlaceDC;
}

// Marks a mode's places on the map, with copies of the map item of that name. The markers come by their places' index;
// one that could not be made is null.
std::vector<engine::Ref<ControlPoint>> SpawnPlaceMarkers(IBattle& battle, std::span<const battle::PlaceDC> places,
                                                         const char* mapItem);
