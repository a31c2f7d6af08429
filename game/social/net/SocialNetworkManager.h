#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "game/core/singletons/SceneSingleton.h"
#include "game/net/protocol/ActionRateLimit.h"
#include "game/net/realtime/ServerConnection.h"
#include "game/social/Squad.h"
#include "game/social/net/SocialListener.h"

// This folder contains the connection to the social server, for friends and squads. The listener sends and decodes
// messages; the manager applies them.

class Friend;
class InboxFriendRequest;
class OutboxFriendRequest;
struct FriendChatMessage;

// The connection to the social server. Each message about friends first updates FriendsManager, then raises an event of
// this class for the windows. SquadController handles the messages about squads.
class SocialNetworkManager : public SceneSingleton<SocialNetworkManager, ServerConnection>, public SquadEvents {
 public:
  SocialNetworkManager();

  void Init();  // creates the listener; call it once
  void InitializeSingleton() override { Init(); }
  // Add and remove the manager's handlers.
  void Subscribe();
  void Unsubscribe();
  void Restart();
  void Dispose();

  engine::Event<> OnConnectedEvent, OnDisconnectedEvent;

  // --- Squads. All operations, here and below, return whether the connection accepted the message. The caller checks
  // the rights.
  bool SendOpCreateSquad(const social::SquadProfile& owner, Squad::LobbyType lobbyType, GameModeType gameMode,
                         const std::string& mapName);
  bool SendOpJoinSquad(int squadID, const social::SquadProfile& member);
  bool SendOpLeaveSquad();
  bool SendOpKickFromSquad(int userID);
  bool SendOpChangeSquadMemberTeam(int userID, int team);
  bool SendOpInviteToSquad(int userID);
  bool SendOpSquadChatMessage(const std::string& text);  // false for lines that follow each other too fast
  // Tells the members that the battle server has created the battle squad.
  bool SendOpSquadReady(const std::string& battleServerInfoJson, int battleSquadID, const engine::Dictionary& data);
  bool SendOpChangeSquadOptions(Squad::LobbyType squadType, GameModeType gameMode, const std::string& map);

  // --- Friends
  bool SendOpInitFriendlyList() { return _listener->OperationFriendlyList(); }
  bool SendOpAcceptFriendRequest(int userID) { return _listener->OperationAcceptFriendRequest(userID); }
  bool SendOpRejectFriendRequest(int userID) { return _listener->OperationDeclineFriendRequest(userID); }
  // Returns false for the local user, and if the other user was asked already. Accepts the other user's request
  // instead, if there is one.
  bool SendOpAddFriendRequest(int userID);
  bool SendOpRemoveFriendRequest(int userID) { return _listener->OperationRemoveFriendRequest(userID); }
  bool SendOpCancelOutboxFriendRequest(int userID) { return _listener->OperationRemoveOuboxRequest(userID); }
  // Returns false for a blank text, for a user who is no friend, and for lines that follow each other too fast. A text
  // that is too long is cut.
  bool SendOpSendPrivateChatMessageRequest(int userID, std::string text);
  // Sends the player's battle room, which friends see as the online state. Zeros: none.
  bool SendMemberChangedState(int roomID, int serverIPV4);

  engine::Event<> OnFriendsListInitedOpDone;
  engine::Event<InboxFriendRequest&> OnFriendInboxRequestAcceptanceOpDone, OnFriendInboxRequestRejectionOpDone;
  engine::Event<Friend&> OnFriendRemovalOpDone;
  engine::Event<> OnFriendOutboxRequestSendOpDone;
  // Passes the friend, and the local user's last line to that friend or null. Also raised if the server refused the
  // line.
  engine::Event<Friend&, const FriendChatMessage*> OnFriendPrivateMsgSendOpDone;
  engine::Event<OutboxFriendRequest&, Friend&> OnOutboxFriendRequestAcceptedEvent;
  engine::Event<OutboxFriendRequest&> OnOutboxFriendRequestRejectedEvent;
  engine::Event<OutboxFriendRequest&> OnOutboxFriendRequestCanceledEvent;  // the local user has withdrawn the request
  engine::Event<InboxFriendRequest&> OnInboxFriendRequestReceivedEvent;
  engine::Event<InboxFriendRequest&> OnInboxFriendRequestCanceledEvent;  // the other user has withdrawn the request
  engine::Event<Friend&> OnRemovedFromFriendsEvent;
  engine::Event<Friend&, const FriendChatMessage&> OnPrivateChatMsgReceivedEvent;
  engine::Event<Friend&> OnFriendOnlineStatusChangedEvent;

 protected:
  Listener* GetListener() const override { return _listener.get(); }

 private:
  void OnConnected();
  void OnDisconnect(const std::string& reason);
  void SubscribeToFriends();

  std::unique_ptr<SocialListener> _listener;
  ActionRateLimit _chatRateLimit{ActionRateLimit::kIntervalMSec, ActionRateLimit::kClientMaxBurst};
  engine::Subscriptions _subscriptions;  // active between Subscribe and Unsubscribe
  int _roomID = 0, _serverIPV4 = 0;      // the last reported battle room
};
