#include "game/social/net/SocialListener.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "game/net/protocol/RecordEvents.h"
#include "game/social/SocialRefusal.h"

using namespace engine;
using namespace social;
using Key = social::ParameterCode;

// --- operations

bool SocialListener::Send(OperationCode code, const Dictionary& parameters) {
  // During this time, an operation without a reply is not sent again, because the second request probably comes from a
  // double click. Chat lines may be repeated.
  constexpr double kTimeoutSeconds = 10;
  const bool isChat = code == OperationCode::ChatMessageSquad || code == OperationCode::PrivateChatMessage;
  const auto last = _pendingOperations.find(code);
  const bool isRepeated = last != _pendingOperations.end() && last->second.parameters == parameters &&
                          Time::Now() < last->second.time + kTimeoutSeconds;
  if (isRepeated && !isChat && IsPeerConnected()) return true;
  if (Peer().OpCustom(code, parameters, true)) {
    _pendingOperations[code] = {parameters, Time::Now()};
    return true;
  }
  // Show an error for the player's own actions. The other operations are repeated after reconnecting.
  if (code != OperationCode::ChangeState && code != OperationCode::FriendList) {
    ShowSocialRefusal(ReturnCode::SystemError, Format("{0} was not sent", code));
  }
  return false;
}

bool SocialListener::OperationCreateSquad(const SquadProfile& owner, SquadLobbyType lobbyType, GameModeType mode,
                                          const std::string& map) {
  Dictionary parameters = WriteRecord(owner);
  parameters.Set(Key::LobbyType, lobbyType);
  parameters.Set(Key::Mode, mode);
  parameters.Set(Key::Map, map);
  return Send(OperationCode::CreateSquad, parameters);
}

bool SocialListener::OperationJoinSquad(int squadId, const SquadProfile& member) {
  Dictionary parameters = WriteRecord(member);
  parameters.Set(Key::SquadId, squadId);
  return Send(OperationCode::JoinSquad, parameters);
}

bool SocialListener::OperationLeaveSquad() {
  return Send(OperationCode::LeaveSquad);
}

bool SocialListener::OperationInvite2Squad(int userId, const std::string& name, const std::string& tag) {
  // The server requires the key UserLevel, but ignores its value.
  return Send(OperationCode::Invite2Squad,
              {{Key::UserId, userId}, {Key::Name, name}, {Key::Tag, tag}, {Key::UserLevel, nullptr}});
}

bool SocialListener::OperationKickSquad(int userId) {
  return Send(OperationCode::KickFromSquad, {{Key::UserId, userId}});
}

bool SocialListener::OperationChatMessage(const std::string& text) {
  return Send(OperationCode::ChatMessageSquad, {{Key::Message, text}});
}

bool SocialListener::OperationSquadReady(const std::string& battleServerDescription, int battleSquadId,
                                         const Dictionary& data) {
  return Send(OperationCode::ReadyBattleSquad,
              {{Key::ServerId, battleServerDescription}, {Key::BattleSquadId, battleSquadId}, {Key::Data, data}});
}

bool SocialListener::OperationSquadChangeTeam(int userId, int teamId) {
  return Send(OperationCode::ChangeTeamSquad, {{Key::UserId, userId}, {Key::Team, teamId}});
}

bool SocialListener::OperationChangeOptionSquad(SquadLobbyType lobbyType, GameModeType mode, const std::string& map) {
  return Send(OperationCode::ChangeSquadOption, {{Key::LobbyType, lobbyType}, {Key::Mode, mode}, {Key::Map, map}});
}

bool SocialListener::OperationChangeState(int roomId, int ipv4) {
  return Send(OperationCode::ChangeState, {{Key::RoomId, roomId}, {Key::ServerIpV4, ipv4}});
}

bool SocialListener::OperationFriendlyList() {
  return Send(OperationCode::FriendList);
}

bool SocialListener::OperationAcceptFriendRequest(int userId) {
  return Send(OperationCode::AcceptFriendRequest, {{Key::UserId, userId}});
}

bool SocialListener::OperationDeclineFriendRequest(int userId) {
  return Send(OperationCode::DeclineFriendRequest, {{Key::UserId, userId}});
}

