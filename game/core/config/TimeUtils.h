#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Time.h"

namespace engine {
class LocalisedText;
}

// Formats durations for the player, and reads and writes dates in the servers' format. All durations are in seconds.
namespace TimeUtils {

// --- "5 min": the duration, rounded to its largest unit. The functions for white text use other localisation terms.
std::string GetTimeTranslationStr(int64_t duration);
std::string GetTimeTranslationStrShort(int64_t duration);
std::string GetTimeTranslationStrWhiteColor(int64_t duration);
void SetTimeLocalization(float duration, engine::LocalisedText& label);
void SetTimeLocalizationWhite(float duration, engine::LocalisedText& label);
// The parts of the texts above: a localisation term, and the number that replaces its "{[VALUE]}".
struct TimeTranslationData {
  int value = 0;
  std::string term;
};
TimeTranslationData GetTimeTranslationData(float duration);
TimeTranslationData GetTimeTranslationDataShort(float duration);
TimeTranslationData GetTimeTranslationDataWhiteColor(float duration);

// --- Other formats
void SetTimeAgoLocalization(double duration, engine::LocalisedText& label);  // "5 min ago"
// Hours, minutes and seconds; for durations below a day.
void SetTimeLocalizationLongFormat(int64_t duration, engine::LocalisedText& label);
std::string GetShortTimeLocalization(float duration);      // for durations below a day: the two largest units
std::string GetStockTimeTranslationStr(float duration);    // all units, beginning with the largest one that is not 0
std::string Get_HH_MM_SS_FormattedTime(int64_t duration);  // "01:02:03", "26:05:07"
std::string FormattedTime(int64_t duration);               // "03", "02:03", "01:02:03"

// --- "2024-03-05 07:08:09", the servers' format
std::string CustomDateTimeToString(const engine::DateTime& dateTime);
// Reads the first date in the text. If there is none, returns true and sets the start of 1970. If the date or the time
// of day is invalid, returns false and also sets the start of 1970.
bool CustomTryParseDateTime(std::string_view text, engine::DateTime& dateTime);
int64_t ReadUnixDate(std::string_view text);  // in seconds since 1970

}  // namespace TimeUtils
