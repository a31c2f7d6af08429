/*
 * Polls the battle server's ping in an endless routine and shows one of three icons while it is
 * above the configured limit.
 */
#include "game/ui/battle/widgets/notices/BadConnectionIconV2.h"

#include "engine/ui/Image.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/core/config/Configuration.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;

ENGINE_DESCRIBE(BadConnectionIconV2) {
  is.Fields<&BadConnectionIconV2::_sprite>();
}

// upper_bound finds the first threshold above the value, so with {100, 200, 300} a ping of 200
// gives 2 and 99 gives 0.
int BadConnectionIconV2::GetLevel(int value, std::span<const int> values) {
  return static_cast<int>(std::ranges::upper_bound(values, value) - values.begin());
}

void BadConnectionIconV2::ShowPing(int pingMSec) {
  constexpr const char* kSpriteNames[] = {"IconBadInternetConnection_3", "IconBadInternetConnection_2",
                                          "IconBadInternetConnection_1"};
  const bool isBad = pingMSec > Configuration::MaxSuitablePingForBattle();
  _sprite->SetEnabled(isBad);
  if (!isBad) return;
  // The clamp keeps the array index within 0 to 2, whatever the number and values of the
  // configured thresholds.
  const int level = std::clamp(GetLevel(pingMSec, Configuration::PingLevelValues), 1, 3);
  _sprite->SetSprite(SpriteAtlasCache::Sign(kSpriteNames[level - 1]));
}

void BadConnectionIconV2::OnEnable() {
  // Ensures that a single polling loop runs after the object is enabled again.
  StopAllRoutines();
  StartRoutine(Process());
}

Routine BadConnectionIconV2::Process() {
  using Connection = BattleServerConnectionController;
  for (;;) {
    ShowPing(Connection::HasInstance() ? Connection::Instance().Ping() : -1);
    co_await WaitSeconds(1);
  }
}
