#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "game/core/singletons/SceneSingleton.h"
#include "game/net/protocol/ActionRateLimit.h"
#include "game/net/realtime/ServerConnection.h"
#include "game/social/Squad.h"
#include "game/social/net/SocialListener.h"

// This folder is the connection to the social server, for friends and squads: the listener speaks, and the manager
// applies what it hears.

class Friend;
class InboxFriendRequest;
class OutboxFriendRequest;
struct FriendChatMessage;

// The connection to the social server. It keeps FriendsManager up to date, and raises its events for the windows once
// the friends have changed. What the server says about squads is raised as it comes: SquadController keeps the squad.
class SocialNetworkManager : public SceneSingleton<SocialNetworkManager, ServerConnection>, public SquadEvents {
 public:
  SocialNetworkManager();

  void Init();  // makes the listener, once
  void InitializeSingleton() override { Init(); }
  // Adds and removes the manager's handlers.
  void Subscribe();
  void Unsubscribe();
  void Restart();
  void Dispose();

  engine::Event<> OnConnectedEvent, OnDisconnectedEvent;

  // --- Squads. Every operation, here and below, is sent once and answers whether the connection took it. Whether it is
  // allowed is for the caller to know.
  bool SendOpCreateSquad(const social::SquadProfile& owner, Squad::LobbyType lobbyType, GameModeType gameMode,
                         const std::string& mapName);
  bool SendOpJoinSquad(int squadID, const social::SquadProfile& member);
  bool SendOpLeaveSquad();
  bool SendOpKickFromSquad(int userID);
  bool SendOpChangeSquadMemberTeam(int userID, int team);
  bool SendOpInviteToSquad(int userID);
  bool SendOpSquadChatMessage(const std::string& text);  // false for lines that follow each other too fast
  // The battle server has made a battle squad: the members may come.
  bool SendOpSquadReady(const std::string& battleServerInfoJson, int battleSquadID, const engine::Dictionary& data);
  bool SendOpChangeSquadOptions(Squad::LobbyType squadType, GameModeType gameMode, const std::string& map);

  // --- Friends
  bool SendOpInitFriendlyList() { return _listener->OperationFriendlyList(); }
  bool SendOpAcceptFriendRequest(int userID) { return _listener->OperationAcceptFriendRequest(userID); }
  bool SendOpRejectFriendRequest(int userID) { return _listener->OperationDeclineFriendRequest(userID); }
  // Refused for oneself, and while there is a request in either direction.
  bool SendOpAddFriendRequest(int userID);
  bool SendOpRemoveFriendRequest(int userID) { return _listener->OperationRemoveFriendRequest(userID); }
  bool SendOpCancelOutboxFriendRequest(int userID) { return _listener->OperationRemoveOuboxRequest(userID); }
  // Returns false for a blank text, for a user who is no friend, and for lines that follow each other too fast. A text
  // that is too long is cut.
  bool SendOpSendPrivateChatMessageRequest(int userID, std::string text);
  // The battle room that the player is in; zeros: none. Friends see it as his online state.
  bool SendMemberChangedState(int roomID, int serverIPV4);

  engine::Event<> OnFriendsListInitedOpDone;
  engine::Event<InboxFriendRequest&> OnFriendInboxRequestAcceptanceOpDone, OnFriendInboxRequestRejectionOpDone;
  engine::Event<Friend&> OnFriendRemovalOpDone;
  engine::Event<> OnFriendOutboxRequestSendOpDone;
  // The last line that the local user wrote to this friend, or null. Also for a refused one.
  engine::Event<Friend&, const FriendChatMessage*> OnFriendPrivateMsgSendOpDone;
  engine::Event<OutboxFriendRequest&, Friend&> OnOutboxFriendRequestAcceptedEvent;
  engine::Event<OutboxFriendRequest&> OnOutboxFriendRequestRejectedEvent;
  engine::Event<OutboxFriendRequest&> OnOutboxFriendRequestCanceledEvent;  // by the local user
  engine::Event<InboxFriendRequest&> OnInboxFriendRequestReceivedEvent;
  engine::Event<InboxFriendRequest&> OnInboxFriendRequestCanceledEvent;  // by the other user
  engine::Event<Friend&> OnRemovedFromFriendsEvent;
  engine::Event<Friend&, const FriendChatMessage&> OnPrivateChatMsgReceivedEvent;
  engine::Event<Friend&> OnFriendOnlineStatusChangedEvent;

 protected:
  Listener* GetListener() const override { return _listener.get(); }

 private:
  void OnConnected();
  void OnDisconnect(const std::string& reason);
  void FollowFriends();

  std::unique_ptr<SocialListener> _listener;
  ActionRateLimit _chatRateLimit{ActionRateLimit::kIntervalMSec, ActionRateLimit::kClientMostAtOnce};
  engine::Subscriptions _subscriptions;  // while the manager follows the listener
  int _roomID = 0, _serverIPV4 = 0;      // where the player was last said to be
};
