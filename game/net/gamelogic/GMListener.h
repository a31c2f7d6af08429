#pragma once

#include "game/net/protocol/GameLogicProtocol.h"
#include "game/net/realtime/QueuedListener.h"

// The connection to the server that keeps the player's progress and balances. The client never tells it what changed:
// the web server signs each change, the client passes the signed text on, and the server answers with what to save.
class GMListener : public QueuedListener {
 public:
  using QueuedListener::QueuedListener;

  // False when the operation waits for a connection.
  bool OperationRequest(gamelogic::OperationCode code, engine::Dictionary data2send);

  engine::Event<GameLogicErrorType, const std::string&> OnError;
  engine::Event<const engine::Dictionary&> OnSave;  // the changes under GameLogicClientParameterCode::SaveResult
  engine::Event<> OnProfileInDoubt;                 // a change was refused, or its save was missed
  engine::Event<> OnBuyGrenadeDoneEvent, OnBuyBoosterDoneEvent, OnKitChangedEvent;

  void OnOperationResponse(const engine::OperationResponse& response) override;
  void OnEvent(const engine::EventData& event) override;
  void OnStatusChanged(engine::StatusCode statusCode) override;
};
