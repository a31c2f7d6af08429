#include "game/rooms/ChosenMode.h"

#include "engine/base/Format.h"
#include "engine/storage/Preferences.h"
#include "game/core/AccountKey.h"
#include "game/core/services/StaticAndConstItems.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/maps/settings/MapList.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

namespace {

std::string ChosenModeKey() {
  return AccountKey::Of(Format("{0}{1}", StaticAndConstItems::PPK_SELECTED_MODE, LocalUser::UserID()));
}

}  // namespace

GameModeType ChosenMode::Get() {
  const auto mode = static_cast<GameModeType>(Preferences::GetInt(ChosenModeKey()));
  // The mode may have been chosen on a server that opens all modes. On this server, it may still be locked.
  const bool isOpen =
      AccessLimiter::IsGameModeAccessible(mode, LocalUser::Level()) && MapList::HaveAnySuitableMap(mode);
  return isOpen ? mode : GameModeType::NONE;
}

void ChosenMode::Set(GameModeType mode) {
  Preferences::SetInt(ChosenModeKey(), static_cast<int>(mode));
}
