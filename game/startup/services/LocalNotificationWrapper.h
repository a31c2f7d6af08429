#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "engine/base/Time.h"
#include "game/core/singletons/SceneSingleton.h"

// Schedules notifications for a player who has left the game: when the supply chest is ready, and one, three and seven
// days after the last start. None is shown at night. All times are device time.
class LocalNotificationWrapper : public SceneSingleton<LocalNotificationWrapper> {
 public:
  // The values are also the ids of the notifications.
  ENGINE_NESTED_ENUM(NotificationType, int32_t, Test_Notification = -1, None = 0, SupplyIsAvailable = 1,
                     Absent_Day_1 = 9, Absent_Day_3 = 10, Absent_Day_7 = 11);
  static constexpr const char* GAME_CHANNEL_ID = "GAME_CHANNEL_ID";
  static constexpr const char* FIRST_ENTRANCE_PREFS_KEY = "LocalNotificationWrapper_FirstEntrance";
  static constexpr int MIN_NOTIF_HOUR = 7, MAX_NOTIF_HOUR = 23;

  // Called at the end of the start-up. The notifications are scheduled in the frame after the first call.
  void Init();
  const std::optional<engine::DateTime>& FirstEntranceDateTime() const { return _firstEntrance; }  // empty before Init
  static engine::DateTime CurrentDateTime() { return engine::Time::LocalNow(); }

  void RescheduleNotifications();
  void ScheduleTextNotification();  // schedules a test notification, for administrators

  void OnStart() override { RescheduleNotifications(); }

 private:
  static void AskForPermission();
  void ProcessEntrancesDates();
  void Schedule_SupplyIsAvailable();
  void Schedule_Absent_Notification(NotificationType type, int days);

  std::optional<engine::DateTime> _firstEntrance;
  std::map<NotificationType, int> _textVariants;
};
