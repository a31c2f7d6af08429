#include "game/core/utils/GameModeTypeUtils.h"

#include "engine/base/Format.h"

namespace GameModeTypeUtils {

namespace {

// "DEATHMATCH, BOMB" for a value of several modes; the number where no modes make it up.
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
  switch (mode) {
    case GameModeType::DEATHMATCH:
    case GameModeType::DEATHMATCH_KNIVES:
    case GameModeType::GUN_GAME:
    case GameModeType::CS_DEATHMATCH:
      return true;
    default:
      return false;
  }
}

bool IsTeamMode(GameModeType mode) {
  switch (mode) {
    case GameModeType::TEAM_DEATHMATCH:
    case GameModeType::CAPTURE_THE_FLAG:
    case GameModeType::CONTROL_POINTS:
    case GameModeType::PICK_WEAPON:
    case GameModeType::BOMB:
    case GameModeType::CS_TEAM_DEATHMATCH:
    case GameModeType::CS_BOMB:
    case GameModeType::CS_BOMB_FAST:
    case GameModeType::DEADLINE_RUSH:
    case GameModeType::MONEY_BAG:
    case GameModeType::SHORT_TEAM_DEATHMATCH:
      return true;
    default:
      return false;
  }
}

std::string GameModeLocaliaztionTerm(GameModeType t) {
  return engine::Format("Modes/title_{0}", NamesOf(t));
}

}  // namespace GameModeTypeUtils
