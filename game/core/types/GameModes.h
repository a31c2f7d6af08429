#pragma once

#include <cstdint>
#include <span>

#include "game/core/types/GameModeType.h"

// The properties of a game mode. Add a column here instead of comparing modes elsewhere.
struct GameModeFacts {
  enum class Sides : uint8_t { None, Teams, AllAgainstAll };
  // Who can choose the mode in the menu: nobody, players from `neededLevel` on, or everybody.
  enum class Gate : uint8_t { Closed, Level, Open };

  // A value that is not a single mode returns a default row: closed and under development.
  static const GameModeFacts& Of(GameModeType mode);
  static std::span<const GameModeFacts> All();

  GameModeType mode = GameModeType::NONE;
  Sides sides = Sides::None;
  Gate gate = Gate::Level;
  int neededLevel = 0;
  bool isInLobby = false;  // players can choose the mode in the lobby; otherwise only for rooms that they create
  bool isUnderDevelopment = false;           // the menu shows the mode as unavailable
  bool hasBomb = false;                      // the mode has a bomb, and less time for joining a battle
  bool hasShop = false;                      // players buy their weapons in the battle, and keep them until they die
  bool isExcludedFromAnyModeSearch = false;  // left out when a player searches for a battle of any mode

  // For matchmade battles: the maximum duration, and the points or kills that end the battle earlier (0: no limit).
  int16_t minutes = 8, limit = 2000;

  // The choices when a player creates a room. The first is the default.
  static constexpr int16_t kPointLimits[] = {2000, 3000, 4000};
  static constexpr int16_t kUsualDurations[] = {1, 5, 10, 20};
  std::span<const int16_t> fragLimits = kPointLimits;
  std::span<const int16_t> roundDurations = kUsualDurations;  // minutes

  // Whether battle servers have rooms of this mode.
  bool IsPlayed() const { return gate != Gate::Closed && sides != Sides::None; }
};
