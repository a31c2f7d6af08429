#pragma once

#include <map>
#include <memory>

#include "backend/ConnectionLimit.h"
#include "backend/battle/ConnectedPlayer.h"
#include "engine/base/Event.h"

namespace backend {

// Limits that all battle servers of one host share, so that an account gains nothing by connecting to several of them.
class AccountLimits {
 public:
  // The rate limits of an account. All of its connections share them, including a connection made soon after the last
  // one closed.
  std::shared_ptr<RateLimits> RateLimitsOf(int user);

  // Limits the connections of each account. A tester needs several: one for the room list of each server.
  ConnectionLimit connections{8};

  // Raised when a player starts a search, or joins or returns to a room. All servers then remove his account from all
  // other rooms and searches. The second argument is the room that he does not leave, or null.
  engine::Event<const ConnectedPlayer&, const Room*> OnJoiningRoom;

 private:
  std::map<int, std::shared_ptr<RateLimits>> _rateLimits;
};

}  // namespace backend
