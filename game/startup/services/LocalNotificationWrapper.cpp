/*
 * Schedules the notifications that bring players back: one for a supply chest that finishes
 * unlocking, and reminders after days of absence. Init counts the text variants of the reminders,
 * asks for permission, creates the channel and determines the date of the first start.
 * RescheduleNotifications then replaces everything that is pending. Init has to come first,
 * because without its counts only the first variant of each reminder would be used.
 */
#include "game/startup/services/LocalNotificationWrapper.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Math.h"
#include "engine/device/Notifications.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Localisation.h"
#include "game/core/config/TimeUtils.h"
#include "game/platform/PermissionsManager.h"
#include "game/profile/items/Chests.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/startup/texts/LocalizationHelper.h"

using namespace engine;
using LocalizationHelper::LocalNotifTerm;
using TimeUtils::CustomDateTimeToString;

namespace {

using Type = LocalNotificationWrapper::NotificationType;

constexpr int64_t kSecondsPerMinute = 60, kSecondsPerHour = 60 * kSecondsPerMinute,
                  kSecondsPerDay = 24 * kSecondsPerHour;
// Init and RescheduleNotifications both go through this table, so a new reminder needs an entry
// here and texts under its type's name.
constexpr std::pair<Type, int> kAbsentDays[] = {
    {Type::Absent_Day_1, 1}, {Type::Absent_Day_3, 3}, {Type::Absent_Day_7, 7}};

// Goes through Unix milliseconds, so that a sum past midnight or the end of a month gives the
// right date. Fractions are kept to the millisecond: 1.5 seconds adds 1500.
DateTime AddSeconds(const DateTime& time, double seconds) {
  return DateTime::FromUnixMilliseconds(time.ToUnixMilliseconds() + std::llround(seconds * 1000));
}

// The first hour is included and the last is not: a time at exactly MAX_NOTIF_HOUR is already too
// late.
bool IsDaytime(const DateTime& time) {
  return time.hour >= LocalNotificationWrapper::MIN_NOTIF_HOUR && time.hour < LocalNotificationWrapper::MAX_NOTIF_HOUR;
}

// Returns the seconds from `now` until the reminder to a player who has been absent for `days`. If `now` is in the
// daytime, the reminder comes shortly before the same time of day, otherwise in the evening.
int64_t AbsentDelay(const DateTime& now, int days) {
  // For one day this is 86400 - 300 = 86100 seconds, or 23 hours and 55 minutes.
  if (IsDaytime(now)) return days * kSecondsPerDay - 5 * kSecondsPerMinute;
  // The two hours move a late evening on to the next date. At 23:00 the sum is 01:00 tomorrow, so
  // the one-day reminder comes at 20:00 tomorrow, 21 hours later, and not at an hour that has
  // passed. At 03:00 the date stays the same, and the delay is 17 hours.
  const DateTime day = AddSeconds(now, 2 * kSecondsPerHour);
  const DateTime evening{.year = day.year, .month = day.month, .day = day.day, .hour = 20};
  return (evening.ToUnixMilliseconds() - now.ToUnixMilliseconds()) / 1000 + (days > 1 ? days * kSecondsPerDay : 0);
}

// Returns an empty text for an unknown term, which Schedule_Absent_Notification takes as a sign
// not to schedule.
std::string TextOf(const std::string& term) {
  return Localisation::HasTerm(term) ? Localisation::Translate(term) : "";
}

// The number of the type serves as the id, so notifications of one type share an id.
void Schedule(Type type, std::string title, std::string message, int64_t delaySeconds) {
  LocalNotifications::Get().Schedule({.id = static_cast<int>(type),
                                      .title = std::move(title),
                                      .text = std::move(message),
                                      .channel = LocalNotificationWrapper::GAME_CHANNEL_ID,
                                      .delaySeconds = delaySeconds});
}

}  // namespace

void LocalNotificationWrapper::Init() {
  const std::string now = CustomDateTimeToString(CurrentDateTime());
  Log::Info("[LocalNotificationWrapper.Init] CurrentDateTime={0}, DateTime.Now={1}", now, now);
  const std::vector<std::string> terms = Localisation::Terms();
  for (const auto& [type, days] : kAbsentDays) {
    // Only the number of matching titles is kept, so the variants of a type must be numbered from
    // 0 without gaps. Three titles stand for the endings 0, 1 and 2, and each needs a message with
    // the same ending.
    const std::string title = Format("{0}{1}_title_", LocalNotifTerm, type);
    _textVariants[type] = static_cast<int>(
        std::ranges::count_if(terms, [&](const std::string& term) { return term.find(title) != std::string::npos; }));
  }

  if (LocalNotifications::IsAvailable()) AskForPermission();
  // Schedule sends its notifications to this channel, so it is created before any of them.
  LocalNotifications::Get().CreateChannel(GAME_CHANNEL_ID, "Game", "Game Notifications");
  ProcessEntrancesDates();
}

// Does not wait for the player's answer. The system suppresses notifications without permission.
void LocalNotificationWrapper::AskForPermission() {
  PermissionsManager& permissions = PermissionsManager::Instance();
  if (PermissionsManager::IsPermissionGranted(PermissionsManager::POST_NOTIFICATIONS)) {
    return Log::Info("[LocalNotificationWrapper.Init] POST_NOTIFICATIONS permission is granted");
  }
  if (!permissions.CanRequestPostNotificationsPermissionForThisSession()) {
    return Log::Error(
        "[LocalNotificationWrapper.Init] POST_NOTIFICATIONS permission hasn't been granted and we can't request it one "
        "more time in this session!");
  }
  Log::Info(
      "[LocalNotificationWrapper.Init] POST_NOTIFICATIONS permission hasn't been granted, so an attempt to request it "
      "will be made");
  permissions.RequestPostNotificationsPermissionIfNeeded();
}

