/*
 * Limits operations per window of real time; the first one after `seconds` have passed starts a
 * new count.
 */
#include "backend/battle/Guest.h"

#include "engine/base/Time.h"

namespace backend {

bool Allowances::Allowance::IsRenewed() const {
  return used == 0 || engine::Time::RealSinceStart() - since >= seconds;
}

void Allowances::Allowance::Count() {
  if (IsRenewed()) {
    since = engine::Time::RealSinceStart();
    used = 0;
  }
  if (++used > most) throw engine::WireError("too many operations");
}

}  // namespace backend
