#pragma once

#include <optional>

#include "game/core/singletons/Singleton.h"
#include "game/records/JsonRatings.h"

// Yesterday's best players, whom a battle's loading screen shows.
class DailyBestUser : public Singleton<DailyBestUser> {
 public:
  using BestUser = std::optional<JSON_DailyBestUser>;

  void Init();  // asks for them, once at each start
  BestUser Killer, Headshoter, Dominator, Assistant;
};
