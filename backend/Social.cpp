#include "backend/Social.h"

#include "backend/Documents.h"
#include "engine/base/Time.h"
#include "game/core/config/Configuration.h"
#include "game/net/protocol/RecordEvents.h"

using namespace engine;
using namespace social;
using Key = ParameterCode;

namespace backend {

namespace {

bool Has(const std::vector<int>& users, const Account& user) {
  return std::ranges::find(users, user.Id()) != users.end();
}
bool Take(std::vector<int>& users, const Account& user) {
  return std::erase(users, user.Id()) > 0;
}

// What an operation does to two players, the one who asks and the other, and what the other hears.
struct Relation {
  OperationCode operation;
  bool (*change)(Account& self, Account& other);  // false: it makes no sense
  EventCode event;
};
constexpr Relation kRelations[] = {
    {OperationCode::AddFriendRequest,
     [](Account& self, Account& other) {
       if (&self == &other || Has(self.friends, other) || Has(self.requests, other) || Has(other.requests, self)) {
         return false;
       }
       self.requests.push_back(other.Id());
       return true;
     },
     EventCode::AddFriend},
    {OperationCode::AcceptFriendRequest,
     [](Account& self, Account& other) {
       if (!Take(other.requests, self)) return false;
       self.friends.push_back(other.Id());
       other.friends.push_back(self.Id());
       return true;
     },
     EventCode::AcceptFriend},
    {OperationCode::DeclineFriendRequest, [](Account& self, Account& other) { return Take(other.requests, self); },
     EventCode::DeclineFriend},
    {OperationCode::RemoveOutboxRequest, [](Account& self, Account& other) { return Take(self.requests, other); },
     EventCode::RemoveInbox},
    {OperationCode::RemoveFriend,
     [](Account& self, Account& other) { return Take(self.friends, other) && Take(other.friends, self); },
     EventCode::RemoveFriend},
};

}  // namespace

int Social::Call::OtherUser() const {
  return request.parameters.Get<int>(Key::UserId);
}
void Social::Call::Refuse(ReturnCode code) const {
  client.Send(OperationResponse{.code = request.code, .returnCode = static_cast<int16_t>(code)});
}
void Social::Call::Answer(const auto& response) const {
  client.Send(OperationResponse{.code = request.code, .parameters = WriteRecord(response)});
}

int64_t Social::Now() {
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

void Social::LeaveAll(const Account& account) {
  _rooms.erase(account.Id());
  if (Squad* squad = SquadOf(account.Id())) RemoveMember(*squad, account.Id());
}

void Social::OnOperation(ServerClient& client, Account& account, const OperationRequest& request) {
  const Call call{client, account, request};
  switch (static_cast<OperationCode>(request.code)) {
    case OperationCode::FriendList:
      return ListFriends(call);
    case OperationCode::AddFriendRequest:
    case OperationCode::AcceptFriendRequest:
    case OperationCode::DeclineFriendRequest:
    case OperationCode::RemoveOutboxRequest:
    case OperationCode::RemoveFriend:
      return ChangeFriends(call);
    case OperationCode::PrivateChatMessage:
      return SendPrivateMessage(call);
    case OperationCode::ChangeState:
      return ChangeState(call);
    case OperationCode::CreateSquad:
      return CreateSquad(call);
    case OperationCode::JoinSquad:
      return JoinSquad(call);
    case OperationCode::LeaveSquad:
      return LeaveSquad(call);
    case OperationCode::Invite2Squad:
    case OperationCode::KickFromSquad:
    case OperationCode::ChatMessageSquad:
    case OperationCode::ChangeTeamSquad:
    case OperationCode::ChangeSquadOption:
    case OperationCode::ReadyBattleSquad:
      return ChangeSquad(call);
    default:
      return call.Refuse(ReturnCode::UnkownOperation);
  }
}

// --- friends

Dictionary Social::EntryOf(int user) const {
  const JSON_LocalUserTotalInfo::JSON_BaseInfo& info = _accounts.Find(user)->info;
  const UserOnlineStatus state = !IsHere(user)           ? UserOnlineStatus::Offline
                                 : _rooms.contains(user) ? UserOnlineStatus::InBattle
                                                         : UserOnlineStatus::Online;
  return WriteRecord(FriendEntry{
      .UserId = user, .Name = info.un, .UserLevel = info.lvl, .Trophy = info.trop, .State = static_cast<int>(state)});
}

void Social::ListFriends(const Call& call) const {
  const auto entriesOf = [this](const std::vector<int>& users) {
    Entries entries;
    for (const int user : users) entries.push_back(EntryOf(user));
    return entries;
  };
  call.Answer(FriendlyListResponse{.Friends = entriesOf(call.account.friends),
                                   .InboxRequests = entriesOf(_accounts.WhoAsked(call.account)),
                                   .OutboxRequests = entriesOf(call.account.requests)});
}

void Social::ChangeFriends(const Call& call) {
  Account& self = call.account;
  Account* const other = _accounts.Find(call.OtherUser());
  if (!other) return call.Refuse(ReturnCode::UserNotFound);
  const auto code = static_cast<OperationCode>(call.request.code);
  const Relation& relation = *std::ranges::find(kRelations, code, &Relation::operation);
  if (!relation.change(self, *other)) return call.Refuse(ReturnCode::InvalidOperation);
  _accounts.Store(self);
  _accounts.Store(*other);

  AddFriendRequestResponse response;
  response.UserId = other->Id();
  AddFriendEvent event{{.UserID = self.Id(), .Time = Now()}};
  if (code == OperationCode::AddFriendRequest) {
    response.Friend = EntryOf(other->Id());
    event.Friend = EntryOf(self.Id());
  }
  call.Answer(response);
  Tell(other->Id(), {.code = static_cast<uint8_t>(relation.event), .parameters = WriteRecord(event)});
}

void Social::SendPrivateMessage(const Call& call) {
  const int other = call.OtherUser();
  if (std::ranges::find(call.account.friends, other) == call.account.friends.end()) {
    return call.Refuse(ReturnCode::UserNotFound);
  }
  const PrivateChatMsgEvent event{{.UserID = call.account.Id(), .Time = Now()},
                                  call.request.parameters.Get<std::string>(Key::Message)};
  call.Answer(OperationFriendResponse{.UserId = other});
  Tell(other, MessageOf(event));
}

// Nobody waits for an answer.
void Social::ChangeState(const Call& call) {
  const int room = call.request.parameters.Get<int>(Key::RoomId);
  if (room == 0) {
    _rooms.erase(call.account.Id());
  } else {
    _rooms[call.account.Id()] = room;
  }
  TellState(call.account, room == 0 ? UserOnlineStatus::Online : UserOnlineStatus::InBattle);
}

void Social::TellState(const Account& account, UserOnlineStatus state) {
  const EventData event = MessageOf(ChangePlayerStateEvent{{.UserID = account.Id(), .Time = Now()}, state});
  for (const int user : account.friends) Tell(user, event);
}

// --- squads

Social::Squad* Social::SquadOf(int member) {
  for (auto& [id, squad] : _squads) {
    if (std::ranges::find(squad.members, member, &SquadPlayerEntry::UserId) != squad.members.end()) return &squad;
  }
  return nullptr;
}

void Social::TellSquad(const Squad& squad, const auto& event) const {
  for (const SquadPlayerEntry& member : squad.members) Tell(member.UserId, MessageOf(event));
}

// The operation describes the player under the same keys.
SquadPlayerEntry Social::MemberOf(const Call& call) {
  Dictionary entry = call.request.parameters;
  entry.Set(Key::UserId, call.account.Id());
  entry.Set(Key::Team, 0);
  entry.Set(Key::Trophy, call.account.info.trop);
  return ReadRecord<SquadPlayerEntry>(entry);
}

JoinSquadEvent Social::JoinEventOf(const Squad& squad, const SquadPlayerEntry& member) {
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

std::vector<int> Social::MembersOfSquad(int squad, int owner) const {
  std::vector<int> users;
  const auto found = _squads.find(squad);
  if (found == _squads.end() || found->second.owner != owner) return users;
  for (const SquadPlayerEntry& member : found->second.members) users.push_back(member.UserId);
  return users;
}

void Social::CreateSquad(const Call& call) {
  if (SquadOf(call.account.Id())) return call.Refuse(ReturnCode::SquadAlreadyExist);
  const Dictionary& parameters = call.request.parameters;
  const Squad squad{.id = _lastSquad + 1,
                    .owner = call.account.Id(),
                    .type = parameters.Get<SquadLobbyType>(Key::LobbyType),
                    .mode = parameters.Get<GameModeType>(Key::Mode),
                    .map = parameters.Get<std::string>(Key::Map),
                    .members = {MemberOf(call)}};
  _squads[++_lastSquad] = squad;
  call.Answer(OperationSquadResponse{squad.id, squad.type, squad.mode, squad.map});
  // The client learns from this event that it is in.
  TellSquad(squad, JoinEventOf(squad, squad.members.front()));
}

void Social::JoinSquad(const Call& call) {
  if (SquadOf(call.account.Id())) return call.Refuse(ReturnCode::SquadAlreadyExist);
  const auto found = _squads.find(call.request.parameters.Get<int>(Key::SquadId));
  if (found == _squads.end()) return call.Refuse(ReturnCode::SquadNotExist);
  Squad& squad = found->second;
  const size_t capacity = std::stoul(Setting(Configuration::SETTING_SQUAD_CLIENT_LIMIT));
  if (squad.type == SquadLobbyType::Open && squad.members.size() >= capacity) {
    return call.Refuse(ReturnCode::SquadMemberLimit);
  }
  const SquadPlayerEntry member = MemberOf(call);
  TellSquad(squad, JoinEventOf(squad, member));
  squad.members.push_back(member);
  Entries players;
  for (const SquadPlayerEntry& player : squad.members) players.push_back(WriteRecord(player));
  call.Answer(JoinSquadResponse{squad.id, players, squad.type, squad.mode, squad.map, squad.owner});
}

void Social::LeaveSquad(const Call& call) {
  Squad* const squad = SquadOf(call.account.Id());
  if (!squad) return call.Refuse(ReturnCode::SquadNotExist);
  call.Answer(LeaveSquadResponse{squad->id});
  RemoveMember(*squad, call.account.Id());
}

void Social::RemoveMember(Squad& squad, int member) {
  std::erase_if(squad.members, [&](const SquadPlayerEntry& entry) { return entry.UserId == member; });
  TellSquad(squad, LeaveSquadEvent{{.UserID = member, .Time = Now()}, squad.id});
  if (squad.members.empty()) _squads.erase(squad.id);
}

// What members do to the squad that they are in.
void Social::ChangeSquad(const Call& call) {
  const int self = call.account.Id();
  const Dictionary& parameters = call.request.parameters;
  const auto code = static_cast<OperationCode>(call.request.code);
  Squad* const squad = SquadOf(self);
  if (!squad) return call.Refuse(ReturnCode::SquadNotExist);
  const auto answer = [&] { call.Answer(OperationSquadResponse{squad->id, squad->type, squad->mode, squad->map}); };

  if (code == OperationCode::ChatMessageSquad) {
    const ChatSquadEvent event{{.UserID = self, .Time = Now()}, squad->id, parameters.Get<std::string>(Key::Message)};
    answer();
    return TellSquad(*squad, event);
  }
  if (code == OperationCode::Invite2Squad) {
    const int other = call.OtherUser();
    if (!_accounts.Find(other)) return call.Refuse(ReturnCode::UserNotFound);
    const Invite2SquadEvent event{{.UserID = self, .Time = Now()},
                                  squad->id,
                                  self,
                                  parameters.Get<std::string>(Key::Name),
                                  parameters.Get<std::string>(Key::Tag)};
    call.Answer(Invite2SquadResponse{other});
    return Tell(other, MessageOf(event));
  }

  // The rest is for the owner.
  if (squad->owner != self) return call.Refuse(ReturnCode::InvalidOperation);
  if (code == OperationCode::ChangeSquadOption) {
    const ChangeOptionSquadEvent event{{.UserID = self, .Time = Now()},
                                       parameters.Get<SquadLobbyType>(Key::LobbyType),
                                       parameters.Get<GameModeType>(Key::Mode),
                                       parameters.Get<std::string>(Key::Map)};
    squad->type = event.LobbyType;
    squad->mode = event.Mode;
    squad->map = event.Map;
    answer();
    return TellSquad(*squad, event);
  }
  if (code == OperationCode::ReadyBattleSquad) {
    const BattleSquadReadyEvent event{{.UserID = self, .Time = Now()},
                                      squad->id,
                                      parameters.Get<int>(Key::BattleSquadId),
                                      parameters.Get<std::string>(Key::ServerId)};
    answer();
    return TellSquad(*squad, event);
  }
  const int other = call.OtherUser();
  const auto member = std::ranges::find(squad->members, other, &SquadPlayerEntry::UserId);
  if (member == squad->members.end()) return call.Refuse(ReturnCode::UserNotFound);
  if (code == OperationCode::ChangeTeamSquad) {
    member->Team = parameters.Get<int>(Key::Team);
    call.Answer(OperationChangeTeamSquadResponse{other, member->Team});
    return TellSquad(*squad, ChangeTeamSquadEvent{{.UserID = other, .Time = Now()}, member->Team});
  }
  call.Answer(KickFromSquadResponse{other});
  TellSquad(*squad, KickSquadEvent{{.UserID = other, .Time = Now()}, squad->id, self});
  squad->members.erase(member);
}

}  // namespace backend
