/*
 * Keeps players in touch: friend requests, private messages, online states and squads. OnOperation
 * sends each request to a handler, which checks it, changes the state, answers the one who asked
 * and tells the others by events. Friend changes are stored through the accounts, while squads and
 * the rooms that players are in live in this object's own maps. Entering and leaving both clear
 * the player's room and squad before friends hear the new state. Events take their time from Now,
 * which keeps them in order.
 */
#include "backend/Social.h"

#include "backend/Documents.h"
#include "engine/base/Time.h"
#include "game/core/config/Configuration.h"
#include "game/net/protocol/RecordEvents.h"

using namespace engine;
using SocialKey = social::ParameterCode;

namespace backend {

namespace {

bool Has(const std::vector<int>& users, const Account& user) {
  return std::ranges::find(users, user.Id()) != users.end();
}
// Reports whether the user was in the list, which is how the relations below tell a valid change
// from a senseless one.
bool Take(std::vector<int>& users, const Account& user) {
  return std::erase(users, user.Id()) > 0;
}

// What an operation does to two players, the one who asks and the other, and what the other hears.
struct Relation {
  social::OperationCode operation;
  bool (*change)(Account& self, Account& other);  // false: it makes no sense
  social::EventCode event;
};
constexpr Relation kRelations[] = {
    {social::OperationCode::AddFriendRequest,
     [](Account& self, Account& other) {
       // A request is kept only with the one who asks, so a pending one has to be looked for on
       // both sides. Oneself and those who are friends already are refused too.
       if (&self == &other || Has(self.friends, other) || Has(self.requests, other) || Has(other.requests, self)) {
         return false;
       }
       self.requests.push_back(other.Id());
       return true;
     },
     social::EventCode::AddFriend},
    {social::OperationCode::AcceptFriendRequest,
     [](Account& self, Account& other) {
       // The other one asked, so the request is in the other's list. It is used up here, and the
       // friendship is written on both sides.
       if (!Take(other.requests, self)) return false;
       self.friends.push_back(other.Id());
       other.friends.push_back(self.Id());
       return true;
     },
     social::EventCode::AcceptFriend},
    {social::OperationCode::DeclineFriendRequest,
     [](Account& self, Account& other) { return Take(other.requests, self); }, social::EventCode::DeclineFriend},
    {social::OperationCode::RemoveOutboxRequest,
     [](Account& self, Account& other) { return Take(self.requests, other); }, social::EventCode::RemoveInbox},
    {social::OperationCode::RemoveFriend,
     [](Account& self, Account& other) { return Take(self.friends, other) && Take(other.friends, self); },
     social::EventCode::RemoveFriend},
};

}  // namespace

int Social::Call::OtherUser() const {
  return request.parameters.Get<int>(SocialKey::UserId);
}
// Repeats the code of the request, and carries no parameters, only the reason.
void Social::Call::Refuse(social::ReturnCode code) const {
  client.Send(OperationResponse{.code = request.code, .returnCode = static_cast<int16_t>(code)});
}
void Social::Call::Answer(const auto& response) const {
  client.Send(OperationResponse{.code = request.code, .parameters = WriteRecord(response)});
}

int64_t Social::Now() {
  // Each time is later than the last one given, even within one millisecond or after the clock was
  // set back: two calls at 1000 give 1000 and 1001.
  return _lastTime = std::max(_lastTime + 1, Time::UtcMilliseconds());
}

void Social::OnEnter(Account& account) {
  // The server that the player was on may have died without a word.
  LeaveAll(account);
  TellState(account, UserOnlineStatus::Online);
}

void Social::OnLeave(Account& account) {
  LeaveAll(account);
  TellState(account, UserOnlineStatus::Offline);
}

// Works for a player with neither room nor squad. RemoveMember may erase the squad, so the pointer
// must not be used after it.
void Social::LeaveAll(const Account& account) {
  _rooms.erase(account.Id());
  if (Squad* squad = SquadOf(account.Id())) RemoveMember(*squad, account.Id());
}

void Social::OnOperation(ServerClient& client, Account& account, const OperationRequest& request) {
  const Call call{client, account, request};
  // Operations that share their checks go to one handler, which looks at the code again. A new
  // friend operation therefore needs a row in kRelations besides its case here, and a new squad
  // operation its own branch in ChangeSquad.
  switch (static_cast<social::OperationCode>(request.code)) {
    case social::OperationCode::FriendList:
      return ListFriends(call);
    case social::OperationCode::AddFriendRequest:
    case social::OperationCode::AcceptFriendRequest:
    case social::OperationCode::DeclineFriendRequest:
    case social::OperationCode::RemoveOutboxRequest:
    case social::OperationCode::RemoveFriend:
      return ChangeFriends(call);
    case social::OperationCode::PrivateChatMessage:
      return SendPrivateMessage(call);
    case social::OperationCode::ChangeState:
      return ChangeState(call);
    case social::OperationCode::CreateSquad:
      return CreateSquad(call);
    case social::OperationCode::JoinSquad:
      return JoinSquad(call);
    case social::OperationCode::LeaveSquad:
      return LeaveSquad(call);
    case social::OperationCode::Invite2Squad:
    case social::OperationCode::KickFromSquad:
    case social::OperationCode::ChatMessageSquad:
    case social::OperationCode::ChangeTeamSquad:
    case social::OperationCode::ChangeSquadOption:
    case social::OperationCode::ReadyBattleSquad:
      return ChangeSquad(call);
    default:
      return call.Refuse(social::ReturnCode::UnkownOperation);
  }
}

// --- friends

Dictionary Social::EntryOf(int user) const {
  // The account must exist, as the result is used unchecked. Callers pass ids from friend and
  // request lists, or of accounts that they already hold.
  const JSON_LocalUserTotalInfo::JSON_BaseInfo& info = _accounts.Find(user)->info;
  // Being connected is asked first, so a room still noted for an absent player does not show that
  // player as in battle.
  const UserOnlineStatus state = !IsHere(user)           ? UserOnlineStatus::Offline
                                 : _rooms.contains(user) ? UserOnlineStatus::InBattle
                                                         : UserOnlineStatus::Online;
  return WriteRecord(social::FriendEntry{
      .UserId = user, .Name = info.un, .UserLevel = info.lvl, .Trophy = info.trop, .State = static_cast<int>(state)});
}

void Social::ListFriends(const Call& call) const {
  const auto entriesOf = [this](const std::vector<int>& users) {
    social::Entries entries;
    for (const int user : users) entries.push_back(EntryOf(user));
    return entries;
  };
  // There is no stored inbox: it is put together from the accounts whose own requests name this
  // player.
  call.Answer(social::FriendlyListResponse{.Friends = entriesOf(call.account.friends),
                                           .InboxRequests = entriesOf(_accounts.WhoAsked(call.account)),
                                           .OutboxRequests = entriesOf(call.account.requests)});
}

void Social::ChangeFriends(const Call& call) {
  Account& self = call.account;
  Account* const other = _accounts.Find(call.OtherUser());
  if (!other) return call.Refuse(social::ReturnCode::UserNotFound);
  const auto code = static_cast<social::OperationCode>(call.request.code);
  // The row is used without a check, so kRelations must cover every code that OnOperation sends
  // here.
  const Relation& relation = *std::ranges::find(kRelations, code, &Relation::operation);
  // A change that makes no sense ends here, before anything is stored or the other player hears of
  // it.
  if (!relation.change(self, *other)) return call.Refuse(social::ReturnCode::InvalidOperation);
  _accounts.Store(self);
  _accounts.Store(*other);

  social::AddFriendRequestResponse response;
  response.UserId = other->Id();
  social::AddFriendEvent event{{.UserID = self.Id(), .Time = Now()}};
  // Only a new request brings the two players' entries along, each getting the other's to show in
  // a list. The remaining changes concern players whom both sides know already, so ids are enough.
  if (code == social::OperationCode::AddFriendRequest) {
    response.Friend = EntryOf(other->Id());
    event.Friend = EntryOf(self.Id());
  }
  call.Answer(response);
  Tell(other->Id(), {.code = static_cast<uint8_t>(relation.event), .parameters = WriteRecord(event)});
}

void Social::SendPrivateMessage(const Call& call) {
  const int other = call.OtherUser();
  // Messages go to friends only. Anyone else is refused as if not found, whether or not the
  // account exists.
  if (std::ranges::find(call.account.friends, other) == call.account.friends.end()) {
    return call.Refuse(social::ReturnCode::UserNotFound);
  }
  const social::PrivateChatMsgEvent event{{.UserID = call.account.Id(), .Time = Now()},
                                          call.request.parameters.Get<std::string>(SocialKey::Message)};
  call.Answer(social::OperationFriendResponse{.UserId = other});
  Tell(other, MessageOf(event));
}

// Nobody waits for an answer.
void Social::ChangeState(const Call& call) {
  // Room 0 means that the player is in none, and friends hear Online; any other number is
  // remembered and they hear InBattle. EntryOf reads the same map, so lists and events agree.
  const int room = call.request.parameters.Get<int>(SocialKey::RoomId);
  if (room == 0) {
    _rooms.erase(call.account.Id());
  } else {
    _rooms[call.account.Id()] = room;
  }
  TellState(call.account, room == 0 ? UserOnlineStatus::Online : UserOnlineStatus::InBattle);
}

void Social::TellState(const Account& account, UserOnlineStatus state) {
  // Built once before the loop, so that all friends get the same time.
  const EventData event = MessageOf(social::ChangePlayerStateEvent{{.UserID = account.Id(), .Time = Now()}, state});
  for (const int user : account.friends) Tell(user, event);
}

// --- squads

Social::Squad* Social::SquadOf(int member) {
  // Searches all squads. The first match is enough, because CreateSquad and JoinSquad both refuse
  // a player who is already in one.
  for (auto& [id, squad] : _squads) {
    if (std::ranges::find(squad.members, member, &social::SquadPlayerEntry::UserId) != squad.members.end())
      return &squad;
  }
  return nullptr;
}

void Social::TellSquad(const Squad& squad, const auto& event) const {
  for (const social::SquadPlayerEntry& member : squad.members) Tell(member.UserId, MessageOf(event));
}

// The operation describes the player under the same keys.
social::SquadPlayerEntry Social::MemberOf(const Call& call) {
  // Works on a copy of the request. The id and the trophies are overwritten from the account, and
  // everybody starts in team 0; name, tag, level, card and logos stay as the client sent them.
  Dictionary entry = call.request.parameters;
  entry.Set(SocialKey::UserId, call.account.Id());
  entry.Set(SocialKey::Team, 0);
  entry.Set(SocialKey::Trophy, call.account.info.trop);
  return ReadRecord<social::SquadPlayerEntry>(entry);
}

social::JoinSquadEvent Social::JoinEventOf(const Squad& squad, const social::SquadPlayerEntry& member) {
  // The fields are given by position, so their order must follow the declaration of the event.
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

// Empty both for an unknown squad and for a user who does not own it; a caller cannot tell the two
// apart.
std::vector<int> Social::MembersOfSquad(int squad, int owner) const {
  std::vector<int> users;
  const auto found = _squads.find(squad);
  if (found == _squads.end() || found->second.owner != owner) return users;
  for (const social::SquadPlayerEntry& member : found->second.members) users.push_back(member.UserId);
  return users;
}

void Social::CreateSquad(const Call& call) {
  if (SquadOf(call.account.Id())) return call.Refuse(social::ReturnCode::SquadAlreadyExist);
  const Dictionary& parameters = call.request.parameters;
  // The id is the one that the counter gets when the squad is stored below: after squad 4 both are
  // 5. The counter never goes back here, so the id of an erased squad is not given out again.
  const Squad squad{.id = _lastSquad + 1,
                    .owner = call.account.Id(),
                    .type = parameters.Get<social::SquadLobbyType>(SocialKey::LobbyType),
                    .mode = parameters.Get<GameModeType>(SocialKey::Mode),
                    .map = parameters.Get<std::string>(SocialKey::Map),
                    .members = {MemberOf(call)}};
  _squads[++_lastSquad] = squad;
  call.Answer(social::OperationSquadResponse{squad.id, squad.type, squad.mode, squad.map});
  // The client learns from this event that it is in.
  TellSquad(squad, JoinEventOf(squad, squad.members.front()));
}

void Social::JoinSquad(const Call& call) {
  if (SquadOf(call.account.Id())) return call.Refuse(social::ReturnCode::SquadAlreadyExist);
  const auto found = _squads.find(call.request.parameters.Get<int>(SocialKey::SquadId));
  if (found == _squads.end()) return call.Refuse(social::ReturnCode::SquadNotExist);
  Squad& squad = found->second;
  // The setting must begin with a number, or stoul throws.
  const size_t capacity = std::stoul(Setting(Configuration::SETTING_SQUAD_CLIENT_LIMIT));
  if (squad.type == social::SquadLobbyType::Open && squad.members.size() >= capacity) {
    return call.Refuse(social::ReturnCode::SquadMemberLimit);
  }
  const social::SquadPlayerEntry member = MemberOf(call);
  // Told before the newcomer is added, so only the earlier members hear of it. The newcomer gets
  // the whole list in the answer instead, itself included.
  TellSquad(squad, JoinEventOf(squad, member));
  squad.members.push_back(member);
  social::Entries players;
  for (const social::SquadPlayerEntry& player : squad.members) players.push_back(WriteRecord(player));
  call.Answer(social::JoinSquadResponse{squad.id, players, squad.type, squad.mode, squad.map, squad.owner});
}

void Social::LeaveSquad(const Call& call) {
  Squad* const squad = SquadOf(call.account.Id());
  if (!squad) return call.Refuse(social::ReturnCode::SquadNotExist);
  // Answered first, because removing the last member erases the squad that the id is read from.
  call.Answer(social::LeaveSquadResponse{squad->id});
  RemoveMember(*squad, call.account.Id());
}

// The event goes out after the removal, so it reaches those who stay and not the one who left. The
// last to go takes the squad along, and the reference is then dead.
void Social::RemoveMember(Squad& squad, int member) {
  std::erase_if(squad.members, [&](const social::SquadPlayerEntry& entry) { return entry.UserId == member; });
  TellSquad(squad, social::LeaveSquadEvent{{.UserID = member, .Time = Now()}, squad.id});
  if (squad.members.empty()) _squads.erase(squad.id);
}

// What members do to the squad that they are in.
void Social::ChangeSquad(const Call& call) {
  const int self = call.account.Id();
  const Dictionary& parameters = call.request.parameters;
  const auto code = static_cast<social::OperationCode>(call.request.code);
  Squad* const squad = SquadOf(self);
  if (!squad) return call.Refuse(social::ReturnCode::SquadNotExist);
  // Reads the squad when it is called, not when it is defined, so after a change of options it
  // reports the new ones.
  const auto answer = [&] {
    call.Answer(social::OperationSquadResponse{squad->id, squad->type, squad->mode, squad->map});
  };

  // Chatting and inviting are open to every member. The sender is in the list as well and gets its
  // own message back as an event.
  if (code == social::OperationCode::ChatMessageSquad) {
    const social::ChatSquadEvent event{
        {.UserID = self, .Time = Now()}, squad->id, parameters.Get<std::string>(SocialKey::Message)};
    answer();
    return TellSquad(*squad, event);
  }
  if (code == social::OperationCode::Invite2Squad) {
    const int other = call.OtherUser();
    // Inviting only passes the squad's id on and changes nothing in the squad; the other player
    // gets in by a JoinSquad of its own.
    if (!_accounts.Find(other)) return call.Refuse(social::ReturnCode::UserNotFound);
    const social::Invite2SquadEvent event{{.UserID = self, .Time = Now()},
                                          squad->id,
                                          self,
                                          parameters.Get<std::string>(SocialKey::Name),
                                          parameters.Get<std::string>(SocialKey::Tag)};
    call.Answer(social::Invite2SquadResponse{other});
    return Tell(other, MessageOf(event));
  }

  // The rest is for the owner.
  if (squad->owner != self) return call.Refuse(social::ReturnCode::InvalidOperation);
  if (code == social::OperationCode::ChangeSquadOption) {
    const social::ChangeOptionSquadEvent event{{.UserID = self, .Time = Now()},
                                               parameters.Get<social::SquadLobbyType>(SocialKey::LobbyType),
                                               parameters.Get<GameModeType>(SocialKey::Mode),
                                               parameters.Get<std::string>(SocialKey::Map)};
    // Must come before the answer, which reads these fields from the squad.
    squad->type = event.LobbyType;
    squad->mode = event.Mode;
    squad->map = event.Map;
    answer();
    return TellSquad(*squad, event);
  }
  if (code == social::OperationCode::ReadyBattleSquad) {
    // The squad itself stays as it is. The ids of the battle squad and the server are passed on to
    // all members, the owner included.
    const social::BattleSquadReadyEvent event{{.UserID = self, .Time = Now()},
                                              squad->id,
                                              parameters.Get<int>(SocialKey::BattleSquadId),
                                              parameters.Get<std::string>(SocialKey::ServerId)};
    answer();
    return TellSquad(*squad, event);
  }
  // What is left, changing a team and kicking, is about one member, who must be in this very
  // squad.
  const int other = call.OtherUser();
  const auto member = std::ranges::find(squad->members, other, &social::SquadPlayerEntry::UserId);
  if (member == squad->members.end()) return call.Refuse(social::ReturnCode::UserNotFound);
  if (code == social::OperationCode::ChangeTeamSquad) {
    member->Team = parameters.Get<int>(SocialKey::Team);
    call.Answer(social::OperationChangeTeamSquadResponse{other, member->Team});
    return TellSquad(*squad, social::ChangeTeamSquadEvent{{.UserID = other, .Time = Now()}, member->Team});
  }
  // Reached by exclusion: of the codes that OnOperation sends here, only KickFromSquad is left.
  call.Answer(social::KickFromSquadResponse{other});
  // Told before the erasure, unlike in RemoveMember, so that the kicked player hears it too.
  TellSquad(*squad, social::KickSquadEvent{{.UserID = other, .Time = Now()}, squad->id, self});
  squad->members.erase(member);
}

}  // namespace backend
