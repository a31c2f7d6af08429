#pragma once

#include <map>

#include "game/net/protocol/SocialRecords.h"
#include "game/net/realtime/Listener.h"

// The social server's messages about squads: replies to the client's own operations (OpDone), and events caused by
// other members.
struct SquadEvents {
  engine::Event<const social::OperationSquadResponse&, social::ReturnCode> OnSquadCreatedOpDone;
  engine::Event<const social::JoinSquadResponse&, social::ReturnCode> OnJoinedToSquadOpDone;
  engine::Event<const social::LeaveSquadResponse&, social::ReturnCode> OnLeftSquadOpDone;
  engine::Event<const social::Invite2SquadResponse&, social::ReturnCode> OnInviteToSquadOpDone;
  engine::Event<const social::KickFromSquadResponse&, social::ReturnCode> OnKickFromSquadOpDone;
  engine::Event<const social::OperationSquadResponse&, social::ReturnCode> OnNewChatMessageOpDone;
  engine::Event<const social::OperationSquadResponse&, social::ReturnCode> OnBattleSquadReadyOpDone;
  engine::Event<const social::OperationChangeTeamSquadResponse&, social::ReturnCode> OnSquadMemberTeamChangedOpDone;
  engine::Event<social::ReturnCode> OnSquadOptionChangingOpDone;
  engine::Event<const social::JoinSquadEvent&> OnJoinedToSquadEvent;
  engine::Event<const social::LeaveSquadEvent&> OnLeftSquadEvent;
  engine::Event<const social::KickSquadEvent&> OnKickFromSquadEvent;
  engine::Event<const social::Invite2SquadEvent&> OnInviteToSquadEvent;
  engine::Event<const social::ChatSquadEvent&> OnNewSquadChatMessageEvent;
  engine::Event<const social::BattleSquadReadyEvent&> OnBattleSquadReadyEvent;
  engine::Event<const social::ChangeTeamSquadEvent&> OnSquadMemberTeamChangedEvent;
  engine::Event<const social::ChangeOptionSquadEvent&> OnSquadOptionChangedEvent;
};

// The connection to the social server. Sends the operations, and decodes replies and events.
class SocialListener : public Listener {
 public:
  // Messages about squads raise the events of `squadEvents`, all others raise those of this class.
  SocialListener(engine::PeerProtocol protocol, const SquadEvents& squadEvents)
      : Listener(protocol), _squadEvents(squadEvents) {}

  // The operations return whether the peer accepted the message. While an operation waits for its reply, the same
  // operation is not sent again.
  bool OperationCreateSquad(const social::SquadProfile& owner, social::SquadLobbyType lobbyType, GameModeType mode,
                            const std::string& map);
  bool OperationJoinSquad(int squadId, const social::SquadProfile& member);
  bool OperationLeaveSquad();
  bool OperationInvite2Squad(int userId, const std::string& name, const std::string& tag);
  bool OperationKickSquad(int userId);
  bool OperationChatMessage(const std::string& text);
  // `data` is the battle server's record of the squad.
  bool OperationSquadReady(const std::string& battleServerDescription, int battleSquadId,
                           const engine::Dictionary& data);
  bool OperationSquadChangeTeam(int userId, int teamId);
  bool OperationChangeOptionSquad(social::SquadLobbyType lobbyType, GameModeType mode, const std::string& map);
  // Tells the server which battle room the player is in. Zeros: none.
  bool OperationChangeState(int roomId, int ipv4);
  bool OperationFriendlyList();
  bool OperationAcceptFriendRequest(int userId);
  bool OperationDeclineFriendRequest(int userId);
  bool OperationAddFriendRequest(int userId);
  bool OperationRemoveFriendRequest(int userId);  // ends a friendship
  bool OperationPrivateChatMsgRequest(int userId, const std::string& text);
  bool OperationRemoveOuboxRequest(int userId);

  engine::Event<const social::FriendlyListResponse&, social::ReturnCode> OnFriendsListInitOpDone;
  engine::Event<const social::OperationFriendResponse&, social::ReturnCode> OnFriendInboxRequestAcceptanceOpDone,
      OnFriendInboxRejectionOpDone, OnFriendRemovalOpDone, OnOutboxFriendRequestCanceledOpDone,
      OnFriendPrivateMsgSendOpDone;
  engine::Event<const social::AddFriendRequestResponse&, social::ReturnCode> OnFriendOutboxRequestSendOpDone;
  engine::Event<const social::AcceptFriendEvent&> OnOutboxFriendRequestAcceptedEvent;
  engine::Event<const social::DeclineFriendEvent&> OnOutboxFriendRequestRejectedEvent;
  engine::Event<const social::AddFriendEvent&> OnInboxFriendRequestReceivedEvent;
  engine::Event<const social::RemoveInboxEvent&> OnInboxFriendRequestCanceledEvent;
  engine::Event<const social::RemoveFriendEvent&> OnRemovedFromFriends;
  engine::Event<const social::PrivateChatMsgEvent&> OnPrivateChatMsgReceivedEvent;
  engine::Event<const social::ChangePlayerStateEvent&> OnFriendOnlineStateChangedEvent;

  void OnOperationResponse(const engine::OperationResponse& response) override;
  void OnEvent(const engine::EventData& event) override;
  void OnStatusChanged(engine::StatusCode statusCode) override;

 private:
  struct PendingOperation {
    engine::Dictionary parameters;
    double time = 0;
  };
  bool Send(social::OperationCode code, const engine::Dictionary& parameters = {});
  const SquadEvents& _squadEvents;
  std::map<social::OperationCode, PendingOperation> _pendingOperations;  // the last unanswered operation of each type
};
