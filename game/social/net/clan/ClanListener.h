#pragma once

#include "game/net/protocol/ClanRecords.h"
#include "game/net/realtime/Listener.h"

// The connection to the clan server. Sends the operations, and decodes replies and events.
class ClanListener : public Listener {
 public:
  using Listener::Listener;

  // The operations return whether the peer accepted the message.

  // Sends an action that the web server has approved. `signature` is the web server's signed text, unchanged.
  bool OperationRequest(clan::OperationCode code, int clanId, const std::string& signature);
  bool OperationChatMessage(const std::string& text);
  // Tells the server which battle room the player is in. Zeros: none.
  bool OperationChangeState(int roomId, int ipv4);
  bool OperationGetStates();

  engine::Event<> OnEnteredRoom;  // the server has accepted the player into the clan's room
  engine::Event<const clan::LocalUserJoinRequestAcceptedResponse&> OnLocalUserJoinRequestAcceptedEvent;
  engine::Event<const clan::EvAcceptInvite&> OnAcceptInvite;
  engine::Event<const clan::EvAddInvite&> OnAddInvite;
  engine::Event<const clan::EvBlueprintRequest&> OnBlueprintRequest;
  engine::Event<const clan::EvChangeDescription&> OnChangeDescription;
  engine::Event<const clan::EvChangeLogo&> OnChangeLogo;
  engine::Event<const clan::EvChangeMemberLevel&> OnChangeMemberLevel;
  engine::Event<const clan::EvChangeAccess&> OnChangeAccess;
  engine::Event<const clan::EvChangeNameTag&> OnChangeNameTag;
  engine::Event<const clan::EvUpgradeClan&> OnUpgradeClan;
  engine::Event<const clan::EvChatMessage&> OnChatMessage;
  engine::Event<const clan::EvDeclineInvite&> OnDeclineInvite;
  engine::Event<const clan::EvDonateBlueprint&> OnDonateBlueprint;
  engine::Event<const clan::EvJoin&> OnJoin;
  engine::Event<const clan::EvLeave&> OnLeave;
  engine::Event<const clan::EvRemove&> OnRemove;
  engine::Event<const clan::EvUnjoin&> OnUnjoin;
  engine::Event<const clan::EvChangeState&> OnChangeState;
  engine::Event<const clan::GetStatesResponse&> OnGetStates;

  void OnOperationResponse(const engine::OperationResponse& response) override;
  void OnEvent(const engine::EventData& event) override;
};
