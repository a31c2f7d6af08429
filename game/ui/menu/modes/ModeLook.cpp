/*
 * Turns a game mode into what the menu shows for it. Colours, player counts and durations come
 * from a constant table, while the icon and the description are looked up by names built from the
 * mode. References returned by Of point into that table, so they stay valid for the whole run.
 * Only the description depends on the player, through the level that decides which modes are still
 * locked.
 */
#include "game/ui/menu/modes/ModeLook.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "game/core/types/GameModes.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/profile/user/LocalUser.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"

using namespace engine;

namespace {

using enum GameModeType;
using UIUtils::ParseColorFromHEX;

constexpr Color kDm = ParseColorFromHEX(0xB25102FF), kDmText = ParseColorFromHEX(0xFDDBB3FF);
constexpr Color kTeam = ParseColorFromHEX(0x643FA3FF), kTeamText = ParseColorFromHEX(0xE1CDFDFF);
constexpr Color kPoint = ParseColorFromHEX(0x00AD5DFF), kPointText = ParseColorFromHEX(0xC0E7AEFF);
constexpr Color kKnife = ParseColorFromHEX(0xF24841FF), kKnifeText = ParseColorFromHEX(0xFEB5ADFF);
constexpr Color kBomb = ParseColorFromHEX(0x597EE0FF), kBombText = ParseColorFromHEX(0xC6EDFEFF);
constexpr Color kArmRace = ParseColorFromHEX(0x9A8E00FF), kArmRaceText = ParseColorFromHEX(0xFFF1BBFF);
constexpr Color kAny = ParseColorFromHEX(0x1C8FA6FF), kAnyText = ParseColorFromHEX(0xC4F2FAFF);

// The first row must stay first, because Of falls back to it by index. A row without a fifth value
// keeps the default "~5" minutes.
constexpr ModeLook kLooks[] = {
    {DEATHMATCH, kDm, kDmText, "10"},  // also used for all modes without a row
    {NONE, kAny, kAnyText, "10"},
    {TEAM_DEATHMATCH, kTeam, kTeamText, "5x5"},
    {SHORT_TEAM_DEATHMATCH, kTeam, kTeamText, "5x5", "4"},
    {CAPTURE_THE_FLAG, kPoint, kPointText, "5x5"},
    {CONTROL_POINTS, kPoint, kPointText, "5x5"},
    {DEATHMATCH_KNIVES, kKnife, kKnifeText, "10"},
    {GUN_GAME, kArmRace, kArmRaceText, "10", "~10"},
    {PICK_WEAPON, kDm, kDmText, "5x5"},
    {BOMB, kBomb, kBombText, "5x5", "~15"},
    {CS_BOMB, kBomb, kBombText, "5x5", "~15"},
    {CS_BOMB_FAST, kBomb, kBombText, "5x5", "~15"},
};

}  // namespace

const ModeLook& ModeLook::Of(GameModeType mode) {
  // An unlisted mode gets the colours and numbers of DEATHMATCH but keeps its own icon, since Icon
  // does not use the table.
  const auto found = std::ranges::find(kLooks, mode, &ModeLook::mode);
  return found != std::end(kLooks) ? *found : kLooks[0];
}

Sprite* ModeLook::Icon(GameModeType mode) {
  return SpriteAtlasCache::Sign(Format("ico_{0}", mode));
}

std::string ModeLook::DescriptionTerm(GameModeType mode) {
  // Modes outside the lobby or excluded from the search are skipped, so they cannot keep the
  // "growing" text on.
  const auto isLocked = [](const GameModeFacts& facts) {
    return facts.isInLobby && !facts.isExcludedFromAnyModeSearch &&
           !AccessLimiter::IsGameModeAccessible(facts.mode, LocalUser::Level());
  };
  // Once no such mode is locked, NONE gets its ordinary term like the other modes.
  if (mode == NONE && std::ranges::any_of(GameModeFacts::All(), isLocked)) return "Modes/desc_NONE_growing";
  return Format("Modes/desc_{0}", mode);
}
