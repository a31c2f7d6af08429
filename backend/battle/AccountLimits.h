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

  ConnectionLimit connections{8};  // a tester also has one to each server's list of rooms

  // A player joins a room, or returns to this one. The other servers remove his account from every other room and
  // search.
  engine::Event<const ConnectedPlayer&, const Room*> OnJoiningRoom;

 private:
  std::map<int, std::shared_ptr<RateLimits>> _rateLimits;
};

}  // namespace backend
