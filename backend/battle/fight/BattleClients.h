#pragma once

#include <functional>
#include <optional>

#include "game/net/battle/Messages.h"

// This folder decides a fight: who is alive, with which weapon, who is hit, and what that earns. It knows no
// connections. Times are milliseconds since the room was opened, unless they are BattleTimes.
namespace backend {

// The clients of a fight: those of the players, identified by their actor numbers, and the spectators.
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

  // Confirms a request: its client gets the response, all others the event.
  template <class Response, class Event>
  void Confirm(uint8_t client, const Response& response, const Event& event) {
    Answer(client, battle::ResponseOf(response));
    SendToOthers(client, battle::MessageOf(event));
  }

 protected:
  ~BattleClients() = default;
};

}  // namespace backend
