/*
 * Computes the new premium time from what is left of the old one.
 */
#include "game/profile/user/LocalUserPremiumData.h"

#include "engine/base/Format.h"

void LocalUserPremiumData::ExtendPremiumRent(int sec) {
  // With 100 seconds left, adding 50 gives 151; after the time has ended, it gives 51.
  _rent = ::Duration((IsRentActive() ? RentTotalSecLeft() : 0) + static_cast<float>(sec) + 1);
}

std::string LocalUserPremiumData::ToString() const {
  return engine::Format("[LocalUserPremiumData] RentTotalSecLeft={0}", RentTotalSecLeft());
}
