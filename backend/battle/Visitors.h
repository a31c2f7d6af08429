#pragma once

#include <map>
#include <memory>

#include "backend/battle/Guest.h"
#include "engine/base/Event.h"

namespace backend {

// What the battle servers of one host share of an account, so that a second connection gains it nothing.
class Visitors {
 public:
  // Of one account: the same for all of its connections, and for those that it makes soon after.
  std::shared_ptr<Allowances> AllowancesOf(int user);

  // The guest sets out for a room, or returns to this one: his account gives up every other place.
  engine::Event<const Guest&, const Room*> OnSettingOut;

 private:
  std::map<int, std::shared_ptr<Allowances>> _allowances;
};

}  // namespace backend
