#pragma once

#include <string>
#include <string_view>

#include "engine/base/Enum.h"
#include "game/net/protocol/ClanProtocol.h"

class Clan;
class ClanMember;

// What a clan action led to.
ENGINE_ENUM(ClanRequestState, int32_t, OK, NotEnoughMoney, NotEnoughUserLevel, NotEnoughUserTropies, InvalidName,
            InvalidNameLength, NameAlreadyExists, InvalidTag, InvalidTagLength, TagAlredyExists, InvalidDesc,
            InvalidDescLength, WrongClanAccessType, ClanIsClosed, ClanIsFull, UserIsNotFounder,
            UserHaveAlreadyCreatedOneClan, UserIsInClanNow, UnknownError);

// What the player may do in and with clans, by the rules that the servers go by too.
namespace ClanUtils {

// None beyond either end. Nobody is made a visitor.
MemberAccessLevel GetNextAccessLevel(MemberAccessLevel level);
MemberAccessLevel GetPrevAccessLevel(MemberAccessLevel level);

// All are false for a missing member.
bool CanMemberHandleRequests(const ClanMember* member);
bool CanMemberChangeClanNameOrTag(const ClanMember* member);
bool CanMemberChangeClanAccessRules(const ClanMember* member);
bool CanLocalUserRemoveMember(const ClanMember& member);
bool CanLocalUserChangeMemberAccessLevel(const ClanMember& member, MemberAccessLevel newLevel);

// OK where he may go in, or ask to. The rules of a clan do not hold for its founder.
ClanRequestState CanLocalUserEnterTheClan(const Clan* clan);

ClanRequestState IsValidName(const std::string& name);
ClanRequestState IsValidTag(const std::string& tag);
ClanRequestState IsValidDesc(const std::string& desc);
// What must not stand in them, in order.
std::string GetNotValidCharacters(const std::string& name);
std::string GetNotValidTagCharacters(const std::string& tag);

ClanRequestState ConvertErrorCodeToClanRequestState(int code);

std::string_view AccessTypeToSpriteName(ClanAccessType type);
std::string AccessTypeToLocTerm(ClanAccessType type);
std::string_view EntryTerm(const Clan& clan);  // on the button that leads into it

}  // namespace ClanUtils
