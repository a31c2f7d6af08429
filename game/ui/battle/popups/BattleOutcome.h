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

// How a battle has gone for the player. Where all fight against all, only the first has won.
struct BattleOutcome {
  enum class Verdict { Victory, Defeat, Draw };

  static BattleOutcome Of(const GameScore& score);
  static BattleTeam OwnTeam(const GameScore& score);  // Swat for somebody who is not on the scoreboard

  std::string Word() const;      // "Victory"
  std::string Headline() const;  // the player's place where there are no teams, else the word

  Verdict Is = Verdict::Draw;
  bool HasPlaces = false;
  int Place = 0;  // 0: he is not on the scoreboard
};

// Says it, and gives its colour to what lies around the word.
class BattleOutcomeView : public engine::Component {
 public:
  void Fill(const GameScore& score);
  static void Describe(engine::ClassBuilder<BattleOutcomeView>& is);

 private:
  engine::Ref<engine::Text> _resultLabel;
  std::vector<engine::Ref<engine::Graphic>> _inResultColor;  // with their own alpha
  engine::Color _victoryColor = engine::Color::FromBytes(0x2B, 0xA8, 0x6D);
  engine::Color _defeatColor = engine::Color::FromBytes(0xC2, 0x02, 0x02), _drawColor = _defeatColor;
  bool _namesPlace = true;
};
