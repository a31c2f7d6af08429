/*
 * Describes each game mode by one constant row and finds rows by mode. Callers read the rules from
 * the row, or go through all rows with All. The returned references and spans point into static
 * tables, so they stay valid for the whole run.
 */
#include "game/core/types/GameModes.h"

#include "game/core/services/StaticAndConstItems.h"

namespace {

using enum GameModeType;
using enum GameModeFacts::Sides;
using enum GameModeFacts::Gate;
using namespace StaticAndConstItems;

// The rows keep spans of these arrays, not copies, so the arrays need static lifetime. The first
// number is the preselected choice in a new room.
constexpr int16_t kFrags[] = {25, 30, 50}, kKnifeFrags[] = {15}, kFlags[] = {5, 15, 20, 30};
// Ten minutes stands first, out of numerical order, because the first entry is the default.
constexpr int16_t kGunGameDurations[] = {10, 1};

// Columns left out take the defaults of GameModeFacts. TEAM_DEATHMATCH, for example, gets the
// Level gate, 8 minutes and a limit of 2000. Designated initializers must follow the order in
// which the struct declares its fields. NONE is open in the menu, but IsPlayed is false for it
// because it has no sides.
constexpr GameModeFacts kModes[] = {
    {.mode = NONE, .gate = Open, .neededLevel = 1, .isInLobby = true},
    {.mode = DEATHMATCH,
     .sides = AllAgainstAll,
     .neededLevel = DM_GAME_MODE_NEED_LVL,
     .isInLobby = true,
     .limit = 25,
     .fragLimits = kFrags},
    {.mode = TEAM_DEATHMATCH, .sides = Teams, .neededLevel = TEAM_DEATHMATCH_GAME_MODE_NEED_LVL, .isInLobby = true},
    {.mode = CAPTURE_THE_FLAG, .sides = Teams, .gate = Closed, .isUnderDevelopment = true, .fragLimits = kFlags},
    {.mode = CONTROL_POINTS,
     .sides = Teams,
     .neededLevel = CONTROL_POINT_GAME_MODE_NEED_LVL,
     .isInLobby = true,
     .minutes = 10},
    {.mode = DEATHMATCH_KNIVES,
     .sides = AllAgainstAll,
     .neededLevel = DM_KNIFE_GAME_MODE_NEED_LVL,
     .isInLobby = true,
     .isExcludedFromAnyModeSearch = true,
     .minutes = 6,
     .limit = 15,
     .fragLimits = kKnifeFrags},
    {.mode = ZOMBIE, .gate = Closed, .isUnderDevelopment = true},
    {.mode = GUN_GAME,
     .sides = AllAgainstAll,
     .neededLevel = GUNGAME_GAME_MODE_NEED_LVL,
     .isInLobby = true,
     .isExcludedFromAnyModeSearch = true,
     .minutes = 10,
     .limit = 0,
     .roundDurations = kGunGameDurations},
    {.mode = PICK_WEAPON,
     .sides = Teams,
     .neededLevel = DEATHMATCH_PICK_WEAPON_MODE_NEED_LVL,
     .minutes = 15,
     .limit = 0},
    {.mode = BOMB,
     .sides = Teams,
     .neededLevel = BOMB_GAME_MODE_NEED_LVL,
     .isInLobby = true,
     .hasBomb = true,
     .minutes = 15,
     .limit = 0},
    {.mode = CS_TEAM_DEATHMATCH, .sides = Teams, .neededLevel = CS_TEAM_DEATHMATCH_GAME_MODE_NEED_LVL, .hasShop = true},
    {.mode = CS_BOMB,
     .sides = Teams,
     .neededLevel = CS_BOMB_GAME_MODE_NEED_LVL,
     .hasBomb = true,
     .hasShop = true,
     .minutes = 15,
     .limit = 0},
    {.mode = CS_DEATHMATCH,
     .sides = AllAgainstAll,
     .neededLevel = CS_DEATHMATCH_GAME_MODE_NEED_LVL,
     .hasShop = true,
     .limit = 25,
     .fragLimits = kFrags},
    {.mode = CS_BOMB_FAST,
     .sides = Teams,
     .neededLevel = CS_BOMB_FAST_GAME_MODE_NEED_LVL,
     .hasBomb = true,
     .hasShop = true,
     .minutes = 15,
     .limit = 0},
    {.mode = DEADLINE_RUSH, .sides = Teams, .neededLevel = 1, .isUnderDevelopment = true},
    {.mode = MONEY_BAG, .sides = Teams, .neededLevel = 1, .isUnderDevelopment = true, .limit = 0},
    {.mode = SHORT_TEAM_DEATHMATCH,
     .sides = Teams,
     .gate = Open,
     .neededLevel = 1,
     .isInLobby = true,
     .minutes = 4,
     .limit = 0},
    {.mode = TUTORIAL, .gate = Closed},
};
// Its mode field stays NONE, so that field does not tell this row from the real row for NONE,
// which is open.
constexpr GameModeFacts kUnknown{.gate = Closed, .isUnderDevelopment = true};

}  // namespace

std::span<const GameModeFacts> GameModeFacts::All() {
  return kModes;
}

const GameModeFacts& GameModeFacts::Of(GameModeType mode) {
  for (const GameModeFacts& facts : kModes) {
    // Compares whole values, not single bits: DEATHMATCH | TEAM_DEATHMATCH is 3, equals no row and
    // ends at kUnknown.
    if (facts.mode == mode) return facts;
  }
  return kUnknown;
}
