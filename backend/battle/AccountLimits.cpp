/*
 * Hands out one shared RateLimits object per account, and first drops the renewed ones that only
 * the map still holds.
 */
#include "backend/battle/AccountLimits.h"

namespace backend {

std::shared_ptr<RateLimits> AccountLimits::RateLimitsOf(int user) {
  std::erase_if(_rateLimits,
                [](const auto& entry) { return entry.second.use_count() == 1 && entry.second->AreRenewed(); });
  std::shared_ptr<RateLimits>& found = _rateLimits[user];
  if (!found) found = std::make_shared<RateLimits>();
  return found;
}

}  // namespace backend
