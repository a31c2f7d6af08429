#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "game/core/singletons/SceneSingleton.h"
#include "game/net/protocol/ActionRateLimit.h"
#include "game/net/realtime/ServerConnection.h"
#include "game/social/ClanNotificationsManager.h"
#include "game/social/net/clan/ClanListener.h"

// This folder contains the connection to the clan server. The listener sends and decodes messages; the manager applies
// them.

class ClanMember;
class ClanBlueprintRequest;
struct ClanChatMessage;
struct ClanInvitationAcceptedEvent;
struct ClanMemberLeftEvent;
struct ClanMemberRemovedEvent;
struct ClanRequest;

// The connection to the clan server. Each message first updates LocalUserClan::Clan, then raises an event of this class
// for the windows.
class ClanNetworkManager : public SceneSingleton<ClanNetworkManager, ServerConnection> {
 public:
  static constexpr int MAX_CHAT_MESSAGE_LENGTH = 500;  // UTF-16 units

  ClanNetworkManager();

  void Init();  // creates the listener; call it once
  void InitializeSingleton() override { Init(); }
  // Add and remove the manager's handlers.
  void Subscribe();
  void Unsibscribe();
  void Restart() { Subscribe(); }
  void Dispose();

  // Connects to the clan server. Also returns false if the player's level is too low for clans.
  bool Connect() override;
  using ServerConnection::Connect;

  ClanNotificationsManager NotificationManager;

  // The operations return whether the connection accepted the message.

  // Sends an action that the web server has approved. `req` is the web server's signed text, unchanged.
  bool SendRequest(clan::OperationCode requestCode, int clanID, const std::string& req);
  // Notifies the game-logic server that the player's clan has changed. `sig` is the web server's signed approval.
  void SendSetClan(const std::string& sig);
  // Returns false for a blank text, and for lines that follow each other too fast. A text that is too long is cut.
  bool SendChatMessage(std::string message);
  bool SendGetMembersStates() { return _listener->OperationGetStates(); }
  // Tells the server which battle room the player is in. Zeros: none.
  bool SendMemberChangedState(int roomID, int serverIPV4);

  engine::Event<> OnConnectedServerEvent, OnDisconnectedFromServerEvent;
  engine::Event<const ClanChatMessage&> OnMessageReceivedEvent;
  engine::Event<ClanBlueprintRequest&> OnBlueprintRequestedEvent;
  engine::Event<const clan::EvDonateBlueprint&, ClanBlueprintRequest&> OnBlueprintDonatedEvent;
  engine::Event<ClanRequest&> OnInviteAddedEvent, OnInviteRejectedEvent;
  engine::Event<ClanRequest&, ClanMember*> OnInviteAcceptedEvent;  // null if the user was a member already
  engine::Event<> OnNameAndTagChangedEvent, OnDescChangedEvent, OnLogoChangedEvent, OnClanUpgradedEvent,
      OnClanAccessRulesChangedEvent;
  engine::Event<ClanMember&> OnNewMemberJoinedEvent, OnClanMemberLeftEvent, OnClanMemberRemovedEvent,
      OnMemberAccessLevelChangedEvent, OnMemberStateChangedEvent;
  engine::Event<> OnMembersStatesUpdatedEvent;
  // New entries of the clan's log.
  engine::Event<const ClanInvitationAcceptedEvent&> OnAddedInviteAcceptedEvent, OnAddedNewMemberJoinedEvent;
  engine::Event<const ClanMemberLeftEvent&> OnAddedClanMemberLeftEvent;
  engine::Event<const ClanMemberRemovedEvent&> OnAddedClanMemberRemovedEvent;
  static inline engine::Event<const Clan*> OnLocalUserExcludedEvent;  // raised before the clan is removed

 protected:
  Listener* GetListener() const override { return _listener.get(); }

 private:
  void OnConnected();
  void OnDisconnect(const std::string& reason);

  void ReloadClan();
  void CheckMember(int userID, bool isMember);
  void CheckClan();
  void SubscribeToClan();
  void OnJoinedToClan(const clan::EvJoin& data);
  void ProcessNewMember(const clan::EvJoin& data);
  void OnLocalUserAccepted(const clan::LocalUserJoinRequestAcceptedResponse& data);
  void OnMemberStatesUpdated(const clan::GetStatesResponse& data);
  void OnMemberGone(const ClanMember& member);
  bool ResendState() { return _listener->OperationChangeState(_roomID, _serverIPV4); }
  void OnEnteredRoom();
  // Sends the player's state to the clan's room, and requests those of the other members.
  void ExchangeStates() {
    ResendState();
    SendGetMembersStates();
  }

  void ApplyStates() const;

  std::unique_ptr<ClanListener> _listener;
  ActionRateLimit _chatRateLimit{ActionRateLimit::kIntervalMSec, ActionRateLimit::kClientMaxBurst};
  // Active between Subscribe and Unsibscribe. Replies of the web server that arrive after Unsibscribe are ignored.
  engine::Subscriptions _subscriptions;
  int _pendingReloads = 0;           // requests of ReloadClan without a reply yet
  int _roomID = 0, _serverIPV4 = 0;  // the last reported battle room
  clan::GetStatesResponse _states;   // the last reply to SendGetMembersStates
  int64_t _statesTime = 0;
};
