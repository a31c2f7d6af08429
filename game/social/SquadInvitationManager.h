#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/SceneSingleton.h"
#include "game/social/Squad.h"

// Remembers the squad invitations that the local user got and sent. A sent one is pending for some seconds, or until it
// has lost its sense.
class SquadInvitationManager : public SceneSingleton<SquadInvitationManager> {
 public:
  const std::vector<Squad::ReceivedInvitation>& ReceivedInvitation() const { return _received; }  // one an inviter
  float ReceivedSecondsLeft() const;  // of the last one; 0 when it is over
  const std::vector<Squad::SentInvitation>& SentInvitation() const { return _sent; }
  bool HaveSentInvitation(int squadID, int invitedUserID) const;

  engine::Event<const Squad::SentInvitation&> OnSentInvitationAddedEvent, OnSentInvitationRemovedEvent;
  engine::Event<const Squad::ReceivedInvitation&> OnReceivedInvitationAddedEvent;
  engine::Event<> OnReceivedInvitationsClearedEvent;

  void Restart();  // follows the squad and the clan
  void Dispose();

 private:
  void OnSent(int invitedUserID);
  void OnReceived(const Squad::ReceivedInvitation& invitation);
  void OnInNewSquad();
  engine::Routine Expire(int invitedUserID);
  // The sent ones that the predicate accepts, last first.
  void RemoveSent(const std::function<bool(const Squad::SentInvitation&)>& isOver);
  void RemoveSentTo(int userID);
  void RemoveAllSent();

  std::vector<Squad::ReceivedInvitation> _received;
  double _lastReceived = 0;
  std::vector<Squad::SentInvitation> _sent;
  std::map<int, double> _sentTimes;  // of the last one to each user
  engine::Subscriptions _subscriptions;
};