bool SocialListener::OperationAddFriendRequest(int userId) {
  return Send(OperationCode::AddFriendRequest, {{Key::UserId, userId}});
}

bool SocialListener::OperationRemoveFriendRequest(int userId) {
  return Send(OperationCode::RemoveFriend, {{Key::UserId, userId}});
}

bool SocialListener::OperationPrivateChatMsgRequest(int userId, const std::string& text) {
  return Send(OperationCode::PrivateChatMessage, {{Key::UserId, userId}, {Key::Message, text}});
}

bool SocialListener::OperationRemoveOuboxRequest(int userId) {
  return Send(OperationCode::RemoveOutboxRequest, {{Key::UserId, userId}});
}

// --- replies and events

void SocialListener::OnStatusChanged(StatusCode statusCode) {
  _pendingOperations.clear();
  Listener::OnStatusChanged(statusCode);
}

void SocialListener::OnOperationResponse(const OperationResponse& response) {
  _pendingOperations.erase(static_cast<OperationCode>(response.code));
  const auto returnCode = static_cast<ReturnCode>(response.returnCode);
  const auto raise = [&]<class Record>(const Event<const Record&, ReturnCode>& event) {
    event(ReadRecord<Record>(response.parameters), returnCode);
  };
  switch (static_cast<OperationCode>(response.code)) {
    case OperationCode::ChangeSquadOption:
      return _squadEvents.OnSquadOptionChangingOpDone(returnCode);
    case OperationCode::ChangeTeamSquad:
      return raise(_squadEvents.OnSquadMemberTeamChangedOpDone);
    case OperationCode::ChatMessageSquad:
      return raise(_squadEvents.OnNewChatMessageOpDone);
    case OperationCode::KickFromSquad:
      return raise(_squadEvents.OnKickFromSquadOpDone);
    case OperationCode::Invite2Squad:
      return raise(_squadEvents.OnInviteToSquadOpDone);
    case OperationCode::LeaveSquad:
      return raise(_squadEvents.OnLeftSquadOpDone);
    case OperationCode::JoinSquad:
      return raise(_squadEvents.OnJoinedToSquadOpDone);
    case OperationCode::CreateSquad:
      return raise(_squadEvents.OnSquadCreatedOpDone);
    case OperationCode::ReadyBattleSquad:
      return raise(_squadEvents.OnBattleSquadReadyOpDone);
    case OperationCode::PrivateChatMessage:
      return raise(OnFriendPrivateMsgSendOpDone);
    case OperationCode::RemoveOutboxRequest:
      return raise(OnOutboxFriendRequestCanceledOpDone);
    case OperationCode::RemoveFriend:
      return raise(OnFriendRemovalOpDone);
    case OperationCode::AddFriendRequest:
      return raise(OnFriendOutboxRequestSendOpDone);
    case OperationCode::DeclineFriendRequest:
      return raise(OnFriendInboxRejectionOpDone);
    case OperationCode::AcceptFriendRequest:
      return raise(OnFriendInboxRequestAcceptanceOpDone);
    case OperationCode::FriendList:
      return raise(OnFriendsListInitOpDone);
    default:
      return;
  }
}

void SocialListener::OnEvent(const EventData& event) {
  const auto raiseMatching = [&event](const auto&... events) { return (RaiseRecord(event, events) || ...); };
  if (!raiseMatching(OnFriendOnlineStateChangedEvent, OnInboxFriendRequestReceivedEvent,
                     OnOutboxFriendRequestAcceptedEvent, OnOutboxFriendRequestRejectedEvent, OnRemovedFromFriends,
                     OnPrivateChatMsgReceivedEvent, OnInboxFriendRequestCanceledEvent,
                     _squadEvents.OnSquadOptionChangedEvent, _squadEvents.OnNewSquadChatMessageEvent,
                     _squadEvents.OnSquadMemberTeamChangedEvent, _squadEvents.OnKickFromSquadEvent,
                     _squadEvents.OnInviteToSquadEvent, _squadEvents.OnLeftSquadEvent,
                     _squadEvents.OnJoinedToSquadEvent, _squadEvents.OnBattleSquadReadyEvent)) {
    Log::Error("[SocialListener.OnEvent(...)] Unprocessed event={0}, fullData={1}", event.code, event);
  }
}
