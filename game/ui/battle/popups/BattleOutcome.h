#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"
#include "game/core/types/BattleTeam.h"

class GameScore;
namespace engine {
class Graphic;
class Text;
}  // namespace engine

// How a battle ended for the local player. In modes without teams, only the first place is a victory.
struct BattleOutcome {
  enum class Verdict { Victory, Defeat, Draw };

  static BattleOutcome Of(const GameScore& score);
  static BattleTeam OwnTeam(const GameScore& score);  // Swat if the local player is not on the scoreboard

  std::string Word() const;      // translated, for example "Victory"
  std::string Headline() const;  // the player's place in modes without teams, otherwise Word()

  Verdict Is = Verdict::Draw;
  bool HasPlaces = false;
  int Place = 0;  // 0: the player is not on the scoreboard
};

// Displays the outcome, and gives its colour to the graphics around the text.
class BattleOutcomeView : public engine::Component {
 public:
  void Fill(const GameScore& score);
  static void Describe(engine::ClassBuilder<BattleOutcomeView>& is);

 private:
  engine::Ref<engine::Text> _resultLabel;
  std::vector<engine::Ref<engine::Graphic>> _inResultColor;  // these get the colour of the result, but keep their alpha
  engine::Color _victoryColor = engine::Color::FromBytes(0x2B, 0xA8, 0x6D);
  engine::Color _defeatColor = engine::Color::FromBytes(0xC2, 0x02, 0x02), _drawColor = _defeatColor;
  bool _namesPlace = true;
};
