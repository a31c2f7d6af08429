#pragma once

#include <functional>
#include <optional>

#include "game/net/battle/Messages.h"

// This folder decides what happens in a fight: who is alive and with which weapon, who is hit, and which rewards the
// fighters get. It does not know the network connections. Times are milliseconds since the room was opened, except
// those of the type BattleTime.
namespace backend {

// Sends messages to the clients of a fight. A player's client has his actor number, and spectators have the number 0.
class BattleClients {
 public:
  virtual void SendToAll(const engine::EventData& event, battle::Delivery delivery = {}) = 0;
  virtual void SendToOthers(uint8_t client, const engine::EventData& event, battle::Delivery delivery = {}) = 0;
  // Sends each client an event of its own, or nothing. `eventFor` is called with the client's actor number, and once
  // with 0 for all spectators.
  virtual void SendToEach(const std::function<std::optional<engine::EventData>(uint8_t client)>& eventFor,
                          battle::Delivery delivery = {}) = 0;
  virtual void SendTo(uint8_t client, const engine::EventData& event) = 0;
  virtual void Answer(uint8_t client, const engine::OperationResponse& response) = 0;

  // Confirms a request. The client that sent it gets the response, and all other clients get the event.
  template <class Response, class Event>
  void Confirm(uint8_t client, const Response& response, const Event& event) {
    Answer(client, battle::ResponseOf(response));
    SendToOthers(client, battle::MessageOf(event));
  }

 protected:
  ~BattleClients() = default;
};

}  // namespace backend
