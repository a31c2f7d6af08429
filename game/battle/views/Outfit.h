#pragma once

#include <string>
#include <string_view>

#include "game/core/types/BattleTeam.h"

class FighterFigure;
class PlayerView;

// What a fighter wears, by system names. What is empty, or has no model, he goes without; without a skin he has the one
// that his team gives everybody.
struct Outfit {
  BattleTeam team = BattleTeam::Swat;
  std::string skin, mask, gloves, backpack;

  static Outfit Of(const PlayerView& view, BattleTeam team);
  static std::string_view DefaultSkin(BattleTeam team);

  // On a whole fighter, or on the arms that the player sees.
  void PutOn(FighterFigure& figure) const;

  bool operator==(const Outfit&) const = default;
};
