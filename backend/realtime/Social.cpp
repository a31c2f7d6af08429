/*
 * Answers one player's social requests and passes their effects on to the other players concerned.
 * OnOperation wraps a request in a Call and picks the handler by operation code; the handler
 * checks it, changes accounts or the maps of rooms and squads, replies, and sends events. Friend
 * lists live in the accounts and are stored, while rooms, squads and invitations exist only in
 * memory. OnEnter and OnLeave both clear a player's room and squad, so nothing from an earlier
 * connection survives. Event times come from Now(), and the private chat, squad chat and friend
 * requests share one rate limit.
 */
#include "backend/realtime/Social.h"

#include "backend/realtime/ChatLine.h"
#include "engine/base/Time.h"
#include "game/net/protocol/RecordEvents.h"

using namespace engine;
using SocialKey = social::ParameterCode;

namespace backend {

namespace {

bool Has(const std::vector<int>& users, const Account& user) {
  return std::ranges::find(users, user.Id()) != users.end();
}
// Removes the user and reports whether he was there, so callers can test for a relation and end it
// in one step.
bool Take(std::vector<int>& users, const Account& user) {
  return std::erase(users, user.Id()) > 0;
}

constexpr size_t kMaxFriends = 50, kMaxRequests = 50;

// An operation that changes the relation between two players, such as a friend request, and the event for the other
// player.
struct Relation {
  social::OperationCode operation;
  bool (*change)(Account& self, Account& other);  // changes both accounts; returns false if that is not possible
  social::EventCode event;
};
// A request is kept only in the sender's `requests`; the receiver's inbox is worked out from the
// senders' lists. That is why accepting and declining, done by the receiver, look in
// `other.requests`, while withdrawing looks in `self.requests`.
constexpr Relation kRelations[] = {
    {social::OperationCode::AddFriendRequest,
     [](Account& self, Account& other) {
       // A request that the other player has already sent is refused here too, but ChangeFriends
       // uses the accept row in that case and so does not reach this test.
       if (&self == &other || Has(self.friends, other) || Has(self.requests, other) || Has(other.requests, self) ||
           self.friends.size() >= kMaxFriends) {
         return false;
       }
       // The list may grow to one more than kMaxRequests here; ChangeFriends then cuts it back.
       self.requests.push_back(other.Id());
       return true;
     },
     social::EventCode::AddFriend},
    {social::OperationCode::AcceptFriendRequest,
     [](Account& self, Account& other) {
       // Both limits are tested before the request is taken, so a full friend list leaves the
       // request pending and it can be accepted later.
       if (self.friends.size() >= kMaxFriends || other.friends.size() >= kMaxFriends) return false;
       // Without a pending request from the other player, nobody can become his friend by sending
       // an accept operation.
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

Social::Social(Accounts& accounts) : Application(accounts, "Social") {
  // A stored account may have a new name, level or clan, so each store compares all squads with
  // the accounts. UpdateMembers must not add or erase squads, because this loop is walking through
  // the map.
  accounts.OnStored.Add(&_listener, [this] {
    for (auto& [id, squad] : _squads) UpdateMembers(squad);
  });
}

int Social::Call::OtherUser() const {
  return request.parameters.Get<int>(SocialKey::UserId);
}
void Social::Call::Refuse(social::ReturnCode code) const {
  client.Send(OperationResponse{.code = request.code, .returnCode = static_cast<int16_t>(code)});
}

int64_t Social::Now() {
  // If the last time was 1000 and the clock still shows 1000, the result is 1001. If the clock
  // then goes back to 990, the result is 1002, so times keep rising.
  return _lastTime = std::max(_lastTime + 1, Time::UtcMilliseconds());
}

void Social::OnEnter(Account& account) {
  // Clean up, because the player's previous server may have stopped without a disconnection.
  LeaveAll(account);
  SendState(account, UserOnlineStatus::Online);
}

void Social::OnLeave(Account& account) {
  // The squad and the room are cleared before friends hear of the new state. The state is passed
  // on explicitly, so the event does not depend on what StateOf would return at this moment.
  LeaveAll(account);
  SendState(account, UserOnlineStatus::Offline);
  for (ActionRateLimit* const limit : {&_chatRateLimit, &_stateRateLimit, &_inviteRateLimit, &_squadRateLimit})
    limit->Forget(account.Id());
}

void Social::LeaveAll(const Account& account) {
  _rooms.erase(account.Id());
  // RemoveMember erases a squad that becomes empty, so the pointer must not be used after this
  // call.
  if (Squad* squad = SquadOf(account.Id())) RemoveMember(*squad, account.Id());
}

void Social::OnOperation(ServerClient& client, Account& account, const OperationRequest& request) {
  // The call holds references to the arguments, so it must not be kept beyond this operation.
  const Call call{client, account, request};
  switch (static_cast<social::OperationCode>(request.code)) {
    case social::OperationCode::FriendList:
      return ListFriends(call);
    case social::OperationCode::AddFriendRequest:
    case social::OperationCode::AcceptFriendRequest:
    case social::OperationCode::DeclineFriendRequest:
    case social::OperationCode::RemoveOutboxRequest:
    case social::OperationCode::RemoveFriend:
      // These five share a handler that finds its row in kRelations by the code. A further code
      // routed here needs a row there.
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
      // These share the check that the player is in a squad; ChangeSquad then looks at the code
      // again.
      return ChangeSquad(call);
    default:
      return call.Refuse(social::ReturnCode::UnkownOperation);
  }
}

// --- friends

UserOnlineStatus Social::StateOf(int user) const {
  // Presence is tested first, so a room entry cannot make an absent player appear to be in battle.
  if (!IsHere(user)) return UserOnlineStatus::Offline;
  return _rooms.contains(user) ? UserOnlineStatus::InBattle : UserOnlineStatus::Online;
}

// The account must exist, because the result of Find is used without a test. ListFriends checks
// each id beforehand, and ChangeFriends passes only accounts that it has found.
Dictionary Social::EntryOf(int user) const {
  const JSON_LocalUserTotalInfo::JSON_BaseInfo& info = _accounts.Find(user)->info;
  return WriteRecord(social::FriendEntry{.UserId = user,
                                         .Name = info.un,
                                         .UserLevel = info.lvl,
                                         .Trophy = info.trop,
                                         .State = static_cast<int>(StateOf(user))});
}

void Social::ListFriends(const Call& call) const {
  const auto entriesOf = [this](const std::vector<int>& users) {
    social::Entries entries;
    for (const int user : users) {
      if (_accounts.Find(user)) entries.push_back(EntryOf(user));  // skips damaged accounts
    }
    return entries;
  };
  // The inbox is searched for in the accounts of the senders, while the other two lists are the
  // player's own.
  call.Answer(social::FriendlyListResponse{.Friends = entriesOf(call.account.friends),
                                           .InboxRequests = entriesOf(_accounts.FriendRequestSenders(call.account)),
                                           .OutboxRequests = entriesOf(call.account.requests)});
}

// Finds the row for the operation, lets it change both accounts, stores them, and only then
// replies and sends events. A refusal or an early answer returns before the store.
void Social::ChangeFriends(const Call& call) {
  Account& self = call.account;
  Account* const other = _accounts.Find(call.OtherUser());
  if (!other) return call.Refuse(social::ReturnCode::UserNotFound);
  const auto code = static_cast<social::OperationCode>(call.request.code);
  // Two players may send each other a friend request at the same moment. The second request then accepts the first one.
  const bool isMutual = code == social::OperationCode::AddFriendRequest && Has(other->requests, self);
  // The result of the search is used without a test for the end, which relies on OnOperation
  // sending only codes that have a row.
  const Relation& relation = *std::ranges::find(
      kRelations, isMutual ? social::OperationCode::AcceptFriendRequest : code, &Relation::operation);
  // This tests the operation that the client sent, so a request that turns into an acceptance is
  // limited as well.
  if (code == social::OperationCode::AddFriendRequest && !_chatRateLimit.Allows(self.Id())) {
    return call.Refuse(social::ReturnCode::InvalidOperation);
  }
  if (!relation.change(self, *other)) {
    // The other player may have ended the relation first. The request is then successful, too, because its result has
    // already been reached.
    const bool isEnd =
        code != social::OperationCode::AddFriendRequest && code != social::OperationCode::AcceptFriendRequest;
    return isEnd ? call.Answer(social::OperationFriendResponse{.UserId = other->Id()})
                 : call.Refuse(social::ReturnCode::InvalidOperation);
  }
  // At the limit, a new request replaces the oldest one. Players cannot withdraw requests by themselves, so otherwise
  // those without an answer would one day prevent all new ones.
  int withdrawn = 0;
  // New requests are appended, so the front is the oldest. With 50 pending, the new one makes 51,
  // and removing the front leaves 50.
  if (self.requests.size() > kMaxRequests) {
    withdrawn = self.requests.front();
    self.requests.erase(self.requests.begin());
  }
  // Storing after the cut saves the shortened list. The player whose request was withdrawn needs
  // no store, because his inbox is derived from this list.
  _accounts.Store({&self, other});

  social::AddFriendRequestResponse response;
  response.UserId = other->Id();
  social::AddFriendEvent event{{.UserID = self.Id(), .Time = Now()}};
  // In the mutual case, the client still sent a friend request, so the reply and the event carry
  // the entries here too, although the event code is that of an acceptance.
  if (code == social::OperationCode::AddFriendRequest) {
    response.Friend = EntryOf(other->Id());
    event.Friend = EntryOf(self.Id());
  }
  call.Answer(response);
  SendTo(other->Id(), {.code = static_cast<uint8_t>(relation.event), .parameters = WriteRecord(event)});
  // The sender's client did not ask for this withdrawal, so it gets an additional response that
  // looks like the answer to one. The receiver is told to drop the request from his inbox.
  if (withdrawn != 0) {
    call.client.Send(
        OperationResponse{.code = static_cast<uint8_t>(social::OperationCode::RemoveOutboxRequest),
                          .parameters = WriteRecord(social::OperationFriendResponse{.UserId = withdrawn})});
    SendTo(withdrawn, MessageOf(social::RemoveInboxEvent{{.UserID = self.Id(), .Time = Now()}}));
  }
  if (isMutual) {  // the player's client must remove both requests from its lists
    SendTo(self.Id(), MessageOf(social::RemoveInboxEvent{{.UserID = other->Id(), .Time = Now()}}));
    SendTo(self.Id(), MessageOf(social::AcceptFriendEvent{{.UserID = other->Id(), .Time = Now()}}));
  }
  // This tests the chosen row instead of the client's code, so a mutual request gets past it too.
  if (relation.operation != social::OperationCode::AcceptFriendRequest) return;
  // The two clients may show an old online state of the other player: that at the time of the friend request. So send
  // the current states.
  SendTo(self.Id(), StateEventOf(other->Id(), StateOf(other->Id())));
  SendTo(other->Id(), StateEventOf(self.Id(), StateOf(self.Id())));
}

// Takes the id and the list instead of an account, and changes no friend list; it only sends
// events.
void Social::SendRemoval(int user, const std::vector<int>& friends) {
  const social::AddFriendEvent event{{.UserID = user, .Time = Now()}};
  for (const int other : friends) {
    SendTo(other, {.code = static_cast<uint8_t>(social::EventCode::RemoveFriend), .parameters = WriteRecord(event)});
  }
}

void Social::SendPrivateMessage(const Call& call) {
  const int other = call.OtherUser();
  // Only the sender's own friend list counts. This comes before MaySay, so a line to a stranger
  // does not use up the rate limit.
  if (std::ranges::find(call.account.friends, other) == call.account.friends.end()) {
    return call.Refuse(social::ReturnCode::UserNotFound);
  }
  const auto line = call.request.parameters.Get<std::string>(SocialKey::Message);
  if (!MaySay(call.account, line)) return call.Refuse(social::ReturnCode::InvalidOperation);
  const social::PrivateChatMsgEvent event{{.UserID = call.account.Id(), .Time = Now()}, line};
  call.Answer(social::OperationFriendResponse{.UserId = other});
  SendTo(other, MessageOf(event));
}

bool Social::MaySay(const Account& account, const std::string& line) {
  constexpr size_t kMaxLength = 100;
  // The line is checked first, so an invalid one does not reach the rate limit.
  return IsValidChatLine(line, kMaxLength) && _chatRateLimit.Allows(account.Id());
}

// Stores the battle room in which the player is, or that he has left it, and notifies his friends. Sends no reply.
void Social::ChangeState(const Call& call) {
  const int room = call.request.parameters.Get<int>(SocialKey::RoomId);
  // The operation has no reply that could carry a refusal, so exceeding the limit throws.
  if (!_stateRateLimit.Allows(call.account.Id())) throw WireError("too many changes of state");
  if (room == 0) {
    _rooms.erase(call.account.Id());
  } else {
    _rooms[call.account.Id()] = room;
  }
  SendState(call.account, room == 0 ? UserOnlineStatus::Online : UserOnlineStatus::InBattle);
}

EventData Social::StateEventOf(int user, UserOnlineStatus state) {
  return MessageOf(social::ChangePlayerStateEvent{{.UserID = user, .Time = Now()}, state});
}

void Social::SendState(const Account& account, UserOnlineStatus state) {
  // The event is built once, so all friends receive the same time.
  const EventData event = StateEventOf(account.Id(), state);
  for (const int user : account.friends) SendTo(user, event);
}

}  // namespace backend
