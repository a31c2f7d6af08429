/*
 * Asks the system for the notification permission and raises an event with the result.
 */
#include "game/platform/PermissionsManager.h"

#include "engine/base/Log.h"
#include "engine/device/SystemDialogs.h"

using namespace engine;

bool PermissionsManager::IsPermissionGranted(const std::string& permission) {
  return Permissions::Get().IsGranted(permission);
}

bool PermissionsManager::RequestPostNotificationsPermissionIfNeeded() {
  constexpr double kTimeoutSeconds = 300;
  // Cleared before the checks, so even a call that asks nothing uses up this run's request.
  _canRequestPostNotifications = false;
  // Availability is checked first because IsPermissionGranted uses the service directly.
  if (!Permissions::IsAvailable() || IsPermissionGranted(POST_NOTIFICATIONS)) return false;
  const auto answer = [this](const Outcome& outcome) {
    Log::Info("[PermissionsManager] permission={0}, result={1}", POST_NOTIFICATIONS, bool(outcome));
    OnPermissionRequestResponseEvent(POST_NOTIFICATIONS, bool(outcome));
  };
  Permissions::Get().Request(POST_NOTIFICATIONS, Within(kTimeoutSeconds, Answer<>(this, answer)));
  return true;
}
