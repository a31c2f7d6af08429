#pragma once

#include <functional>
#include <optional>

#include "game/net/battle/Messages.h"

// This folder decides a fight: who lives, what he holds, whom he has hit, and what that is worth. It knows no
// connection. Its times are milliseconds since its room was opened, unless they are BattleTimes.
namespace backend {

// Those who follow a fight: the players' clients, each known by its player's actor number, and the spectators.
class BattleClients {
 public:
  virtual void SendToAll(const engine::EventData& event, battle::Delivery delivery = {}) = 0;
  virtual void SendToOthers(uint8_t client, const engine::EventData& event, battle::Delivery delivery = {}) = 0;
  // Something else to each, or nothing: `eventFor` makes it for a client, or for the spectators, whose number is 0.
  virtual void SendToEach(const std::function<std::optional<engine::EventData>(uint8_t client)>& eventFor,
                          battle::Delivery delivery = {}) = 0;
  virtual void SendTo(uint8_t client, const engine::EventData& event) = 0;
  virtual void Answer(uint8_t client, const engine::OperationResponse& response) = 0;

  // What a client has asked for is done: it hears the answer, the others the event.
  template <class Response, class Event>
  void Confirm(uint8_t client, const Response& response, const Event& event) {
    Answer(client, battle::ResponseOf(response));
    SendToOthers(client, battle::MessageOf(event));
  }

 protected:
  ~BattleClients() = default;
};

}  // namespace backend
