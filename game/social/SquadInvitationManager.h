#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/SceneSingleton.h"
#include "game/social/Squad.h"

// Remembers the squad invitations that the local user received and sent. A sent one is pending until it expires or is
// obsolete.
class SquadInvitationManager : public SceneSingleton<SquadInvitationManager> {
 public:
  const std::vector<Squad::ReceivedInvitation>& ReceivedInvitation() const { return _received; }  // one per inviter
  // Returns the last received invitation and counts it as shown. Null if it was shown before, or is too old to be
  // accepted.
  const Squad::ReceivedInvitation* TakeUnseen();
  const std::vector<Squad::SentInvitation>& SentInvitation() const { return _sent; }
  bool HaveSentInvitation(int squadID, int invitedUserID) const;

  engine::Event<const Squad::SentInvitation&> OnSentInvitationAddedEvent, OnSentInvitationRemovedEvent;
  engine::Event<const Squad::ReceivedInvitation&> OnReceivedInvitationAddedEvent;
  engine::Event<> OnReceivedInvitationsClearedEvent;

  void Restart();  // subscribes to the events of squad and clan
  void Dispose();

 private:
  void OnSent(int invitedUserID);
  void OnReceived(const Squad::ReceivedInvitation& invitation);
  void OnInNewSquad();
  engine::Routine Expire(int invitedUserID);
  // Removes the sent invitations for which `isOver` returns true, last first.
  void RemoveSent(const std::function<bool(const Squad::SentInvitation&)>& isOver);
  void RemoveSentTo(int userID);
  void RemoveAllSent();

  std::vector<Squad::ReceivedInvitation> _received;
  double _unseenUntil = 0;  // until when TakeUnseen returns the last received one; 0 after it did
  std::vector<Squad::SentInvitation> _sent;
  std::map<int, double> _sentTimes;  // when the last invitation to each user was sent
  engine::Subscriptions _subscriptions;
};
