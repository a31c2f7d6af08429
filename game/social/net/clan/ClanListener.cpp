#include "game/social/net/clan/ClanListener.h"

#include "engine/base/Log.h"
#include "game/core/config/UnixTime.h"
#include "game/net/protocol/RecordEvents.h"

using namespace engine;
using namespace clan;
using Key = clan::ParameterCode;

bool ClanListener::OperationRequest(OperationCode code, int clanId, const std::string& signature) {
  return Peer().OpCustom(code, {{Key::ClanId, clanId}, {Key::Signature, signature}}, true);
}

bool ClanListener::OperationChatMessage(const std::string& text) {
  return Peer().OpCustom(OperationCode::ChatMsg, {{Key::Message, text}}, true);
}

bool ClanListener::OperationChangeState(int roomId, int ipv4) {
  return Peer().OpCustom(OperationCode::ChangeState, {{Key::RoomId, roomId}, {Key::ServerIpV4, ipv4}}, true);
}

bool ClanListener::OperationGetStates() {
  return Peer().OpCustom(OperationCode::GetStates, {}, true);
}

void ClanListener::OnOperationResponse(const OperationResponse& response) {
  const auto code = static_cast<OperationCode>(response.code);
  const bool isDone = response.returnCode == 0;
  switch (code) {
    case OperationCode::Join:
      if (!isDone) return;
      UnixTime::SetTimeDifferenceWithClanServer(response.parameters.Get<int64_t>(Key::Time));
      return OnEnteredRoom();
    case OperationCode::AcceptInvite:
      if (isDone) {
        OnLocalUserJoinRequestAcceptedEvent(ReadRecord<LocalUserJoinRequestAcceptedResponse>(response.parameters));
      }
      return;
    case OperationCode::GetStates:
      return OnGetStates(ReadRecord<GetStatesResponse>(response.parameters));
    default:
      Log::Error("[ClanListener.OnOperationResponse(...)] Unprocessed operation={0}. fullData={1}", code, response);
  }
}

void ClanListener::OnEvent(const EventData& event) {
  const auto raiseMatching = [&event](const auto&... events) { return (RaiseRecord(event, events) || ...); };
  if (raiseMatching(OnJoin, OnAddInvite, OnAcceptInvite, OnDeclineInvite, OnRemove, OnChangeMemberLevel, OnLeave,
                    OnChangeNameTag, OnChangeDescription, OnBlueprintRequest, OnDonateBlueprint, OnChangeAccess,
                    OnChangeLogo, OnUpgradeClan, OnChangeState, OnChatMessage, OnUnjoin)) {
    return;
  }
  // Ignored: the social server sends the events of squads.
  if (event.code == static_cast<uint8_t>(OperationCode::Squad)) return;
  Log::Error("[ClanListener.OnEvent(...)] Unprocessed event={0}, fullData={1}", event.code, event);
}
