#include "backend/Clans.h"

#include "engine/base/Time.h"
#include "game/net/protocol/RecordEvents.h"

using namespace engine;
using ClanKey = clan::ParameterCode;

namespace backend {

namespace {

constexpr const char* kEntry = "Clan.Join";
constexpr int16_t kRefused = -1;

clan::EventBase About(const Account& member) {
  return {.UserID = member.Id(), .Time = Time::UtcMilliseconds() / 1000};
}

}  // namespace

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
      return TellRoom(clan, clan::EvChatMessage{About(account), request.parameters.Get<std::string>(ClanKey::Message)});
    case clan::OperationCode::ChangeState:
      room = request.parameters.Get<int>(ClanKey::RoomId);
      server = request.parameters.Get<int>(ClanKey::ServerIpV4);
      return TellRoom(clan, clan::EvChangeState{About(account), room, server});
    case clan::OperationCode::GetStates: {
      clan::GetStatesResponse response;
      for (const auto& [id, other] : _places) {
        if (other.clan == clan && IsHere(id)) response.States.push_back({id, other.room, other.server});
      }
      return client.Send(OperationResponse{.code = request.code, .parameters = WriteRecord(response)});
    }
    default:
      return client.Send(OperationResponse{.code = request.code, .returnCode = kRefused});
  }
}

void Clans::Enter(ServerClient& client, const Account& account, const OperationRequest& request) {
  OperationResponse response{.code = request.code, .returnCode = kRefused};
  const auto approved =
      _accounts.signatures.Redeem(request.parameters.Get<std::string>(ClanKey::Signature), account.Id(), kEntry);
  if (approved) {
    _places[account.Id()] = {.clan = approved->Get<int>(ClanKey::ClanId), .room = 0, .server = 0};
    response.returnCode = 0;
    response.parameters.Set(ClanKey::Time, About(account).Time);  // the clock of all events
  }
  client.Send(response);
}

void Clans::OnLeave(Account& account) {
  const auto place = _places.extract(account.Id());
  if (place) TellRoom(place.mapped().clan, clan::EvUnjoin{About(account)});
}

void Clans::TellRoom(int clan, const auto& event) const {
  const EventData message = MessageOf(event);
  for (const auto& [id, place] : _places) {
    if (place.clan == clan) Tell(id, message);
  }
}

}  // namespace backend
