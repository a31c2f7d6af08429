/*
 * Works out from the scoreboard whether the local player has won, and shows this as text and
 * colour. BattleOutcome::Of makes the verdict, and the view turns it into a label and tints its
 * graphics.
 */
#include "game/ui/battle/popups/BattleOutcome.h"

#include "engine/base/Format.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Text.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

BattleTeam BattleOutcome::OwnTeam(const GameScore& score) {
  const ScorePlayer* const own = score.GetPlayer(LocalUser::UserID());
  return own ? own->Team : BattleTeam::Swat;
}

BattleOutcome BattleOutcome::Of(const GameScore& score) {
  // A single team means a mode without teams, where the place decides. A player who is not on the
  // scoreboard gets place 0 and thus a defeat.
  if (score.Teams().size() == 1) {
    const ScorePlayer* const own = score.GetPlayer(LocalUser::UserID());
    const int place = own ? own->Position : 0;
    return {place == 1 ? Verdict::Victory : Verdict::Defeat, true, place};
  }
  const BattleTeam winner = score.GetTeamModeWinnerTeam();
  return {winner == BattleTeam::None ? Verdict::Draw : winner == OwnTeam(score) ? Verdict::Victory : Verdict::Defeat};
}

std::string BattleOutcome::Word() const {
  // Indexed by Verdict, so the order must be the same as in the enum: victory, defeat, draw. The
  // colours in Fill depend on it too.
  constexpr const char* kTerms[] = {"Battlescreens/txtVictory", "Battlescreens/txtDefeat", "Battlescreens/txtDraw"};
  return Localisation::Translate(kTerms[static_cast<int>(Is)]);
}

std::string BattleOutcome::Headline() const {
  if (!HasPlaces) return Word();
  return Place > 0 ? Localisation::Translate("Battlescreens/txtBattleResultPlace", {{"PLACE", ToText(Place)}})
                   : "Error!";
}

ENGINE_DESCRIBE(BattleOutcomeView) {
  using V = BattleOutcomeView;
  is.Fields<&V::_resultLabel, &V::_inResultColor, &V::_victoryColor, &V::_defeatColor, &V::_drawColor,
            &V::_namesPlace>();
}

void BattleOutcomeView::Fill(const GameScore& score) {
  const BattleOutcome outcome = BattleOutcome::Of(score);
  _resultLabel->SetText(_namesPlace ? outcome.Headline() : outcome.Word());
  Color color = std::array{_victoryColor, _defeatColor, _drawColor}[static_cast<int>(outcome.Is)];
  for (const Ref<Graphic>& graphic : _inResultColor) {
    // Takes over each graphic's own alpha before the colour is set, so that translucent parts stay
    // translucent.
    color.a = graphic->GetColor().a;
    graphic->SetColor(color);
  }
}
