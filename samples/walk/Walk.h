#pragma once

#include <string_view>

// This folder is a walk on a map, without servers: a walker with hands, a patrol, and things to shoot at.

class MapPlaces;

// A walk on a map without a server, for testers: ./play --scene Harbor
namespace samples {

// Puts a walker, targets and ten fighters on patrol into the map that is loaded.
void BeginWalk(const MapPlaces& places);
// The same in the next scene that is loaded, and in no later one. False where no map has this name.
bool BeginWalkWithScene(std::string_view name);

}  // namespace samples
