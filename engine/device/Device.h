#pragma once

#include <string>

#include "engine/describe/ClassInfo.h"

namespace engine {

// Information about the machine. It is read once; tests may change it.
struct DeviceFacts {
  std::string model, name;
  std::string type = "Desktop";
  std::string operatingSystem;  // including its version
  std::string operatingSystemFamily = "Linux";
  int sdkLevel = 34;  // the phone API level that the client reports
  int memoryMB = 0;
  int graphicsMemoryMB = 0;  // 0 while the renderer is closed, or if the driver does not report it
  std::string graphicsApi;
  std::string language = "English";  // the English name of the device's language
  std::string culture = "en-US";
  std::string uniqueId;        // the same in each run
  bool isUniqueIdKept = true;  // false: it could not be saved, so the next run has another one

  static void Describe(ClassBuilder<DeviceFacts>& is);  // the fields that a simulated device may set
};

DeviceFacts& Device();

}  // namespace engine
