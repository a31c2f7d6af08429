#include "game/social/SquadController.h"

#include "engine/base/Log.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/SocialRefusal.h"
#include "game/social/net/SocialNetworkManager.h"

using namespace engine;
using namespace social;

namespace {

// Returns whether the server agreed. Shows the reason of a refusal.
bool IsSquadOpDone(ReturnCode returnCode, const char* handler, const auto& data) {
  if (returnCode != ReturnCode::Ok) ShowSocialRefusal(returnCode, Format("[{0}] data={1}", handler, data));
  return returnCode == ReturnCode::Ok;
}

// Clears the handler before the call, because it may start the next request.
void Finish(SquadController::OnDone& handler, bool isDone) {
  std::exchange(handler, {})(isDone);
}

}  // namespace

void SquadController::Subscribe() {
  if (_subscriptions.IsActive()) {
    Log::Error("[SquadController.Subscribe] Already subscribed!");
    return;
  }
  const Object* const owner = _subscriptions;
  SocialNetworkManager& server = SocialNetworkManager::Instance();

  server.OnSquadCreatedOpDone.Add(owner, [this](const OperationSquadResponse& data, ReturnCode rc) {
    if (IsSquadOpDone(rc, "Op_OnSquadCreatedHandler", data)) OnCreated(data);
    Finish(_onSquadCreationDoneHandler, rc == ReturnCode::Ok);
    if (rc == ReturnCode::Ok) OnLocalUserCreatedNewSquadEvent(true);
  });
  server.OnJoinedToSquadOpDone.Add(owner, [this](const JoinSquadResponse& data, ReturnCode rc) {
    if (IsSquadOpDone(rc, "Op_OnJoinedToSquadHandler", data)) OnJoined(data);
    Finish(_onJoiningDoneHandler, rc == ReturnCode::Ok);
    if (rc == ReturnCode::Ok) OnLocalUserJoinedEvent(true);
  });
  // The player wanted to leave, so the squad is dropped even if the server refuses. SquadNotExist: the player had been
  // removed already.
  server.OnLeftSquadOpDone.Add(owner, [this](const LeaveSquadResponse& data, ReturnCode rc) {
    const bool isOut = rc == ReturnCode::Ok || rc == ReturnCode::SquadNotExist;
    if (!isOut) Log::Error("ERROR! [SquadController.Op_OnLeftSquadHandler] rc={0}, data={1}", rc, data);
    _currentSquad.reset();
    _isLeaving = false;
    Finish(_onSquadLeavingDoneHandler, isOut);
    OnLocalUserLeftEvent(isOut);
  });
  server.OnInviteToSquadOpDone.Add(owner, [this](const Invite2SquadResponse& data, ReturnCode rc) {
    if (IsSquadOpDone(rc, "Op_OnInviteToSquadHandler", data)) OnLocalUserSentInvitationEvent(true, data.UserId);
  });
  // Only errors matter here, because the changes arrive as events.
  const auto report = [&](auto& event, const char* handler) {
    event.Add(owner, [handler](const auto& data, ReturnCode rc) { IsSquadOpDone(rc, handler, data); });
  };
  report(server.OnKickFromSquadOpDone, "Op_OnKickFromSquadHandler");
  report(server.OnNewChatMessageOpDone, "Op_OnNewChatMessageHander");
  report(server.OnSquadMemberTeamChangedOpDone, "Op_OnSquadMemberTeamChangedOpDone");
  report(server.OnBattleSquadReadyOpDone, "Op_OnBattleSquadReadyOpDone");
  server.OnSquadOptionChangingOpDone.Add(
      owner, [](ReturnCode rc) { IsSquadOpDone(rc, "Op_OnSquadOptionChangingOpDone", ""); });
  server.OnBattleSquadReadyOpDone.Add(
      owner, [this](const OperationSquadResponse&, ReturnCode rc) { OnBattleSquadReadyOpDoneEvent(rc); });

  server.OnInviteToSquadEvent.Add(owner, [this](const Invite2SquadEvent& data) {
    OnInvitationReceivedEvent({data.SquadId, data.InviterId, data.Name, data.Tag});
  });
  // Subscribes to an event that needs a current squad.
  const auto follow = [&]<class Record>(Event<const Record&>& event, const char* handler,
                                        void (SquadController::*apply)(const Record&)) {
    event.Add(owner, [this, handler, apply](const Record& data) {
      if (_currentSquad) return (this->*apply)(data);
      Log::Error("SquadController [{0}] Squad is null! data={1}", handler, data);
    });
  };
  follow(server.OnJoinedToSquadEvent, "OnJoinedToSquadEventHandler", &SquadController::OnMemberJoined);
  follow(server.OnLeftSquadEvent, "OnLeftSquadEventHandler", &SquadController::OnMemberLeft);
  follow(server.OnKickFromSquadEvent, "OnKickFromSquadEventHandler", &SquadController::OnMemberKicked);
  follow(server.OnNewSquadChatMessageEvent, "OnNewChatMessageEventHandler", &SquadController::OnChatMessage);
  follow(server.OnSquadOptionChangedEvent, "Ev_OnSquadOptionChangedEvent", &SquadController::OnOptionsChanged);
  follow(server.OnSquadMemberTeamChangedEvent, "Ev_OnSquadMemberTeamChangedEvent",
         &SquadController::OnMemberChangedTeam);
  follow(server.OnBattleSquadReadyEvent, "Ev_OnBattleSquadReadyEvent", &SquadController::OnBattleSquadReady);
  server.OnDisconnectedEvent.Add(owner, [this] { OnConnectionLost(); });
}

