// The functions of Social for squads.

#include <algorithm>

#include "backend/realtime/Social.h"
#include "backend/rules/Documents.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "game/core/config/Configuration.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/net/protocol/RecordEvents.h"

using namespace engine;
using SocialKey = social::ParameterCode;

namespace backend {

namespace {

// The options as the client sent them. They must pass AreValid before a squad takes them over.
struct SquadOptions {
  social::SquadLobbyType type;
  GameModeType mode;
  std::string map;
};

SquadOptions ReadOptions(const Dictionary& parameters) {
  return {parameters.Get<social::SquadLobbyType>(SocialKey::LobbyType), parameters.Get<GameModeType>(SocialKey::Mode),
          parameters.Get<std::string>(SocialKey::Map)};
}

bool IsKnownMap(const std::string& name) {
  // The document is parsed at the first call and kept, so later changes to it have no effect while
  // the process runs.
  static const Json maps = Json::Parse(DocumentText("CRCD3"))["d"];
  const auto hasName = [&](const Json& map) { return map["n"].Text() == name; };
  // Two names are accepted without a record in the document.
  return name == "Default" || name == "map_Default_name" || std::ranges::any_of(maps.Items(), hasName);
}

bool AreValid(const SquadOptions& options) {
  const bool isKnownType =
      options.type == social::SquadLobbyType::Open || options.type == social::SquadLobbyType::Private;
  // A mode counts as known if the enum has a name for its value, which rejects arbitrary numbers
  // from the client.
  return isKnownType && !EnumName(options.mode).empty() && IsKnownMap(options.map);
}

}  // namespace

// The result depends only on type and mode, so it can be asked of a squad without members. The
// type is tested first: in a private squad, the mode has no influence.
size_t Social::Squad::Capacity() const {
  if (type == social::SquadLobbyType::Private) return Configuration::PrivateSquadCapacity;
  if (GameModeTypeUtils::IsAllAgainstAllMode(mode)) return Configuration::OpenedSquadCapacityDM;
  return NumberSetting(Configuration::SETTING_SQUAD_CLIENT_LIMIT);
}

// Searches all squads. The first match is enough, because CreateSquad and JoinSquad refuse a
// player who is already in one. The pointer stays valid until that squad is erased, even if others
// are added.
Social::Squad* Social::SquadOf(int member) {
  for (auto& [id, squad] : _squads) {
    if (std::ranges::find(squad.members, member, &social::SquadPlayerEntry::UserId) != squad.members.end())
      return &squad;
  }
  return nullptr;
}

// Sends to those who are members at this moment. Whether a handler calls this before or after
// changing `members` therefore decides if the player concerned receives the event.
void Social::SendToSquad(const Squad& squad, const EventData& event) const {
  for (const social::SquadPlayerEntry& member : squad.members) SendTo(member.UserId, event);
}

// Leaves the team at its default, because an account has none. A player without a clan gets an
// empty tag and the logo 0.
social::SquadPlayerEntry Social::SquadEntryOf(const Account& account) const {
  const Clan* const clan = _accounts.FindClan(account.clan);
  return {.UserId = account.Id(),
          .Name = account.info.un,
          .Tag = clan ? clan->tag : "",
          .CardId = account.profile.cid,
          .LogoId = account.profile.lid,
          .UserLevel = account.info.lvl,
          .Trophy = account.info.trop,
          .ClanLogoId = clan ? clan->logo : 0};
}

// Each call takes a new time from Now(), so two events for the same member differ.
social::JoinSquadEvent Social::JoinEventOf(const Squad& squad, const social::SquadPlayerEntry& member) {
  return {{.UserID = member.UserId, .Time = Now()},
          squad.id,
          member.CardId,
          member.LogoId,
          member.UserLevel,
          member.Name,
          member.Tag,
          member.ClanLogoId,
          member.Team,
          member.Trophy};
}

void Social::UpdateMembers(Squad& squad) {
  for (social::SquadPlayerEntry& member : squad.members) {
    const Account* const account = _accounts.Find(member.UserId);
    // A member whose account is gone keeps his last entry until he leaves the squad.
    if (!account) continue;
    social::SquadPlayerEntry current = SquadEntryOf(*account);
    // The team is known only to the squad. If it were not copied before the comparison, a member
    // in team 2 would look changed at each store, and his team would be lost.
    current.Team = member.Team;
    if (current == member) continue;
    // The new entry is kept, so the next store finds no difference and sends nothing.
    member = std::move(current);
    SendToSquad(squad, MessageOf(JoinEventOf(squad, member)));
  }
}

std::vector<int> Social::MembersOfSquad(int squad, int owner) const {
  std::vector<int> users;
  const auto found = _squads.find(squad);
  // An unknown squad and one with a different owner give the same empty result. Once the owner has
  // left, his id no longer matches.
  if (found == _squads.end() || found->second.owner != owner) return users;
  for (const social::SquadPlayerEntry& member : found->second.members) users.push_back(member.UserId);
  return users;
}

void Social::CreateSquad(const Call& call) {
  if (SquadOf(call.account.Id())) return call.Refuse(social::ReturnCode::SquadAlreadyExist);
  const SquadOptions options = ReadOptions(call.request.parameters);
  // Invalid options are refused before a number is used or anything is added to the map.
  if (!AreValid(options)) return call.Refuse(social::ReturnCode::InvalidOperation);
  // The first squad gets 1. Numbers of erased squads are not used again, so an old invitation
  // cannot lead into a newer squad.
  const int id = ++_lastSquad;
  // This refers to the squad in the map, not to a copy, and the owner is its first member.
  const Squad& squad = _squads[id] = {.id = id,
                                      .owner = call.account.Id(),
                                      .type = options.type,
                                      .mode = options.mode,
                                      .map = options.map,
                                      .members = {SquadEntryOf(call.account)}};
  call.Answer(social::OperationSquadResponse{squad.id, squad.type, squad.mode, squad.map});
  // The client adds its own player when it receives this event.
  SendToSquad(squad, MessageOf(JoinEventOf(squad, squad.members.front())));
}

bool Social::IsInvited(int user, int squad) const {
  constexpr int64_t kValidityMSec = 120'000;  // the invited player may still be reading the results of a battle
  const auto found = _invitations.find(user);
  // An invitation made at 1,000,000 is valid up to and including 1,120,000. The times are those of
  // the clock instead of Now(), which can run ahead of it. With several invitations to the same
  // squad, one valid one is enough.
  return found != _invitations.end() && std::ranges::any_of(found->second, [&](const Invitation& invitation) {
           return invitation.squad == squad && Time::UtcMilliseconds() - invitation.time <= kValidityMSec;
         });
}

void Social::JoinSquad(const Call& call) {
  const int self = call.account.Id();
  if (SquadOf(self)) return call.Refuse(social::ReturnCode::SquadAlreadyExist);
  const auto found = _squads.find(call.request.parameters.Get<int>(SocialKey::SquadId));
  // A squad whose owner has left still exists for its members, but newcomers are told that it does
  // not. A missing or expired invitation gets the same answer.
  if (found == _squads.end() || found->second.owner == 0 || !IsInvited(self, found->first)) {
    return call.Refuse(social::ReturnCode::SquadNotExist);
  }
  Squad& squad = found->second;
  // The invitation is kept if the squad is full, so the player can try again while it is valid.
  if (!squad.HasPlace()) return call.Refuse(social::ReturnCode::SquadMemberLimit);
  // Joining uses up all invitations of this player, including those to other squads.
  _invitations.erase(self);
  const social::SquadPlayerEntry member = SquadEntryOf(call.account);
  // The event goes out before the player is added, so only the earlier members receive it. He
  // learns of everyone from the reply instead.
  SendToSquad(squad, MessageOf(JoinEventOf(squad, member)));
  squad.members.push_back(member);
  social::Entries players;
  // The list includes the new player, because he has been added by now.
  for (const social::SquadPlayerEntry& player : squad.members) players.push_back(WriteRecord(player));
  call.Answer(social::JoinSquadResponse{squad.id, players, squad.type, squad.mode, squad.map, squad.owner});
}

void Social::LeaveSquad(const Call& call) {
  Squad* const squad = SquadOf(call.account.Id());
  if (!squad) return call.Refuse(social::ReturnCode::SquadNotExist);
  // The reply must come first: RemoveMember may erase the squad, and its id could then no longer
  // be read.
  call.Answer(social::LeaveSquadResponse{squad->id});
  RemoveMember(*squad, call.account.Id());
}

// Used for leaving and for lost connections. If the owner of a squad of three leaves, the other
// two are notified and stay in a squad without an owner, which is erased when the last of them has
// left.
void Social::RemoveMember(Squad& squad, int member) {
  // Removing the entry first means that the event below reaches only those who remain.
  std::erase_if(squad.members, [&](const social::SquadPlayerEntry& entry) { return entry.UserId == member; });
  // Ownership is not passed on. With the owner 0, HasPlace is false, so nobody can be invited or
  // join any more.
  if (squad.owner == member) squad.owner = 0;
  SendToSquad(squad, MessageOf(social::LeaveSquadEvent{{.UserID = member, .Time = Now()}, squad.id}));
  // This must be the last step, because `squad` may not exist after it. Callers must not use their
  // reference or pointer either.
  if (squad.members.empty()) _squads.erase(squad.id);
}

// Handles the operations of members in their squad.
void Social::ChangeSquad(const Call& call) {
  const int self = call.account.Id();
  Squad* const squad = SquadOf(self);
  if (!squad) return call.Refuse(social::ReturnCode::SquadNotExist);
  // Any member may chat and invite; everything else is left to the owner.
  switch (static_cast<social::OperationCode>(call.request.code)) {
    case social::OperationCode::ChatMessageSquad: {
      const auto line = call.request.parameters.Get<std::string>(SocialKey::Message);
      if (!MaySay(call.account, line)) return call.Refuse(social::ReturnCode::InvalidOperation);
      call.Answer(social::OperationSquadResponse{squad->id, squad->type, squad->mode, squad->map});
      // The sender is a member too, so he receives his own line as an event in addition to the
      // reply.
      return SendToSquad(*squad, MessageOf(social::ChatSquadEvent{{.UserID = self, .Time = Now()}, squad->id, line}));
    }
    case social::OperationCode::Invite2Squad:
      return InviteToSquad(call, *squad);
    default:
      return squad->owner == self ? ChangeSquadAsOwner(call, *squad)
                                  : call.Refuse(social::ReturnCode::InvalidOperation);
  }
}

void Social::InviteToSquad(const Call& call, const Squad& squad) {
  const Account& self = call.account;
  const Account* const other = _accounts.Find(call.OtherUser());
  // The test for 0 is needed because players without a clan all have the clan 0 and would
  // otherwise count as members of the same one.
  const bool isFriendOrClanMember =
      other && other != &self &&
      (std::ranges::count(self.friends, other->Id()) > 0 || (self.clan != 0 && self.clan == other->clan));
  if (!isFriendOrClanMember || !IsHere(other->Id())) return call.Refuse(social::ReturnCode::UserNotFound);
  // An invitation reserves no place, so JoinSquad tests this again.
  if (!squad.HasPlace()) return call.Refuse(social::ReturnCode::SquadMemberLimit);
  // The limit is tested last, so invitations refused for other reasons do not count towards it.
  if (!_inviteRateLimit.Allows(self.Id())) return call.Refuse(social::ReturnCode::InvalidOperation);
  std::vector<Invitation>& invitations = _invitations[other->Id()];
  std::erase_if(invitations, [&](const Invitation& each) { return !IsInvited(other->Id(), each.squad); });
  // The time must come from the same clock that IsInvited compares it with.
  invitations.push_back({squad.id, Time::UtcMilliseconds()});
  const social::SquadPlayerEntry inviter = SquadEntryOf(self);
  call.Answer(social::Invite2SquadResponse{other->Id()});
  SendTo(other->Id(), MessageOf(social::Invite2SquadEvent{
                          {.UserID = self.Id(), .Time = Now()}, squad.id, self.Id(), inviter.Name, inviter.Tag}));
}

void Social::ChangeSquadAsOwner(const Call& call, Squad& squad) {
  // One limit covers all operations that are reserved for the owner, whatever their kind.
  if (!_squadRateLimit.Allows(call.account.Id())) return call.Refuse(social::ReturnCode::InvalidOperation);
  const Dictionary& parameters = call.request.parameters;
  const social::EventBase now{.UserID = call.account.Id(), .Time = Now()};
  // The squad is captured by reference, so the reply shows its values at the time of the call.
  // After a change of options, these are the new ones.
  const auto answer = [&] { call.Answer(social::OperationSquadResponse{squad.id, squad.type, squad.mode, squad.map}); };
  switch (static_cast<social::OperationCode>(call.request.code)) {
    case social::OperationCode::ChangeSquadOption: {
      const SquadOptions options = ReadOptions(parameters);
      if (!AreValid(options)) return call.Refuse(social::ReturnCode::InvalidOperation);
      // A temporary squad with the new type and mode gives the new capacity while the real one is
      // still unchanged.
      const Squad changed{.type = options.type, .mode = options.mode};
      // Five members do not fit into a new capacity of four, so the change is refused; exactly
      // four would be accepted. Testing this before the assignments avoids a partial change.
      if (squad.members.size() > changed.Capacity()) return call.Refuse(social::ReturnCode::SquadMemberLimit);
      squad.type = options.type;
      squad.mode = options.mode;
      squad.map = options.map;
      answer();
      return SendToSquad(squad, MessageOf(social::ChangeOptionSquadEvent{now, squad.type, squad.mode, squad.map}));
    }
    case social::OperationCode::ReadyBattleSquad: {
      // The battle and the server come from the owner's client and are passed to all members,
      // including himself. The squad does not store them.
      const social::BattleSquadReadyEvent event{now, squad.id, parameters.Get<int>(SocialKey::BattleSquadId),
                                                parameters.Get<std::string>(SocialKey::ServerId)};
      answer();
      return SendToSquad(squad, MessageOf(event));
    }
    default:
      // Changing a team and kicking a member remain, and both need another player as their target.
      return ChangeMember(call, squad);
  }
}

void Social::ChangeMember(const Call& call, Squad& squad) {
  const int other = call.OtherUser();
  const auto member = std::ranges::find(squad.members, other, &social::SquadPlayerEntry::UserId);
  if (member == squad.members.end()) return call.Refuse(social::ReturnCode::UserNotFound);
  if (static_cast<social::OperationCode>(call.request.code) == social::OperationCode::ChangeTeamSquad) {
    const int team = call.request.parameters.Get<int>(SocialKey::Team);
    if (team != 1 && team != 2) return call.Refuse(social::ReturnCode::InvalidOperation);
    member->Team = team;
    call.Answer(social::OperationChangeTeamSquadResponse{other, team});
    // The event names the player whose team has changed, not the owner who changed it.
    return SendToSquad(squad, MessageOf(social::ChangeTeamSquadEvent{{.UserID = other, .Time = Now()}, team}));
  }
  // The owner cannot kick himself; he leaves through LeaveSquad, which also clears the ownership.
  if (other == squad.owner) return call.Refuse(social::ReturnCode::InvalidOperation);
  call.Answer(social::KickFromSquadResponse{other});
  // The event is sent before the removal, so the kicked player receives it, too.
  SendToSquad(squad, MessageOf(social::KickSquadEvent{{.UserID = other, .Time = Now()}, squad.id, squad.owner}));
  // The owner always remains, so the squad cannot become empty here. RemoveMember is not used,
  // because it would send a second event about leaving.
  squad.members.erase(member);
}

}  // namespace backend
