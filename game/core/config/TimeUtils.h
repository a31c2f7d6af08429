#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Time.h"

namespace engine {
class LocalisedText;
}

// Durations as texts for the player, and dates as the servers write them. All durations are in seconds.
namespace TimeUtils {

// --- "5 min": the largest unit that the duration fills, rounded. The white style brings its own colours.
std::string GetTimeTranslationStr(int64_t duration);
std::string GetTimeTranslationStrShort(int64_t duration);
std::string GetTimeTranslationStrWhiteColor(int64_t duration);
void SetTimeLocalization(float duration, engine::LocalisedText& label);
void SetTimeLocalizationWhite(float duration, engine::LocalisedText& label);
// How the texts above come about: a term and the number that replaces its "{[VALUE]}".
struct TimeTranslationData {
  int value = 0;
  std::string term;
};
TimeTranslationData GetTimeTranslationData(float duration);
TimeTranslationData GetTimeTranslationDataShort(float duration);
TimeTranslationData GetTimeTranslationDataWhiteColor(float duration);

// --- other forms
void SetTimeAgoLocalization(double duration, engine::LocalisedText& label);          // "5 min ago"
void SetTimeLocalizationLongFormat(int64_t duration, engine::LocalisedText& label);  // all three units below a day
std::string GetShortTimeLocalization(float duration);                                // the two largest units
std::string GetStockTimeTranslationStr(float duration);                              // all units that it fills
std::string Get_HH_MM_SS_FormattedTime(int64_t duration);                            // "01:02:03", "26:05:07"
std::string FormattedTime(int64_t duration);                                         // "03", "02:03", "01:02:03"

// --- "2024-03-05 07:08:09", the servers' form
std::string CustomDateTimeToString(const engine::DateTime& dateTime);
// Finds the first date anywhere in the text. A text without one is the start of 1970. False, and the same result, for a
// day or a time that does not exist.
bool CustomTryParseDateTime(std::string_view text, engine::DateTime& dateTime);
int64_t ReadUnixDate(std::string_view text);  // the same in seconds since 1970

}  // namespace TimeUtils
