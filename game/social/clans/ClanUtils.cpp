#include "game/social/clans/ClanUtils.h"

#include "engine/base/Log.h"
#include "engine/text/Unicode.h"
#include "game/core/config/Configuration.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/ClanRules.h"
#include "game/social/ClanExtended.h"
#include "game/social/LocalUserClan.h"

using namespace engine;
using enum ClanRequestState;
using Rank = MemberAccessLevel;

namespace {

Rank RankOf(const ClanMember* member) {
  return member ? member->MemberAccessLevel() : Rank::None;
}
Rank OwnRank() {
  return RankOf(LocalUserClan::ClanMember());
}

std::string Collect(const Regex& unwanted, const std::string& text) {
  std::string found;
  for (const Regex::Match& match : unwanted.FindAll(text)) found += match.text;
  return found;
}

}  // namespace

namespace ClanUtils {

Rank GetNextAccessLevel(Rank level) {
  return level < Rank::Owner ? static_cast<Rank>(static_cast<int>(level) + 1) : Rank::None;
}

Rank GetPrevAccessLevel(Rank level) {
  return level > Rank::User ? static_cast<Rank>(static_cast<int>(level) - 1) : Rank::None;
}

bool CanMemberHandleRequests(const ClanMember* member) {
  return ClanRules::CanHandleRequests(RankOf(member));
}
bool CanMemberChangeClanNameOrTag(const ClanMember* member) {
  return ClanRules::CanChangeNameOrTag(RankOf(member));
}
bool CanMemberChangeClanAccessRules(const ClanMember* member) {
  return ClanRules::CanChangeAccess(RankOf(member));
}
bool CanLocalUserRemoveMember(const ClanMember& member) {
  return ClanRules::CanRemove(OwnRank(), member.MemberAccessLevel());
}
bool CanLocalUserChangeMemberAccessLevel(const ClanMember& member, Rank newLevel) {
  return ClanRules::CanChangeRank(OwnRank(), member.MemberAccessLevel(), newLevel);
}

ClanRequestState CanLocalUserEnterTheClan(const Clan* clan) {
  if (!clan) return UnknownError;
  if (LocalUserClan::Clan()) return UserIsInClanNow;
  if (clan->FounderID == LocalUser::UserID()) return OK;
  if (clan->ClanAccessType == ClanAccessType::Disable) return ClanIsClosed;
  if (clan->IsFull()) return ClanIsFull;
  const int neededLevel = std::max(Configuration::MinLevelToEnterClan, clan->MinUserLevelToEnterClan);
  if (LocalUser::Level() < neededLevel) return NotEnoughUserLevel;
  return LocalUser::Trophies() < clan->MinUserTropiesToEnterClan ? NotEnoughUserTropies : OK;
}

ClanRequestState IsValidName(const std::string& name) {
  return ConvertErrorCodeToClanRequestState(static_cast<int>(ClanRules::CheckName(name)));
}
ClanRequestState IsValidTag(const std::string& tag) {
  return ConvertErrorCodeToClanRequestState(static_cast<int>(ClanRules::CheckTag(tag)));
}
ClanRequestState IsValidDesc(const std::string& desc) {
  return ClanRules::IsDescription(desc) ? OK : InvalidDescLength;
}

std::string GetNotValidCharacters(const std::string& name) {
  static const Regex unwanted(R"([^a-zA-Zа-яА-Я0-9’\-_ ]+)");
  return Collect(unwanted, name);
}
std::string GetNotValidTagCharacters(const std::string& tag) {
  static const Regex unwanted(R"([^a-zA-Zа-яА-Я0-9’\-_]+)");
  return Collect(unwanted, tag);
}

ClanRequestState ConvertErrorCodeToClanRequestState(int code) {
  switch (static_cast<ErrorInfo::CODE>(code)) {
    case ErrorInfo::CODE::NONE:
      return OK;
    case ErrorInfo::CODE::MISSING_MONEY:
      return NotEnoughMoney;
    case ErrorInfo::CODE::CLAN_NAME:
      return InvalidName;
    case ErrorInfo::CODE::CLAN_NAME_LENGTH:
      return InvalidNameLength;
    case ErrorInfo::CODE::CLAN_NAME_ALREADY_EXIST:
      return NameAlreadyExists;
    case ErrorInfo::CODE::CLAN_TAG:
      return InvalidTag;
    case ErrorInfo::CODE::CLAN_TAG_LENGTH:
      return InvalidTagLength;
    case ErrorInfo::CODE::CLAN_TAG_ALREADY_EXIST:
      return TagAlredyExists;
    case ErrorInfo::CODE::CLAN_USER_LVL_IS_TOO_LOW:
      return NotEnoughUserLevel;
    case ErrorInfo::CODE::CLAN_ALREADY_IN_CLAN:
      return UserIsInClanNow;
    case ErrorInfo::CODE::CLAN_MEMBER_MAX_COUNT:
      return ClanIsFull;
    case ErrorInfo::CODE::CLAN_ACCESS_DISABLE:
      return ClanIsClosed;
    case ErrorInfo::CODE::CLAN_ACCESS_OPEN:
    case ErrorInfo::CODE::CLAN_ACCESS_ONLY_INVITE:
      return WrongClanAccessType;
    case ErrorInfo::CODE::CLAN_USER_TROPHY_LESS:
      return NotEnoughUserTropies;
    case ErrorInfo::CODE::CLAN_ALREADY_CREATE_CLAN:
      return UserHaveAlreadyCreatedOneClan;
    default:
      Log::Error("Could not parse error {0}", static_cast<ErrorInfo::CODE>(code));
      return UnknownError;
  }
}

std::string_view AccessTypeToSpriteName(ClanAccessType type) {
  switch (type) {
    case ClanAccessType::Disable:
      return "ClanType3";
    case ClanAccessType::ByInvite:
      return "ClanType2";
    case ClanAccessType::Open:
      return "ClanType1";
    default:
      return "ClanType0";
  }
}

std::string AccessTypeToLocTerm(ClanAccessType type) {
  return Format("Clans/accesType_{0}", type);
}

std::string_view EntryTerm(const Clan& clan) {
  const bool isFounder = clan.FounderID == LocalUser::UserID();  // he may always come back
  return isFounder || clan.ClanAccessType == ClanAccessType::Open ? "Clans/btnJoinOpenedClan" : "Clans/btnApply";
}

}  // namespace ClanUtils
