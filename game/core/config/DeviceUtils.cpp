#include "game/core/config/DeviceUtils.h"

#include "engine/base/Log.h"
#include "engine/render/Renderer.h"

using engine::Log;

namespace Utils {

DevicePerfomance TryCheckPerfomance() {
  if (engine::Renderer::IsWindowSoftwareRendered()) return {0, 60, false};
  const int memoryMB = engine::Device().memoryMB;
  if (memoryMB <= 1180) return {0, 30, false};
  if (memoryMB <= 2048) return {1, 30, false};
  if (memoryMB <= 3072) return {2, 60, false};
  return {3, 60, true};
}

void PrintDeviceIDsInfo() {
  Log::Info("[DeviceInfo] Utils.GetDeviceID()={0}", GetDeviceID());
}

std::string_view GetRelatedLanguage(std::string_view lang) {
  return lang == "Belarusian" || lang == "Ukrainian" ? "Russian" : lang;
}

}  // namespace Utils
