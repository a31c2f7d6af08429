/*
 * Turns durations in seconds into localised text or clock notation, and converts dates to and from
 * the servers' text format. The "largest unit" functions go through InLargestUnit, which picks a
 * unit and a term; the result is then either translated to a string or set on a label. The other
 * formats split the duration with Parts, which truncates, so they show whole elapsed units where
 * the first group rounds. Date reading is separate: it searches a text for the fixed pattern,
 * checks the calendar, and reports an impossible date through ExceptionAnalytic. Nothing here
 * keeps state between calls.
 */
#include "game/core/config/TimeUtils.h"

#include <algorithm>
#include <chrono>
#include <cmath>

#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Text.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"

using namespace engine;

namespace {

constexpr int kSecondsPerMinute = 60, kSecondsPerHour = 3600, kSecondsPerDay = 86400;
constexpr int kLongTimeAgo = 30 * kSecondsPerDay;

// A duration, split into the units of a clock.
struct Parts {
  // Each part is what remains after the larger units are taken out: 93784 gives 1 day, 2 hours, 3
  // minutes and 4 seconds. Callers that show no days must compute the total hours themselves,
  // because hours restarts at 0 after 23. A negative duration gives negative parts.
  explicit Parts(int64_t duration)
      : days(duration / kSecondsPerDay),
        hours(duration / kSecondsPerHour % 24),
        minutes(duration / kSecondsPerMinute % 60),
        seconds(duration % 60) {}
  int64_t days, hours, minutes, seconds;
};

std::string Term(std::string_view key) {
  return "Timers/" + std::string(key);
}

// The ending selects a variant of the term, such as "txtDurationInMin" + "Sh", so each variant
// needs a term for all four units.
TimeUtils::TimeTranslationData InLargestUnit(float duration, std::string_view ending) {
  struct Unit {
    int seconds;
    const char* key;
  };
  static constexpr Unit kUnits[] = {{kSecondsPerDay, "txtDurationInDays"},
                                    {kSecondsPerHour, "txtDurationInHours"},
                                    {kSecondsPerMinute, "txtDurationInMin"},
                                    {1, "txtDurationInSec"}};
  // The unit is chosen before rounding: 5400 seconds or more count in hours, but 3599 is still
  // below an hour and becomes 60 minutes, not 1 hour. The last unit is 1 second, which ends the
  // loop for zero and negative durations too.
  const Unit* unit = kUnits;
  while (unit->seconds > 1 && duration < static_cast<float>(unit->seconds)) ++unit;
  return {RoundToInt(duration / static_cast<float>(unit->seconds)), Term(unit->key).append(ending)};
}

// Returns the localisation term for the number. Only days have a separate term for the singular.
std::string TermFor(const TimeUtils::TimeTranslationData& data) {
  // The test uses the rounded value, so 100000 seconds (1.16 days) also takes the singular. The
  // short form of days has no singular and keeps its term.
  if (data.value != 1) return data.term;
  if (data.term == "Timers/txtDurationInDays") return "Timers/txtDurationInOneDay";
  return data.term == "Timers/txtDurationInDaysWhite" ? "Timers/txtDurationInOneDayWhite" : data.term;
}

std::string Translate(const TimeUtils::TimeTranslationData& data) {
  return Localisation::Translate(TermFor(data), {{"VALUE", ToText(data.value)}});
}

// Gives the label the term and its parameter instead of finished text, unlike Translate.
void Show(const TimeUtils::TimeTranslationData& data, LocalisedText& label) {
  label.SetTerm(TermFor(data));
  label.SetParameter("VALUE", ToText(data.value));
}

// Pads to at least two digits and cuts nothing off: 5 becomes "05", 123 stays "123".
std::string TwoDigits(int64_t number) {
  return Format("{0:00}", number);
}

// Checks the day against the month and leap years, so 2023-02-29 fails. Only upper limits are
// tested for the time of day, which is enough for numbers read from digits.
bool Exists(const DateTime& time) {
  return (std::chrono::year(time.year) / time.month / time.day).ok() && time.hour < 24 && time.minute < 60 &&
         time.second < 60;
}

}  // namespace

