#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/net/protocol/SocialRecords.h"
#include "game/net/servers/ServerConfig.h"
#include "game/social/Squad.h"

// This folder has the other players: clans, friends and squads, with their chats and news.

// Keeps the squad that the local user is in, as the social server tells it.
class SquadController : public Singleton<SquadController> {
 public:
  Squad* CurrentSquad() const { return _currentSquad.get(); }  // or null

  // Follows the social connection.
  void Subscribe();
  void Unsubscribe() { _subscriptions.End(); }
  void Clean() { _currentSquad.reset(); }

  // --- The owner takes the squad into a battle; see CreateSquadConnector.
  // Asks the web server for the squad's signature. It is empty when there is none.
  void SendMakeBattleSquadOnAjax(engine::Callback<const std::string&> onSignature);
  // The battle server has made a battle squad: the members may come. False when it was not sent.
  bool SendSquadReady(const std::string& battleServerInfoJson, int battleSquadID, const engine::Dictionary& data);
  // For the other members, who follow him: the server, and the battle squad there.
  static inline engine::Event<const ServerConfigPtr&, int> OnSquadRoomReady;

  engine::Event<bool> OnLocalUserCreatedNewSquadEvent, OnLocalUserJoinedEvent;  // only with true
  engine::Event<bool> OnLocalUserLeftEvent;                                     // false when the server refused
  engine::Event<bool, int> OnLocalUserSentInvitationEvent;                      // true, and who was invited
  engine::Event<social::ReturnCode> OnBattleSquadReadyOpDoneEvent;
  engine::Event<const Squad::ReceivedInvitation&> OnInvitationReceivedEvent;
  engine::Event<Squad::Member&> OnNewMemberJoinedEvent, OnMemberLeftEvent;
  engine::Event<Squad::Member&, Squad::Member*> OnMemberHasBeenKickedEvent;  // and by whom, or null
  engine::Event<> OnSquadTypeHasBeenChangedEvent;

 private:
  void OnCreated(const social::OperationSquadResponse& data);
  void OnJoined(const social::JoinSquadResponse& data);
  void OnMemberJoined(const social::JoinSquadEvent& data);
  void OnMemberLeft(const social::LeaveSquadEvent& data);
  void OnMemberKicked(const social::KickSquadEvent& data);
  void OnOptionsChanged(const social::ChangeOptionSquadEvent& data);
  void OnMemberChangedTeam(const social::ChangeTeamSquadEvent& data);
  void OnBattleSquadReady(const social::BattleSquadReadyEvent& data);
  void OnConnectionLost();
  bool IsOwnerOfSquad(const char* operation) const;  // logs why not

  std::unique_ptr<Squad> _currentSquad;
  engine::Subscriptions _subscriptions;
};
