#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "engine/base/Time.h"
#include "game/core/singletons/SceneSingleton.h"

// Reminds a player who has left: of the supply chest, and a day, three days and a week after the last start. Nobody is
// woken at night. All times are those of the device's clock.
class LocalNotificationWrapper : public SceneSingleton<LocalNotificationWrapper> {
 public:
  // The value is the notification's id, too.
  ENGINE_NESTED_ENUM(NotificationType, int32_t, Test_Notification = -1, None = 0, SupplyIsAvailable = 1,
                     Absent_Day_1 = 9, Absent_Day_3 = 10, Absent_Day_7 = 11);
  static constexpr const char* GAME_CHANNEL_ID = "GAME_CHANNEL_ID";
  static constexpr const char* FIRST_ENTRANCE_PREFS_KEY = "LocalNotificationWrapper_FirstEntrance";
  static constexpr int MIN_NOTIF_HOUR = 7, MAX_NOTIF_HOUR = 23;

  // At the end of the start-up. The reminders are scheduled in the frame after the first call.
  void Init();
  const std::optional<engine::DateTime>& FirstEntranceDateTime() const { return _firstEntrance; }  // none before Init
  static engine::DateTime CurrentDateTime() { return engine::Time::LocalNow(); }

  void RescheduleNotifications();
  void ScheduleTextNotification();  // a test, for administrators

  void OnStart() override { RescheduleNotifications(); }

 private:
  static void AskForPermission();
  void ProcessEntrancesDates();
  void Schedule_SupplyIsAvailable();
  void Schedule_Absent_Notification(NotificationType type, int days);

  std::optional<engine::DateTime> _firstEntrance;
  std::map<NotificationType, int> _textVariants;
};
