#pragma once

#include <string>

#include "game/core/diagnostics/ErrorInfo.h"
#include "game/net/protocol/ClanProtocol.h"

// What a clan may be called, and what each rank may do. The client's buttons and the servers go by the same.
namespace ClanRules {

// Lengths in UTF-16 units, both ends included.
constexpr size_t kMinNameLength = 3, kMaxNameLength = 16, kMinTagLength = 3, kMaxTagLength = 4,
                 kMinDescriptionLength = 10, kMaxDescriptionLength = 260;

// NONE for one that is well formed.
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
  return wanted != Rank::Owner && own >= member && (own == Rank::Owner || (own == Rank::Admin && wanted < Rank::Admin));
}

}  // namespace ClanRules
