#pragma once

#include <optional>
#include <string_view>

#include "engine/base/Math.h"
#include "engine/describe/ClassInfo.h"

// The position of a map's radar image in the world.
struct JSON_RadarItem {
  // Position, rotation in degrees and scale of the radar's left-bottom and right-top markers.
  engine::Vec3 rmlbP, rmlbR, rmlbS;
  engine::Vec3 rmrtP, rmrtR, rmrtS;
  int sc = 1024;  // width and height of the image

  // Returns nullopt if the map has no such file, or if it cannot be read.
  static std::optional<JSON_RadarItem> ReadFromFile(std::string_view mapName);
  static void Describe(engine::ClassBuilder<JSON_RadarItem>& is);
};
