#pragma once

#include <string>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"

// Asks the player for what the device lets him decide: about notifications once a run, whoever needs them first.
class PermissionsManager : public Singleton<PermissionsManager> {
 public:
  static constexpr const char* POST_NOTIFICATIONS = "android.permission.POST_NOTIFICATIONS";

  static bool IsPermissionGranted(const std::string& permission);
  bool CanRequestPostNotificationsPermissionForThisSession() const { return _canRequestPostNotifications; }
  // True: he is asked, and the event follows. This was the run's one request, either way.
  bool RequestPostNotificationsPermissionIfNeeded();
  engine::Event<const std::string& /*permission*/, bool /*isGranted*/> OnPermissionRequestResponseEvent;

 private:
  bool _canRequestPostNotifications = true;
};
