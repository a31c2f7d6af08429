#include "game/core/utils/GameModeTypeUtils.h"

#include "engine/base/Format.h"
#include "game/core/types/GameModes.h"

namespace GameModeTypeUtils {

namespace {

// Returns the names of all modes in a combination, such as "DEATHMATCH, BOMB". If the value contains an unknown mode,
// returns it as a number.
std::string NamesOf(GameModeType modes) {
  if (!engine::EnumName(modes).empty()) return engine::EnumText(modes);
  int64_t rest = static_cast<int32_t>(modes);
  std::string names;
  for (const auto& [name, mode] : EnumInfoOf(modes).Entries()) {
    if (mode == 0 || (rest & mode) != mode) continue;
    rest -= mode;
    names += (names.empty() ? "" : ", ") + name;
  }
  return rest == 0 ? names : engine::EnumText(modes);
}

}  // namespace

bool IsAllAgainstAllMode(GameModeType mode) {
  return GameModeFacts::Of(mode).sides == GameModeFacts::Sides::AllAgainstAll;
}

bool IsTeamMode(GameModeType mode) {
  return GameModeFacts::Of(mode).sides == GameModeFacts::Sides::Teams;
}

std::string GameModeLocaliaztionTerm(GameModeType t) {
  return engine::Format("Modes/title_{0}", NamesOf(t));
}

}  // namespace GameModeTypeUtils