void SquadController::OnCreated(const OperationSquadResponse& data) {
  // The members arrive as separate events, the local user first.
  _currentSquad = std::make_unique<Squad>(data.SquadID, LocalUser::UserID(), data.SquadType);
  _currentSquad->SetOptions(data.GameMode, data.MapName);
}

void SquadController::OnJoined(const JoinSquadResponse& data) {
  InviteFriendOnSquadCreated = 0;
  _currentSquad = std::make_unique<Squad>(data.SquadId, data.SquadOwnerID, data.LobbyType);
  _currentSquad->SetOptions(data.Mode, data.Map);
  for (const Dictionary& player : data.Players.value_or(Entries())) {
    try {
      _currentSquad->AddMember(ReadRecord<SquadPlayerEntry>(player));
    } catch (const WireError& error) {
      Log::Error("[SquadController.Op_OnJoinedToSquad] An entry is no member: {0}", error.what());
    }
  }
}

void SquadController::OnMemberJoined(const JoinSquadEvent& data) {
  const SquadPlayerEntry entry{.UserId = data.UserID,
                               .Name = data.Name,
                               .Team = data.TeamId,
                               .Tag = data.ClanTag,
                               .CardId = data.CardId,
                               .LogoId = data.LogoId,
                               .UserLevel = data.UserLevel,
                               .Trophy = data.Trophies,
                               .ClanLogoId = data.ClanLogoId};
  // The server sends a member again when his profile has changed.
  if (Squad::Member* const known = _currentSquad->FindMember(data.UserID)) {
    known->UpdateProfile(entry);
    return OnMemberProfileChangedEvent(*known);
  }
  Squad::Member* const member = _currentSquad->AddMember(entry);
  if (!member) return;
  if (_currentSquad->IsLocalUserSquadOwner()) SetAutoTeamForMember(*member);
  OnNewMemberJoinedEvent(*member);
}

// Removes the member from the squad, which ends when its owner leaves.
void SquadController::OnMemberLeft(const LeaveSquadEvent& data) {
  const auto member = _currentSquad->RemoveMember(data.UserID);
  if (!member) return;
  OnMemberLeftEvent(*member);
  if (!_currentSquad || member->UserID != _currentSquad->OwnerID) return;
  NoteExitReason({ExitReason::OwnerLeft, member->FullName()});
  LeaveCurrentSquad({});
}

void SquadController::OnMemberKicked(const KickSquadEvent& data) {
  const auto kicked = _currentSquad->RemoveMember(data.UserID);
  if (!kicked) return;
  Squad::Member* const by = _currentSquad->FindMember(data.FromUserId);
  OnMemberHasBeenKickedEvent(*kicked, by);
  if (kicked->UserID != LocalUser::UserID()) return;
  if (by) NoteExitReason({ExitReason::Removed, by->FullName()});
  _currentSquad.reset();
}

void SquadController::OnChatMessage(const ChatSquadEvent& data) {
  const Squad::Member* const sender = _currentSquad->FindMember(data.UserID);
  const Squad::ChatMessage message{data.UserID, sender ? sender->FullName() : ToText(data.UserID), data.Message,
                                   data.Time};
  if (_currentSquad->AddChatMessage(message)) OnNewChatMessageReceivedEvent(message);
}

void SquadController::OnOptionsChanged(const ChangeOptionSquadEvent& data) {
  _currentSquad->Type = data.LobbyType;
  _currentSquad->SetOptions(data.Mode, data.Map);
  OnSquadTypeHasBeenChangedEvent();
  OnSquadGameModeHasBeenChangedEvent();
  OnSquadMapHasBeenChangedEvent();
}

void SquadController::OnMemberChangedTeam(const ChangeTeamSquadEvent& data) {
  Squad::Member* const member = _currentSquad->FindMember(data.UserID);
  if (!member) return;
  member->SetTeam(data.TeamId);
  OnMemberTeamChangedEvent(*member);
}

void SquadController::OnConnectionLost() {
  _isLeaving = false;
  Finish(_onSquadCreationDoneHandler, false);
  Finish(_onJoiningDoneHandler, false);
  // Leaving has succeeded, because the server removes disconnected players from their squad.
  Finish(_onSquadLeavingDoneHandler, true);
  if (!std::exchange(_currentSquad, nullptr)) return;
  OnLocalUserLeftEvent(true);
  NoteExitReason({ExitReason::ConnectionLost, ""});
}

void SquadController::NoteExitReason(ExitReason why) {
  _exitReason = std::move(why);
  OnOutOfSquadEvent();
}

void SquadController::Clean() {
  _currentSquad.reset();
  // There will be no reply to a pending request. The next squad must not wait for it.
  _isLeaving = false;
  _onSquadLeavingDoneHandler = {};
  _exitReason = {};
}
