#pragma once

#include <string>
#include <string_view>

#include "engine/base/Enum.h"
#include "game/net/protocol/ClanProtocol.h"

class Clan;
class ClanMember;

// The result of a clan action.
ENGINE_ENUM(ClanRequestState, int32_t, OK, NotEnoughMoney, NotEnoughUserLevel, NotEnoughUserTropies, InvalidName,
            InvalidNameLength, NameAlreadyExists, InvalidTag, InvalidTagLength, TagAlredyExists, InvalidDesc,
            InvalidDescLength, WrongClanAccessType, ClanIsClosed, ClanIsFull, UserIsNotFounder,
            UserHaveAlreadyCreatedOneClan, UserIsInClanNow, UnknownError);

// The player's rights in clans. The servers apply the same rules (ClanRules).
namespace ClanUtils {

// Return the next higher or lower rank of a member, or None if there is none.
MemberAccessLevel GetNextAccessLevel(MemberAccessLevel level);
MemberAccessLevel GetPrevAccessLevel(MemberAccessLevel level);

// All return false for a null member.
bool CanMemberHandleRequests(const ClanMember* member);
bool CanMemberChangeClanNameOrTag(const ClanMember* member);
bool CanMemberChangeClanAccessRules(const ClanMember* member);
bool CanLocalUserRemoveMember(const ClanMember& member);
bool CanLocalUserChangeMemberAccessLevel(const ClanMember& member, MemberAccessLevel newLevel);

// Returns OK if the player may join, or send a request to join. The founder may always return.
ClanRequestState CanLocalUserEnterTheClan(const Clan* clan);

ClanRequestState IsValidName(const std::string& name);
ClanRequestState IsValidTag(const std::string& tag);
ClanRequestState IsValidDesc(const std::string& desc);
// Return the forbidden characters in the text, in the same order.
std::string GetNotValidCharacters(const std::string& name);
std::string GetNotValidTagCharacters(const std::string& tag);

ClanRequestState ConvertErrorCodeToClanRequestState(int code);

std::string_view AccessTypeToSpriteName(ClanAccessType type);
std::string AccessTypeToLocTerm(ClanAccessType type);
std::string_view EntryTerm(const Clan& clan);  // the label of the button that joins the clan

}  // namespace ClanUtils
