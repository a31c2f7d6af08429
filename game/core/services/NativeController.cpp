/*
 * Answers questions about the device and the app by forwarding to the engine and the standard
 * library. Each call stands alone, with no state kept between them.
 */
#include "game/core/services/NativeController.h"

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/device/App.h"
#include "engine/device/Device.h"
#include "engine/input/Devices.h"
#include "engine/scene/FrameLoop.h"
#include "engine/storage/Preferences.h"

using namespace engine;

namespace {

// Whether the preference with this key contains login data. The prefixes "aea_" and "aei_" mark the login data of
// simulated phones.
bool IsLoginData(std::string_view key) {
  // A prefix match also covers keys with an ending, such as "regtoken_2". GetAllPlayerPrefs hides
  // a value only if its key passes here.
  return key.starts_with("reguid") || key.starts_with("regtoken") || key.starts_with("regPlayerId") ||
         key.starts_with("aea_") || key.starts_with("aei_");
}

}  // namespace

bool NativeController::TryRestartActivity() {
  if (App::Restart()) return true;
  Log::Error("[NativeController.TryRestartActivity] _CurrentActivity is null!");
  return false;
}

void NativeController::CloseApp() {
  FrameLoop::Quit();
}

bool NativeController::IsAppLaunchedOnChromebook() {
  return Device().type == "Chromebook";
}

int64_t NativeController::GetFreeSpaceSize() {
  std::error_code error;
  // The overload with an error code reports a failure instead of throwing. `available` is the
  // space an ordinary process may use, which can be less than all free space.
  const std::filesystem::space_info space = std::filesystem::space(App::DataFolder(), error);
  return error ? 0 : static_cast<int64_t>(space.available);
}

std::string NativeController::GetFreeSpaceSizeReadable() {
  constexpr double kMegabyte = 1 << 20, kGigabyte = 1 << 30;
  const auto size = static_cast<double>(GetFreeSpaceSize());
  // 536870912 bytes give "512 MB" and 1610612736 give "1.5 GB". An unknown size arrives as 0 and
  // gives "0 MB".
  return size < kGigabyte ? Format("{0:0} MB", size / kMegabyte) : Format("{0:0.0} GB", size / kGigabyte);
}

void NativeController::UpdateCursorIcon() {
  Devices::SetCursorShape(CursorShape::Arrow);
}

std::string NativeController::GetAllPlayerPrefs() {
  std::string text;
  for (const auto& [key, value] : Preferences::All())
    text += Format("{0}={1}\n", key, IsLoginData(key) ? "***" : value);
  return Log::Masked(text);
}
