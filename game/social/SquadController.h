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

// This folder has the other players: clans, friends and squads, with their chats and news.

// Keeps the squad that the local user is in, as the social server tells it. What is asked for here only sends a
// request; the squad changes when the server has agreed.
class SquadController : public Singleton<SquadController> {
 public:
  Squad* CurrentSquad() const { return _currentSquad.get(); }  // or null

  // Follows the social connection.
  void Subscribe();
  void Unsubscribe() { _subscriptions.End(); }
  void Clean();

  // --- What the player asks for. False, with an error in the log, where it is not his to do. A handler hears once
  // whether it was done; a request that is refused at once does not call it, unless it could not be sent.
  using OnDone = engine::Callback<bool>;
  bool CreateSquad(Squad::LobbyType type, GameModeType mode, const std::string& mapName, OnDone onDone);
  bool JoinSquad(int squadID, OnDone onDone);  // leaves another one first
  bool LeaveCurrentSquad(OnDone onDone);
  bool InviteMember(int userID);
  bool SendChatMessage(std::string text);

  // --- What its owner decides.
  bool KickMember(int userID);
  void KickAllPlayersExceptOwner();
  void KickExcessPlayersFromEndOfList(int excessMembersCount);
  // A private squad has two teams, which everybody gets a place in. An open one begins with its owner alone: ask him
  // first.
  bool SetSquadType(Squad::LobbyType type);
  bool SetGameMode(GameModeType mode);  // the player is told when the squad is too large for it
  bool SetMap(const MapPtr& map);
  bool ChangeMemberTeam(int userID, int team);
  bool ToggleMemberTeam(const Squad::Member& member);
  bool SetAutoTeamForMember(const Squad::Member& member);
  bool SetAutoTeamForEachMember();

  // Why the player is out of his squad though he did not leave it. It waits until it is taken, as he may be in a
  // battle.
  struct ExitReason {
    enum Reason { None, Removed, OwnerLeft, ConnectionLost } reason = None;
    std::string who;
  };
  ExitReason TakeExitReason() { return std::exchange(_exitReason, {}); }

  // A friend who is to be invited once he and the squad are ready for it; 0: none. The next squad begins without.
  int InviteFriendOnSquadCreated = 0;

  // --- The owner takes the squad into a battle; see CreateSquadConnector.
  // Asks the web server for the squad's signature. It is empty if the server refuses because the squad has changed, and
  // null without a reply.
  void SendMakeBattleSquadOnAjax(engine::Callback<const std::optional<std::string>&> onSignature);
  // The battle server has made a battle squad: the members may come. False when it was not sent.
  bool SendSquadReady(const std::string& battleServerInfoJson, int battleSquadID, const engine::Dictionary& data);
  // For the other members, who follow him: the server, and the battle squad there.
  static inline engine::Event<const ServerConfigPtr&, int> OnSquadRoomReady;

  engine::Event<bool> OnLocalUserCreatedNewSquadEvent, OnLocalUserJoinedEvent;  // only with true
  engine::Event<bool> OnLocalUserLeftEvent;                                     // false when the server refused
  engine::Event<> OnOutOfSquadEvent;                                            // see TakeExitReason
  engine::Event<bool, int> OnLocalUserSentInvitationEvent;                      // true, and who was invited
  engine::Event<social::ReturnCode> OnBattleSquadReadyOpDoneEvent;
  engine::Event<const Squad::ReceivedInvitation&> OnInvitationReceivedEvent;
  engine::Event<Squad::Member&> OnNewMemberJoinedEvent, OnMemberLeftEvent, OnMemberTeamChangedEvent;
  engine::Event<Squad::Member&, Squad::Member*> OnMemberHasBeenKickedEvent;  // and by whom, or null
  engine::Event<const Squad::ChatMessage&> OnNewChatMessageReceivedEvent;
  // All three after every change of the options.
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
  // Refusals are logged with their reason; without a squad these are silent.
  bool IsSquadInited(const char* operation) const;
  bool IsOwnerOfSquad(const char* operation) const;
  bool SendSquadOptionsChanging(Squad::LobbyType type, GameModeType mode, const MapPtr& map);

  std::unique_ptr<Squad> _currentSquad;
  OnDone _onSquadCreationDoneHandler, _onJoiningDoneHandler, _onSquadLeavingDoneHandler;
  ExitReason _exitReason;
  bool _isLeaving = false;  // nothing can be asked in the squad any more
  engine::Subscriptions _subscriptions;
};