void LocalNotificationWrapper::ProcessEntrancesDates() {
  _firstEntrance = CurrentDateTime();
  if (!Preferences::Has(FIRST_ENTRANCE_PREFS_KEY)) {
    const std::string date = CustomDateTimeToString(*_firstEntrance);
    Preferences::SetString(FIRST_ENTRANCE_PREFS_KEY, date);
    return Log::Info("[LocalNotificationWrapper.ProcessEntrancesDates] has no key for first entrance. date={0}", date);
  }
  const std::string stored = Preferences::GetString(FIRST_ENTRANCE_PREFS_KEY);
  // If the stored text cannot be parsed, the current time set above remains in _firstEntrance, and
  // the stored text is not replaced.
  if (DateTime date; TimeUtils::CustomTryParseDateTime(stored, date)) _firstEntrance = date;
  Log::Info(
      "[LocalNotificationWrapper.ProcessEntrancesDates] has key for first entrance. key value={0}, parsedDate={1}",
      stored, CustomDateTimeToString(*_firstEntrance));
}

// The delays count from now, so each call pushes the absence reminders further into the future.
// They appear only if no later call comes in time.
void LocalNotificationWrapper::RescheduleNotifications() {
  Log::Info("[LocalNotificationWrapper.RescheduleNotifications]");
  // The cancelling happens in the argument of this log call. Without the line, old notifications
  // would stay pending beside the new ones.
  Log::Info("[LocalNotificationWrapper.CancelAllLocalNotifications] count={0}", LocalNotifications::Get().CancelAll());
  Schedule_SupplyIsAvailable();
  for (const auto& [type, days] : kAbsentDays) Schedule_Absent_Notification(type, days);
}

void LocalNotificationWrapper::Schedule_SupplyIsAvailable() {
  const auto& chests = Inventory::Instance().Chests();
  const auto supply = std::ranges::find_if(chests, [](const auto& chest) { return chest->Type == ChestType::SUPPLY; });
  // A chest that is not being unlocked has no finishing time to announce.
  if (supply == chests.end() || !(*supply)->IsUnlockingInProgress()) return;

  const float secondsLeft = (*supply)->UnlockingTotalSecLeft();
  const DateTime fireTime = AddSeconds(CurrentDateTime(), secondsLeft);
  // A notification that would fall outside the daytime is dropped, not moved to the morning.
  if (!IsDaytime(fireTime)) {
    return Log::Info(
        "[LocalNotificationWrapper.Schedule_SupplyIsAvailable] Wrong SupplyIsAvailable notification time. Notification "
        "will not be scheduled! fireTime={0}, MIN_NOTIF_HOUR={1}, MAX_NOTIF_HOUR={2}",
        CustomDateTimeToString(fireTime), MIN_NOTIF_HOUR, MAX_NOTIF_HOUR);
  }
  const std::string title = TextOf(Format("{0}{1}_title", LocalNotifTerm, Type::SupplyIsAvailable));
  const std::string message = TextOf(Format("{0}{1}_msg", LocalNotifTerm, Type::SupplyIsAvailable));
  // Rounded up, so that the notification does not come before the chest is ready: 90.2 seconds
  // become 91.
  const auto delay = static_cast<int64_t>(std::ceil(secondsLeft));
  Log::Info(
      "[LocalNotificationWrapper.Schedule_SupplyIsAvailable] title={0}, msg={1}, delayFireSec={2}, fireTime={3}, "
      "supplyChest.UnlockingTotalSecLeft={4}",
      title, message, delay, CustomDateTimeToString(fireTime), secondsLeft);
  Schedule(Type::SupplyIsAvailable, title, message, delay);
}

void LocalNotificationWrapper::Schedule_Absent_Notification(Type type, int days) {
  const DateTime now = CurrentDateTime();
  const int64_t delay = AbsentDelay(now, days);
  const std::string fireTime = CustomDateTimeToString(AddSeconds(now, static_cast<double>(delay)));
  // The upper bound is at least 1, so that the range is not empty when Init counted no titles. The
  // check for missing texts below then decides.
  const int variant = Random::Range(0, std::max(_textVariants[type], 1));
  const std::string title = TextOf(Format("{0}{1}_title_{2}", LocalNotifTerm, type, variant));
  const std::string message = TextOf(Format("{0}{1}_msg_{2}", LocalNotifTerm, type, variant));
  // A reminder needs both texts, so a variant with a title but no message is skipped too.
  if (title.empty() || message.empty()) {
    return Log::Error(
        "[LocalNotificationWrapper.Schedule_Absent_Notification] Title or message text is null or empty so "
        "notification will not be scheduled! nt={0}, delaySec={1},fireDateTime={2}",
        type, delay, fireTime);
  }
  Log::Info(
      "[LocalNotificationWrapper.Schedule_Absent_Notification] nt={0}, title={1}, msg={2}, delaySec={3}, "
      "fireDateTime={4}",
      type, title, message, delay, fireTime);
  Schedule(type, title, message, delay);
}

void LocalNotificationWrapper::ScheduleTextNotification() {
  constexpr int kDelaySeconds = 15;
  // Only admins can trigger the test notification. For others the call does nothing.
  if (!LocalUser::Permission().Admin) return;
  Schedule(Type::Test_Notification, "Test notification title", "Test notification message", kDelaySeconds);
}
