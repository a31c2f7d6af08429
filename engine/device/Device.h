#pragma once

#include <string>

#include "engine/describe/ClassInfo.h"

namespace engine {

// What is known of the machine. Read once; a test may change it.
struct DeviceFacts {
  std::string model, name;
  std::string type = "Desktop";
  std::string operatingSystem;  // with its version
  std::string operatingSystemFamily = "Linux";
  int sdkLevel = 34;  // the phone system's interface level that the client behaves as on
  int memoryMB = 0;
  int graphicsMemoryMB = 0;  // 0 while the renderer is closed, and where the driver does not tell
  std::string graphicsApi;
  std::string language = "English";  // by its English name
  std::string culture = "en-US";
  std::string uniqueId;        // stays the same from run to run
  bool isUniqueIdKept = true;  // false: the disk did not take it, and the next run has another

  static void Describe(ClassBuilder<DeviceFacts>& is);  // what a simulated device may say of itself
};

DeviceFacts& Device();

}  // namespace engine
