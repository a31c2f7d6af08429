#pragma once

#include <string>
#include <string_view>

#include "engine/device/Device.h"

// Values that depend on the device.
namespace Utils {

struct DevicePerfomance {
  int qualityLevelIndex;
  int fps;
  bool enableFog;
  bool operator==(const DevicePerfomance&) const = default;
};
// Returns the initial graphics settings for this device, depending on its memory.
DevicePerfomance TryCheckPerfomance();
inline const std::string& GetDeviceID() {
  return engine::Device().uniqueId;
}
void PrintDeviceIDsInfo();
// Returns the game's language for a device with the language `lang`, such as "Russian" for "Ukrainian". Languages are
// given by their English names.
std::string_view GetRelatedLanguage(std::string_view lang);

}  // namespace Utils
