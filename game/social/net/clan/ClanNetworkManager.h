#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "game/core/singletons/SceneSingleton.h"
#include "game/net/protocol/ActionRateLimit.h"
#include "game/net/realtime/ServerConnection.h"
#include "game/social/ClanNotificationsManager.h"
#include "game/social/net/clan/ClanListener.h"

// This folder is the connection to the clan server: the listener speaks, and the manager applies what it hears.

class ClanMember;
class ClanBlueprintRequest;
struct ClanChatMessage;
struct ClanInvitationAcceptedEvent;
struct ClanMemberLeftEvent;
struct ClanMemberRemovedEvent;
struct ClanRequest;

// The connection to the clan server. It keeps LocalUserClan::Clan up to date, and raises its events for the windows
// once the clan has changed.
class ClanNetworkManager : public SceneSingleton<ClanNetworkManager, ServerConnection> {
 public:
  static constexpr int MAX_CHAT_MESSAGE_LENGTH = 500;  // UTF-16 units

  ClanNetworkManager();

  void Init();  // makes the listener, once
  void InitializeSingleton() override { Init(); }
  // Adds and removes the manager's handlers.
  void Subscribe();
  void Unsibscribe();
  void Restart() { Subscribe(); }
  void Dispose();

  // False, too, for a player whose level is too low for clans.
  bool Connect() override;
  using ServerConnection::Connect;

  ClanNotificationsManager NotificationManager;

  // An operation is sent once, and answers whether the connection took it.

  // An action that the web server has approved: its signed text, word for word.
  bool SendRequest(clan::OperationCode requestCode, int clanID, const std::string& req);
  void SendSetClan(const std::string& sig);  // to the game-logic server
  // Returns false for a blank text, and for lines that follow each other too fast. A text that is too long is cut.
  bool SendChatMessage(std::string message);
  bool SendGetMembersStates() { return _listener->OperationGetStates(); }
  // The battle room that the player is in; zeros: none.
  bool SendMemberChangedState(int roomID, int serverIPV4);

  engine::Event<> OnConnectedServerEvent, OnDisconnectedFromServerEvent;
  engine::Event<const ClanChatMessage&> OnMessageReceivedEvent;
  engine::Event<ClanBlueprintRequest&> OnBlueprintRequestedEvent;
  engine::Event<const clan::EvDonateBlueprint&, ClanBlueprintRequest&> OnBlueprintDonatedEvent;
  engine::Event<ClanRequest&> OnInviteAddedEvent, OnInviteRejectedEvent;
  engine::Event<ClanRequest&, ClanMember*> OnInviteAcceptedEvent;  // null: he was a member already
  engine::Event<> OnNameAndTagChangedEvent, OnDescChangedEvent, OnLogoChangedEvent, OnClanUpgradedEvent,
      OnClanAccessRulesChangedEvent;
  engine::Event<ClanMember&> OnNewMemberJoinedEvent, OnClanMemberLeftEvent, OnClanMemberRemovedEvent,
      OnMemberAccessLevelChangedEvent, OnMemberStateChangedEvent;
  engine::Event<> OnMembersStatesUpdatedEvent;
  // New entries of the clan's log.
  engine::Event<const ClanInvitationAcceptedEvent&> OnAddedInviteAcceptedEvent, OnAddedNewMemberJoinedEvent;
  engine::Event<const ClanMemberLeftEvent&> OnAddedClanMemberLeftEvent;
  engine::Event<const ClanMemberRemovedEvent&> OnAddedClanMemberRemovedEvent;
  static inline engine::Event<const Clan*> OnLocalUserExcludedEvent;  // while the player still is in it

 protected:
  Listener* GetListener() const override { return _listener.get(); }

 private:
  void OnConnected();
  void OnDisconnect(const std::string& reason);

  void ReloadClan();
  void CheckMember(int userID, bool isMember);
  void CheckClan();
  void FollowClan();
  void OnJoinedToClan(const clan::EvJoin& data);
  void ProcessNewMember(const clan::EvJoin& data);
  void OnLocalUserAccepted(const clan::LocalUserJoinRequestAcceptedResponse& data);
  void OnMemberStatesUpdated(const clan::GetStatesResponse& data);
  void OnGone(const ClanMember& member);
  bool RepeatState() { return _listener->OperationChangeState(_roomID, _serverIPV4); }
  void OnEnteredRoom();
  // The room hears where the player is, and he where its others are.
  void ExchangeStates() {
    RepeatState();
    SendGetMembersStates();
  }

  void ApplyStates() const;

  std::unique_ptr<ClanListener> _listener;
  ActionRateLimit _chatRateLimit{ActionRateLimit::kIntervalMSec, ActionRateLimit::kClientMostAtOnce};
  // Lives while the manager follows the listener: what the web server answers after a tear-down is dropped.
  engine::Subscriptions _subscriptions;
  int _reloads = 0;                  // of the clan, in transit
  int _roomID = 0, _serverIPV4 = 0;  // where the player was last said to be
  clan::GetStatesResponse _states;   // the last that came
  int64_t _statesTime = 0;
};
