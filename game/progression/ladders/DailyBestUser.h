#pragma once

#include <optional>

#include "game/core/singletons/Singleton.h"
#include "game/records/JsonRatings.h"

// Yesterday's best players, for the loading screen of a battle.
class DailyBestUser : public Singleton<DailyBestUser> {
 public:
  using BestUser = std::optional<JSON_DailyBestUser>;

  void Init();  // requests the players from the server; called once per start
  BestUser Killer, Headshoter, Dominator, Assistant;
};
