#include "game/social/SquadController.h"

#include "engine/base/Log.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/net/SocialNetworkManager.h"

using namespace engine;
using namespace social;

void SquadController::Subscribe() {
  if (_subscriptions.IsActive()) {
    Log::Error("[SquadController.Subscribe] Already subscribed!");
    return;
  }
  const Object* const owner = _subscriptions;
  SocialNetworkManager& server = SocialNetworkManager::Instance();

  server.OnSquadCreatedOpDone.Add(owner, [this](const OperationSquadResponse& data, ReturnCode rc) {
    if (rc == ReturnCode::Ok) OnCreated(data);
  });
  server.OnJoinedToSquadOpDone.Add(owner, [this](const JoinSquadResponse& data, ReturnCode rc) {
    if (rc == ReturnCode::Ok) OnJoined(data);
  });
  // Whatever the server answers, the player wanted to leave.
  server.OnLeftSquadOpDone.Add(owner, [this](const LeaveSquadResponse&, ReturnCode rc) {
    _currentSquad.reset();
    OnLocalUserLeftEvent(rc == ReturnCode::Ok);
  });
  server.OnInviteToSquadOpDone.Add(owner, [this](const Invite2SquadResponse& data, ReturnCode rc) {
    if (rc == ReturnCode::Ok) OnLocalUserSentInvitationEvent(true, data.UserId);
  });
  server.OnBattleSquadReadyOpDone.Add(
      owner, [this](const OperationSquadResponse&, ReturnCode rc) { OnBattleSquadReadyOpDoneEvent(rc); });

  server.OnInviteToSquadEvent.Add(owner, [this](const Invite2SquadEvent& data) {
    OnInvitationReceivedEvent({data.SquadId, data.InviterId, data.Name, data.Tag});
  });
  // The others are about the current squad.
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
  follow(server.OnSquadOptionChangedEvent, "Ev_OnSquadOptionChangedEvent", &SquadController::OnOptionsChanged);
  follow(server.OnSquadMemberTeamChangedEvent, "Ev_OnSquadMemberTeamChangedEvent",
         &SquadController::OnMemberChangedTeam);
  follow(server.OnBattleSquadReadyEvent, "Ev_OnBattleSquadReadyEvent", &SquadController::OnBattleSquadReady);
  server.OnDisconnectedEvent.Add(owner, [this] { OnConnectionLost(); });
}

void SquadController::OnCreated(const OperationSquadResponse& data) {
  // The members follow one by one, the local user first.
  _currentSquad = std::make_unique<Squad>(data.SquadID, LocalUser::UserID(), data.SquadType);
  _currentSquad->SetOptions(data.GameMode, data.MapName);
  OnLocalUserCreatedNewSquadEvent(true);
}

void SquadController::OnJoined(const JoinSquadResponse& data) {
  _currentSquad = std::make_unique<Squad>(data.SquadId, data.SquadOwnerID, data.LobbyType);
  _currentSquad->SetOptions(data.Mode, data.Map);
  for (const Dictionary& player : data.Players.value_or(Entries())) {
    try {
      const auto entry = ReadRecord<SquadPlayerEntry>(player);
      if (Squad::Member* const member = _currentSquad->AddMember(entry.UserId, entry.Name)) member->Team = entry.Team;
    } catch (const WireError& error) {
      Log::Error("[SquadController.Op_OnJoinedToSquad] An entry is no member: {0}", error.what());
    }
  }
  OnLocalUserJoinedEvent(true);
}

void SquadController::OnMemberJoined(const JoinSquadEvent& data) {
  Squad::Member* const member = _currentSquad->AddMember(data.UserID, data.Name);
  if (!member) return;
  member->Team = data.TeamId;
  OnNewMemberJoinedEvent(*member);
}

void SquadController::OnMemberLeft(const LeaveSquadEvent& data) {
  if (const auto member = _currentSquad->RemoveMember(data.UserID)) OnMemberLeftEvent(*member);
}

void SquadController::OnMemberKicked(const KickSquadEvent& data) {
  const auto kicked = _currentSquad->RemoveMember(data.UserID);
  if (!kicked) return;
  OnMemberHasBeenKickedEvent(*kicked, _currentSquad->FindMember(data.FromUserId));
  if (kicked->UserID == LocalUser::UserID()) _currentSquad.reset();
}

void SquadController::OnOptionsChanged(const ChangeOptionSquadEvent& data) {
  _currentSquad->Type = data.LobbyType;
  _currentSquad->SetOptions(data.Mode, data.Map);
  OnSquadTypeHasBeenChangedEvent();
}

void SquadController::OnMemberChangedTeam(const ChangeTeamSquadEvent& data) {
  if (Squad::Member* const member = _currentSquad->FindMember(data.UserID)) member->Team = data.TeamId;
}

void SquadController::OnConnectionLost() {
  // The server has taken the player out of the squad.
  if (_currentSquad) OnLocalUserLeftEvent(true);
  _currentSquad.reset();
}
