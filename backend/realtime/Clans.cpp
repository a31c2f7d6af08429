#include "backend/realtime/Clans.h"

#include "backend/realtime/ChatLine.h"
#include "engine/base/Time.h"
#include "game/net/protocol/RecordEvents.h"

using namespace engine;
using ClanKey = clan::ParameterCode;

namespace backend {

namespace {

constexpr const char* kEntry = "Clan.Join";  // purpose of the signed texts from ApproveEntry
constexpr int16_t kRefused = -1;

}  // namespace

clan::EventBase Clans::About(int user) {
  return {.UserID = user, .Time = Time::UtcMilliseconds() / 1000};
}

clan::EventBase Clans::PresenceOf(int user) {
  clan::EventBase event = About(user);
  int64_t& last = _lastPresence[user];
  last = event.Time = std::max(event.Time, last + 1);
  return event;
}

std::string Clans::ApproveEntry(const Account& member) const {
  return _accounts.signatures.Sign(member.Id(), kEntry, {{ClanKey::ClanId, member.clan}});
}

void Clans::OnOperation(ServerClient& client, Account& account, const OperationRequest& request) {
  const auto code = static_cast<clan::OperationCode>(request.code);
  if (code == clan::OperationCode::Join) return Enter(client, account, request);
  const auto place = _places.find(account.Id());
  if (place == _places.end()) return;
  auto& [clan, room, server] = place->second;
  switch (code) {
    case clan::OperationCode::ChatMsg:
      return Chat(account, request.parameters.Get<std::string>(ClanKey::Message));
    case clan::OperationCode::ChangeState:
      if (!_stateRateLimit.Allows(account.Id())) throw WireError("too many changes of state");
      room = request.parameters.Get<int>(ClanKey::RoomId);
      server = request.parameters.Get<int>(ClanKey::ServerIpV4);
      return SendToRoom(clan, MessageOf(clan::EvChangeState{PresenceOf(account.Id()), room, server}));
    case clan::OperationCode::GetStates: {
      clan::GetStatesResponse response;
      for (const auto& [id, other] : _places) {
        if (other.clan == clan && IsHere(id)) response.States.push_back({id, other.room, other.server});
      }
      return client.Send(OperationResponse{.code = request.code, .parameters = WriteRecord(response)});
    }
    default:
      // The web server has already carried out these actions and notified the room.
      if (code >= clan::OperationCode::UpgradeClan) return;
      return client.Send(OperationResponse{.code = request.code, .returnCode = kRefused});
  }
}

void Clans::Enter(ServerClient& client, const Account& account, const OperationRequest& request) {
  OperationResponse response{.code = request.code, .returnCode = kRefused};
  const auto approved =
      _accounts.signatures.Redeem(request.parameters.Get<std::string>(ClanKey::Signature), account.Id(), kEntry);
  const int clan = approved ? approved->Get<int>(ClanKey::ClanId) : 0;
  // The player may have left the clan since the web server approved his entry.
  const bool isMember = clan != 0 && clan == account.clan;
  if (isMember) {
    _places[account.Id()] = {.clan = clan, .room = 0, .server = 0};
    response.returnCode = 0;
    response.parameters.Set(ClanKey::Time,
                            About(account.Id()).Time);  // the current time, to which the client synchronises its clock
  }
  client.Send(response);
  if (!isMember) return;
  for (const EncodedEvent& line : _lines[clan]) client.Send(line);
}

void Clans::Chat(const Account& account, const std::string& line) {
  constexpr size_t kMaxLength = 500, kKeptLines = 50;
  if (!IsValidChatLine(line, kMaxLength) || !_chatRateLimit.Allows(account.Id())) return;
  const EventData event = MessageOf(clan::EvChatMessage{About(account.Id()), line, account.info.un});
  std::deque<EncodedEvent>& lines = _lines[account.clan];
  lines.emplace_back(event);
  if (lines.size() > kKeptLines) lines.pop_front();
  SendToRoom(account.clan, event);
}

void Clans::OnLeave(Account& account) {
  const auto place = _places.extract(account.Id());
  if (place) SendToRoom(place.mapped().clan, MessageOf(clan::EvUnjoin{PresenceOf(account.Id())}));
  _chatRateLimit.Forget(account.Id());
  _stateRateLimit.Forget(account.Id());
  joinRateLimit.Forget(account.Id());
}

void Clans::SendToRoom(int clan, const EventData& event) const {
  for (const auto& [id, place] : _places) {
    if (place.clan == clan) SendTo(id, event);
  }
}

void Clans::SendAdmission(const Account& member) const {
  const OperationResponse message{
      .code = static_cast<uint8_t>(clan::OperationCode::AcceptInvite),
      .parameters = WriteRecord(clan::LocalUserJoinRequestAcceptedResponse{.ClanID = member.clan})};
  for (ServerClient* client : Clients()) {
    if (IdOf(*client) == member.Id()) client->Send(message);
  }
}

}  // namespace backend
