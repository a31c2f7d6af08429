/*
 * Checks clan texts by their length in UTF-16 units. Names and tags must then also match a
 * pattern, and each of the two failures has its own error code.
 */
#include "game/records/ClanRules.h"

#include "engine/text/Unicode.h"

using namespace engine;
using Code = ErrorInfo::CODE;

namespace ClanRules {

Code CheckName(const std::string& name) {
  // Spaces are allowed characters, so a name of three spaces matches kWhole; only kBlank rejects
  // it.
  static const Regex kWhole(R"(\A[a-zA-Zа-яА-Я0-9’\-_ ]{3,}\z)"), kBlank(R"(\A\s*\z)");
  if (const size_t length = CountUtf16(name); length < kMinNameLength || length > kMaxNameLength) {
    return Code::CLAN_NAME_LENGTH;
  }
  return kWhole.Matches(name) && !kBlank.Matches(name) ? Code::NONE : Code::CLAN_NAME;
}

Code CheckTag(const std::string& tag) {
  // The set has no space, so "AB 1" fails and no blank test is needed.
  static const Regex kWhole(R"(\A[a-zA-Zа-яА-Я0-9’\-_]{3,}\z)");
  if (const size_t length = CountUtf16(tag); length < kMinTagLength || length > kMaxTagLength) {
    return Code::CLAN_TAG_LENGTH;
  }
  return kWhole.Matches(tag) ? Code::NONE : Code::CLAN_TAG;
}

bool IsDescription(const std::string& text) {
  const size_t length = CountUtf16(text);
  return length >= kMinDescriptionLength && length <= kMaxDescriptionLength;
}

}  // namespace ClanRules
