#pragma once

#include <optional>

#include "engine/base/Object.h"
#include "game/profile/items/Duration.h"

// The player's premium time.
class LocalUserPremiumData : public engine::Object, public IItemWithDuration {
 public:
  float RentTotalSecLeft() const { return _rent ? _rent->TotalSecLeft() : 0; }
  bool IsRentActive() const { return RentTotalSecLeft() > 0; }
  // Adds `sec` and one more second, so that the time has certainly ended for the server, too.
  void ExtendPremiumRent(int sec);

  std::optional<::Duration>& Duration() override { return _rent; }
  int HashForDurationManager() const override { return 0; }
  std::string ToString() const override;

 private:
  std::optional<::Duration> _rent;
};
