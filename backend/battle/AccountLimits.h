#pragma once

#include <map>
#include <memory>

#include "backend/battle/ConnectedPlayer.h"
#include "engine/base/Event.h"

namespace backend {

// What the battle servers of one host share of an account, so that a second connection gains it nothing.
class AccountLimits {
 public:
  // Of one account: the same for all of its connections, and for those that it makes soon after.
  std::shared_ptr<RateLimits> RateLimitsOf(int user);

  // The player sets out for a room, or returns to this one: his account gives up every other place.
  engine::Event<const ConnectedPlayer&, const Room*> OnJoiningRoom;

 private:
  std::map<int, std::shared_ptr<RateLimits>> _rateLimits;
};

}  // namespace backend
