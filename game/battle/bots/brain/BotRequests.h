#pragma once

#include "engine/base/Object.h"
#include "game/battle/contracts/IBattleRequests.h"

// Sends the requests of one bot. Uses the client's connection and adds the bot's actor number to every request.
class BotRequests final : public engine::Object, public IBattleRequests {
 public:
  BotRequests(IBattleRequests& bridge, ActorId botActorID) : _bridge(&bridge), _botActorID(botActorID) {}

  bool OperationRequest(battle::OperationCode code, const engine::Dictionary& data,
                        battle::Delivery delivery) override {
    return _bridge->OperationRequest(code, data, delivery);
  }
  int GetServerTimestamp() const override { return _bridge->GetServerTimestamp(); }

 private:
  std::optional<ActorId> BotActorID() const override { return _botActorID; }

  const engine::Ref<IBattleRequests> _bridge;
  const ActorId _botActorID;
};
