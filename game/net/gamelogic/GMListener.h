#pragma once

#include "game/net/protocol/GameLogicProtocol.h"
#include "game/net/realtime/QueuedListener.h"

// The connection to the server that stores the player's progress and balances. The client never reports changes by
// itself: the web server signs each change, the client forwards the signed text, and this server replies with the
// changes to apply.
class GMListener : public QueuedListener {
 public:
  using QueuedListener::QueuedListener;

  // Returns false if the operation has to wait for a connection.
  bool OperationRequest(gamelogic::OperationCode code, engine::Dictionary data2send);

  engine::Event<GameLogicErrorType, const std::string&> OnError;
  engine::Event<const engine::Dictionary&> OnSave;  // the server has saved changes; they are under the key SaveResult
  engine::Event<> OnProfileOutdated;                // a change was refused, or its save event may have been missed
  engine::Event<> OnBuyGrenadeDoneEvent, OnBuyBoosterDoneEvent, OnKitChangedEvent;

  void OnOperationResponse(const engine::OperationResponse& response) override;
  void OnEvent(const engine::EventData& event) override;
  void OnStatusChanged(engine::StatusCode statusCode) override;
};
