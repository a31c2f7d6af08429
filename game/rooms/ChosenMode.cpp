#include "game/rooms/ChosenMode.h"

#include "engine/base/Format.h"
#include "engine/storage/Preferences.h"
#include "game/core/services/StaticAndConstItems.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

namespace {

std::string ChosenModeKey() {
  return Format("{0}{1}", StaticAndConstItems::PPK_SELECTED_MODE, LocalUser::UserID());
}

}  // namespace

GameModeType ChosenMode::Get() {
  return static_cast<GameModeType>(Preferences::GetInt(ChosenModeKey()));
}

void ChosenMode::Set(GameModeType mode) {
  Preferences::SetInt(ChosenModeKey(), static_cast<int>(mode));
}
