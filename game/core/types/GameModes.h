#pragma once

#include <cstdint>
#include <span>

#include "game/core/types/GameModeType.h"

// What is true of one game mode. Whoever would ask "which mode is it?" asks its row.
struct GameModeFacts {
  enum class Sides : uint8_t { None, Teams, AllAgainstAll };
  // How the menu lets players in: not at all, from the needed level on, or whatever their level.
  enum class Gate : uint8_t { Closed, Level, Open };

  // A value that is no single mode has a row of its own: closed, and under development.
  static const GameModeFacts& Of(GameModeType mode);
  static std::span<const GameModeFacts> All();

  GameModeType mode = GameModeType::NONE;
  Sides sides = Sides::None;
  Gate gate = Gate::Level;
  int neededLevel = 0;
  bool isOffered = false;           // in the lobby; of the others one makes rooms of one's own
  bool isUnderDevelopment = false;  // the menu shows it as unavailable
  bool hasBomb = false;             // latecomers have less time to join
  bool hasShop = false;             // one buys his weapons in the battle, and has them until he dies
  bool isChosenOnPurpose = false;   // who asks for any mode is not offered this one

  // Of the matchmaker's battles: the longest time, and the points or kills that end them sooner; 0: none do.
  int16_t minutes = 8, limit = 2000;

  // What the maker of a room may choose from; the first is the usual one.
  static constexpr int16_t kPointLimits[] = {2000, 3000, 4000};
  static constexpr int16_t kUsualDurations[] = {1, 5, 10, 20};
  std::span<const int16_t> fragLimits = kPointLimits;
  std::span<const int16_t> roundDurations = kUsualDurations;  // minutes

  // Battle servers have rooms of it.
  bool IsPlayed() const { return gate != Gate::Closed && sides != Sides::None; }
};
