#include "game/social/SquadInvitationManager.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "engine/base/Time.h"
#include "game/core/config/Configuration.h"
#include "game/social/ClanMember.h"
#include "game/social/SquadController.h"
#include "game/social/net/clan/ClanNetworkManager.h"

using namespace engine;

void SquadInvitationManager::Restart() {
  _subscriptions.End();
  const Object* const owner = _subscriptions;

  SquadController& squads = SquadController::Instance();
  squads.OnLocalUserSentInvitationEvent.Add(owner, [this](bool, int invitedUserID) { OnSent(invitedUserID); });
  squads.OnLocalUserCreatedNewSquadEvent.Add(owner, [this](bool) { OnInNewSquad(); });
  squads.OnLocalUserJoinedEvent.Add(owner, [this](bool) { OnInNewSquad(); });
  squads.OnInvitationReceivedEvent.Add(owner, [this](const auto& invitation) { OnReceived(invitation); });
  squads.OnMemberHasBeenKickedEvent.Add(owner, [this](auto& kicked, auto*) { RemoveSentTo(kicked.UserID); });
  squads.OnMemberLeftEvent.Add(owner, [this](auto& member) { RemoveSentTo(member.UserID); });
  squads.OnBattleSquadReadyOpDoneEvent.Add(owner, [this](social::ReturnCode rc) {
    if (rc == social::ReturnCode::Ok) RemoveAllSent();
  });

  ClanNetworkManager& clan = ClanNetworkManager::Instance();
  clan.OnMemberStateChangedEvent.Add(owner, [this](ClanMember& member) { RemoveSentTo(member.UserID); });
  clan.OnMembersStatesUpdatedEvent.Add(owner, [this] { RemoveAllSent(); });
}

void SquadInvitationManager::Dispose() {
  StopAllRoutines();
  _subscriptions.End();
  _received.clear();
  _sent.clear();
}

bool SquadInvitationManager::HaveSentInvitation(int squadID, int invitedUserID) const {
  return std::ranges::count(_sent, Squad::SentInvitation{squadID, invitedUserID}) > 0;
}

void SquadInvitationManager::OnSent(int invitedUserID) {
  const Squad* squad = SquadController::Instance().CurrentSquad();
  if (!squad || HaveSentInvitation(squad->ID, invitedUserID)) return;
  const Squad::SentInvitation invitation{squad->ID, invitedUserID};
  _sent.push_back(invitation);
  StartRoutine(Expire(invitedUserID));
  OnSentInvitationAddedEvent(invitation);
}

Routine SquadInvitationManager::Expire(int invitedUserID) {
  const double sent = _sentTimes[invitedUserID] = Time::Now();
  co_await WaitSeconds{static_cast<float>(Configuration::SquadSentInvitationLifeTime)};
  // If the user was invited again meanwhile, the new invitation expires later.
  if (_sentTimes[invitedUserID] == sent) RemoveSentTo(invitedUserID);
}

void SquadInvitationManager::OnReceived(const Squad::ReceivedInvitation& invitation) {
  std::erase_if(_received, [&](const auto& held) { return held.InviterID == invitation.InviterID; });
  _received.push_back(invitation);
  // The server accepts an answer within two minutes. The notice is shown for some of this time.
  constexpr double kMaxAgeSec = 100;
  _unseenUntil = Time::Now() + kMaxAgeSec;
  OnReceivedInvitationAddedEvent(invitation);
}

const Squad::ReceivedInvitation* SquadInvitationManager::TakeUnseen() {
  const bool isUnseen = Time::Now() < std::exchange(_unseenUntil, 0) && !_received.empty();
  return isUnseen ? &_received.back() : nullptr;
}

void SquadInvitationManager::OnInNewSquad() {
  _received.clear();
  OnReceivedInvitationsClearedEvent();
  RemoveAllSent();
}

void SquadInvitationManager::RemoveSent(const std::function<bool(const Squad::SentInvitation&)>& isOver) {
  std::vector<Squad::SentInvitation> removed;
  std::ranges::copy_if(_sent, std::back_inserter(removed), isOver);
  std::erase_if(_sent, isOver);
  for (const auto& invitation : std::views::reverse(removed)) OnSentInvitationRemovedEvent(invitation);
}

void SquadInvitationManager::RemoveSentTo(int userID) {
  RemoveSent([userID](const Squad::SentInvitation& invitation) { return invitation.InvitedUserID == userID; });
}

void SquadInvitationManager::RemoveAllSent() {
  RemoveSent([](const Squad::SentInvitation&) { return true; });
}
