#pragma once

#include <map>
#include <memory>

#include "backend/ConnectionLimit.h"
#include "backend/battle/ConnectedPlayer.h"
#include "engine/base/Event.h"

namespace backend {

// Limits that all battle servers of one host share, so that a second connection gains an account nothing.
class AccountLimits {
 public:
  // The rate limits of an account. All of its connections share them, including a connection made soon after the last
  // one closed.
  std::shared_ptr<RateLimits> RateLimitsOf(int user);

  ConnectionLimit connections{8};  // enough for a tester, who is also connected to the room list of each server

  // A player joins a room, or returns to this one. The other servers remove his account from every other room and
  // search.
  engine::Event<const ConnectedPlayer&, const Room*> OnJoiningRoom;

 private:
  std::map<int, std::shared_ptr<RateLimits>> _rateLimits;
};

}  // namespace backend