namespace TimeUtils {

TimeTranslationData GetTimeTranslationData(float duration) {
  return InLargestUnit(duration, "");
}
TimeTranslationData GetTimeTranslationDataShort(float duration) {
  return InLargestUnit(duration, "Sh");
}
TimeTranslationData GetTimeTranslationDataWhiteColor(float duration) {
  return InLargestUnit(duration, "White");
}

// A float holds whole seconds exactly only up to 16777216, about 194 days. Beyond that the result
// is in days, where the lost seconds hardly matter.
std::string GetTimeTranslationStr(int64_t duration) {
  return Translate(GetTimeTranslationData(static_cast<float>(duration)));
}
std::string GetTimeTranslationStrShort(int64_t duration) {
  return Translate(GetTimeTranslationDataShort(static_cast<float>(duration)));
}
std::string GetTimeTranslationStrWhiteColor(int64_t duration) {
  return Translate(GetTimeTranslationDataWhiteColor(static_cast<float>(duration)));
}

void SetTimeLocalization(float duration, LocalisedText& label) {
  Show(GetTimeTranslationData(duration), label);
}
void SetTimeLocalizationWhite(float duration, LocalisedText& label) {
  Show(GetTimeTranslationDataWhiteColor(duration), label);
}

// Seconds and minutes are rounded, while hours and days are truncated and followed by the next
// smaller unit. So 3599 shows 60 minutes, and 7500 shows 2 hours and 5 minutes. A negative
// duration counts as right now, and exactly 30 days still shows as days.
void SetTimeAgoLocalization(double duration, LocalisedText& label) {
  const auto show = [&](const char* key, std::initializer_list<std::pair<const char*, int64_t>> parameters) {
    label.SetTerm(Term(key));
    for (const auto& [name, value] : parameters) label.SetParameter(name, ToText(value));
  };
  const Parts parts(static_cast<int64_t>(duration));
  if (duration < 30) {
    show("txtDurationRightNow", {});
  } else if (duration < kSecondsPerMinute) {
    show("txtDurationInSecAgo", {{"S", std::llrint(duration)}});
  } else if (duration < kSecondsPerHour) {
    show("txtDurationInMoreMinAgo", {{"M", std::llrint(duration / kSecondsPerMinute)}});
  } else if (duration < kSecondsPerDay) {
    show("txtDurationInMoreHoursAgo", {{"H", parts.hours}, {"M", parts.minutes}});
  } else if (duration > kLongTimeAgo) {
    show("txtDurationALongTimeAgo", {});
  } else if (parts.days == 1) {
    show("txtDurationInOneDayAgo", {{"H", parts.hours}});
  } else {
    show("txtDurationInMoreDayAgo", {{"D", parts.days}, {"H", parts.hours}});
  }
}

// Hours come from Parts, so whole days are dropped: 90000 seconds would show 01:00:00.
void SetTimeLocalizationLongFormat(int64_t duration, LocalisedText& label) {
  const Parts parts(duration);
  label.SetTerm(Term("txtDurationLongFormat"));
  label.SetParameter("H", TwoDigits(parts.hours));
  label.SetParameter("M", TwoDigits(parts.minutes));
  label.SetParameter("S", TwoDigits(parts.seconds));
}

std::string GetShortTimeLocalization(float duration) {
  const Parts parts(static_cast<int64_t>(duration));
  // Seconds on their own are not padded (7 gives "7"), but beside minutes they are (65 gives "01"
  // and "05").
  if (duration < kSecondsPerMinute)
    return Localisation::Translate(Term("txtShortTimeLessMinute"), {{"S", ToText(parts.seconds)}});
  const std::string minutes = TwoDigits(parts.minutes);
  if (duration < kSecondsPerHour)
    return Localisation::Translate(Term("txtShortTimeLessHour"), {{"M", minutes}, {"S", TwoDigits(parts.seconds)}});
  return Localisation::Translate(Term("txtShortTimeBiggerThanHour"), {{"H", TwoDigits(parts.hours)}, {"M", minutes}});
}

// The translated text is itself the format string, so the order of the arguments is a contract
// with the translations. Hours are the total, not parts.hours: 93784 seconds pass 26, 3 and 4.
std::string GetStockTimeTranslationStr(float duration) {
  const auto seconds = static_cast<int64_t>(duration);
  const Parts parts(seconds);
  if (duration < kSecondsPerMinute)
    return Format(Localisation::Translate(Term("txtDurationInSecStock")), parts.seconds);
  if (duration < kSecondsPerHour)
    return Format(Localisation::Translate(Term("txtDurationInMoreMinStock")), parts.minutes, parts.seconds);
  return Format(Localisation::Translate(Term("txtDurationInMoreHoursStock")), seconds / kSecondsPerHour, parts.minutes,
                parts.seconds);
}

// Uses the total hours, so a duration over a day keeps counting: 93907 gives "26:05:07".
std::string Get_HH_MM_SS_FormattedTime(int64_t duration) {
  const Parts parts(duration);
  return Format("{0:00}:{1:00}:{2:00}", duration / kSecondsPerHour, parts.minutes, parts.seconds);
}

std::string FormattedTime(int64_t duration) {
  const Parts parts(duration);
  if (duration < kSecondsPerMinute) return TwoDigits(parts.seconds);
  if (duration < kSecondsPerHour) return Format("{0:00}:{1:00}", parts.minutes, parts.seconds);
  return Get_HH_MM_SS_FormattedTime(duration);
}

// The zero padding gives the exact layout that CustomTryParseDateTime searches for, so its output
// can be read back.
std::string CustomDateTimeToString(const DateTime& time) {
  return Format("{0:0000}-{1:00}-{2:00} {3:00}:{4:00}:{5:00}", time.year, time.month, time.day, time.hour, time.minute,
                time.second);
}

bool CustomTryParseDateTime(std::string_view text, DateTime& dateTime) {
  constexpr std::string_view kDateFormat = "0000-00-00 00:00:00";
  // A '0' in the pattern stands for any digit; every other character must match itself.
  const auto fits = [](char form, char c) { return form == '0' ? c >= '0' && c <= '9' : c == form; };
  // Finds the first place where all 19 characters fit, so text before and after the date is
  // ignored. A different separator, such as a "T" before the time, counts as no date.
  const auto found = std::search(text.begin(), text.end(), kDateFormat.begin(), kDateFormat.end(),
                                 [&](char c, char form) { return fits(form, c); });
  // Set before the first return, so that both early exits leave the default value and not the
  // caller's old one.
  dateTime = DateTime();
  if (found == text.end()) return true;

  const std::string_view date(found, found + kDateFormat.size());
  // Needs no check of the characters, because the search has already matched a digit at each
  // position read.
  const auto number = [&](size_t from, size_t digits) {
    int value = 0;
    for (const char digit : date.substr(from, digits)) value = value * 10 + (digit - '0');
    return value;
  };
  // If there is no date, the servers send "0000-00-00". Year, month and day are raised to 1, because 0 is invalid.
  const DateTime read{std::max(number(0, 4), 1),
                      std::max(number(5, 2), 1),
                      std::max(number(8, 2), 1),
                      number(11, 2),
                      number(14, 2),
                      number(17, 2)};
  // Catches text that has the right shape but names no real date or time, such as month 13 or hour
  // 24. "0000-00-00 00:00:00" passes, since it was raised to 0001-01-01.
  if (!Exists(read)) {
    ExceptionAnalytic::Instance().AddException("All parsing methods were failed! MinValue will be used! Input={0}",
                                               text);
    return false;
  }
  dateTime = read;
  return true;
}

// Ignores whether parsing succeeded: a missing or invalid date gives 0. The servers' "0000-00-00"
// gives a negative number instead, as it is read as year 1.
int64_t ReadUnixDate(std::string_view text) {
  DateTime date;
  CustomTryParseDateTime(text, date);
  return date.ToUnixMilliseconds() / 1000;
}

}  // namespace TimeUtils
