#pragma once

#include "game/net/protocol/ClanRecords.h"
#include "game/net/realtime/Listener.h"

// The connection to the clan server: it sends the operations and decodes what happens in the clan.
class ClanListener : public Listener {
 public:
  using Listener::Listener;

  // An operation is sent once, and answers whether the peer took it.

  // An action that the web server has approved: its signed text, word for word.
  bool OperationRequest(clan::OperationCode code, int clanId, const std::string& signature);
  bool OperationChatMessage(const std::string& text);
  // The battle room that the player is in; zeros: none.
  bool OperationChangeState(int roomId, int ipv4);
  bool OperationGetStates();

  engine::Event<> OnEnteredRoom;  // of the player's clan, by whichever way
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
