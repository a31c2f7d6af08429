#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/net/protocol/SocialRecords.h"
#include "game/net/servers/ServerConfig.h"
#include "game/social/Squad.h"

// This folder contains clans, friends and squads, with their chats and notifications.

// Manages the local user's squad. The operations only send requests; the squad changes with the social server's replies
// and events.
class SquadController : public Singleton<SquadController> {
 public:
  Squad* CurrentSquad() const { return _currentSquad.get(); }  // null outside a squad

  // Subscribes to the social connection.
  void Subscribe();
  void Unsubscribe() { _subscriptions.End(); }
  void Clean();

  // --- Operations of all members. They return false and log an error if the player may not do this; `onDone` is not
  // called then. Otherwise it is called once with the result, also if the request could not be sent.
  using OnDone = engine::Callback<bool>;
  bool CreateSquad(Squad::LobbyType type, GameModeType mode, const std::string& mapName, OnDone onDone);
  bool JoinSquad(int squadID, OnDone onDone);  // leaves the current squad first
  bool LeaveCurrentSquad(OnDone onDone);
  bool InviteMember(int userID);
  bool SendChatMessage(std::string text);

  // --- Operations of the owner.
  bool KickMember(int userID);
  void KickAllPlayersExceptOwner();
  void KickExcessPlayersFromEndOfList(int excessMembersCount);
  // Changing to a private squad assigns all members to two teams. Changing to an open one removes all other members, so
  // ask the player first.
  bool SetSquadType(Squad::LobbyType type);
  bool SetGameMode(GameModeType mode);  // shows an error if the squad is too large for the mode
  bool SetMap(const MapPtr& map);
  bool ChangeMemberTeam(int userID, int team);
  bool ToggleMemberTeam(const Squad::Member& member);
  bool SetAutoTeamForMember(const Squad::Member& member);
  bool SetAutoTeamForEachMember();

  // The reason why the player lost the squad without leaving it. Kept until it is taken, because the player may be in a
  // battle.
  struct ExitReason {
    enum Reason { None, Removed, OwnerLeft, ConnectionLost } reason = None;
    std::string who;
  };
  ExitReason TakeExitReason() { return std::exchange(_exitReason, {}); }

  // The id of a friend to invite as soon as the friend and the squad are ready; 0: none. Reset for each new squad.
  int InviteFriendOnSquadCreated = 0;

  // --- Start of a battle by the owner; see CreateSquadConnector.
  // Asks the web server for the squad's signature. It is empty if the server refuses because the squad has changed, and
  // null without a reply.
  void SendMakeBattleSquadOnAjax(engine::Callback<const std::optional<std::string>&> onSignature);
  // Tells the members that the battle server has created the battle squad. Returns false if it was not sent.
  bool SendSquadReady(const std::string& battleServerInfoJson, int battleSquadID, const engine::Dictionary& data);
  // Raised for all members except the leader when the leader has started a battle. The arguments are the battle server
  // and the id of the squad there.
  static inline engine::Event<const ServerConfigPtr&, int> OnSquadRoomReady;

  engine::Event<bool> OnLocalUserCreatedNewSquadEvent, OnLocalUserJoinedEvent;  // the argument is always true
  engine::Event<bool> OnLocalUserLeftEvent;                                     // false if the server refused
  engine::Event<> OnOutOfSquadEvent;                                            // TakeExitReason returns the reason
  // The first argument is always true; the second is the invited user's id.
  engine::Event<bool, int> OnLocalUserSentInvitationEvent;
  engine::Event<social::ReturnCode> OnBattleSquadReadyOpDoneEvent;
  engine::Event<const Squad::ReceivedInvitation&> OnInvitationReceivedEvent;
  engine::Event<Squad::Member&> OnNewMemberJoinedEvent, OnMemberLeftEvent, OnMemberTeamChangedEvent;
  engine::Event<Squad::Member&> OnMemberProfileChangedEvent;  // such as the name, card or level
  engine::Event<Squad::Member&, Squad::Member*>
      OnMemberHasBeenKickedEvent;  // the removed member, and who removed it (may be null)
  engine::Event<const Squad::ChatMessage&> OnNewChatMessageReceivedEvent;
  // All three are raised after any change of the options.
  engine::Event<> OnSquadTypeHasBeenChangedEvent, OnSquadGameModeHasBeenChangedEvent, OnSquadMapHasBeenChangedEvent;

 private:
  void OnCreated(const social::OperationSquadResponse& data);
  void OnJoined(const social::JoinSquadResponse& data);
  void OnMemberJoined(const social::JoinSquadEvent& data);
  void OnMemberLeft(const social::LeaveSquadEvent& data);
  void OnMemberKicked(const social::KickSquadEvent& data);
  void OnChatMessage(const social::ChatSquadEvent& data);
  void OnOptionsChanged(const social::ChangeOptionSquadEvent& data);
  void OnMemberChangedTeam(const social::ChangeTeamSquadEvent& data);
  void OnBattleSquadReady(const social::BattleSquadReadyEvent& data);
  void OnConnectionLost();
  void NoteExitReason(ExitReason why);
  // IsSquadInited and IsOwnerOfSquad log the reason if they return false, unless there is no squad.
  bool IsSquadInited(const char* operation) const;
  bool IsOwnerOfSquad(const char* operation) const;
  bool SendSquadOptionsChanging(Squad::LobbyType type, GameModeType mode, const MapPtr& map);

  std::unique_ptr<Squad> _currentSquad;
  OnDone _onSquadCreationDoneHandler, _onJoiningDoneHandler, _onSquadLeavingDoneHandler;
  ExitReason _exitReason;
  bool _isLeaving = false;  // the request to leave is pending; blocks further operations in the squad
  engine::Subscriptions _subscriptions;
};
