#pragma once

#include <string>
#include <string_view>

#include "engine/device/Device.h"

// What follows from the device that the game runs on.
namespace Utils {

struct DevicePerfomance {
  int qualityLevelIndex;
  int fps;
  bool enableFog;
  bool operator==(const DevicePerfomance&) const = default;
};
// The graphics that a device with this one's memory starts with.
DevicePerfomance TryCheckPerfomance();
inline const std::string& GetDeviceID() {
  return engine::Device().uniqueId;
}
void PrintDeviceIDsInfo();
// The game's language for a device language, both by their English names.
std::string_view GetRelatedLanguage(std::string_view lang);

}  // namespace Utils
