#pragma once

#include <string>

#include "game/core/diagnostics/ErrorInfo.h"
#include "game/net/protocol/ClanProtocol.h"

// Rules for the names of clans, their requirements, and the permissions of each rank. The client and the servers share
// them.
namespace ClanRules {

// In UTF-16 units, inclusive.
constexpr size_t kMinNameLength = 3, kMaxNameLength = 16, kMinTagLength = 3, kMaxTagLength = 4,
                 kMinDescriptionLength = 10, kMaxDescriptionLength = 260;

// The highest requirements that a clan can set for new members.
constexpr int kMaxRequiredLevel = 30, kMaxRequiredTrophies = 500'000;

// Return NONE if the text is valid.
ErrorInfo::CODE CheckName(const std::string& name);
ErrorInfo::CODE CheckTag(const std::string& tag);
bool IsDescription(const std::string& text);

using Rank = MemberAccessLevel;
constexpr bool CanHandleRequests(Rank own) {
  return own > Rank::User;
}
constexpr bool CanChangeNameOrTag(Rank own) {
  return own > Rank::Moder;
}
constexpr bool CanChangeAccess(Rank own) {
  return own == Rank::Owner;
}
constexpr bool CanRemove(Rank own, Rank member) {
  return own > Rank::Moder && own > member;
}
constexpr bool CanChangeRank(Rank own, Rank member, Rank wanted) {
  return wanted < Rank::Owner && own >= member && (own == Rank::Owner || (own == Rank::Admin && wanted < Rank::Admin));
}

}  // namespace ClanRules
