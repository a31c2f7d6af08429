/*
 * Counts requests in windows of real time. A window starts with the first request after the
 * previous one has run out.
 */
#include "backend/battle/ConnectedPlayer.h"

#include "engine/base/Time.h"

namespace backend {

bool RateLimits::RateLimit::IsRenewed() const {
  return used == 0 || engine::Time::RealSinceStart() - since >= seconds;
}

void RateLimits::RateLimit::Count() {
  if (IsRenewed()) {
    since = engine::Time::RealSinceStart();
    used = 0;
  }
  if (++used > maxCount) throw engine::WireError("too many operations");
}

}  // namespace backend
