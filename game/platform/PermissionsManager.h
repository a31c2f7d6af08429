#pragma once

#include <string>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"

// Requests permissions from the player. The one for notifications is requested at most once per run of the game.
class PermissionsManager : public Singleton<PermissionsManager> {
 public:
  static constexpr const char* POST_NOTIFICATIONS = "android.permission.POST_NOTIFICATIONS";

  static bool IsPermissionGranted(const std::string& permission);
  bool CanRequestPostNotificationsPermissionForThisSession() const { return _canRequestPostNotifications; }
  // Returns true if the player is asked; OnPermissionRequestResponseEvent will be raised. No further request is made in
  // this run, even if it returns false.
  bool RequestPostNotificationsPermissionIfNeeded();
  engine::Event<const std::string& /*permission*/, bool /*isGranted*/> OnPermissionRequestResponseEvent;

 private:
  bool _canRequestPostNotifications = true;
};
