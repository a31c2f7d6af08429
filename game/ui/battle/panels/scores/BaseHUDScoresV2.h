#pragma once

#include <optional>

#include "engine/base/Callback.h"
#include "game/core/types/BattleTeam.h"
#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

// This folder has the strip at the top of a battle's screen, with the time and the score, as each mode wants it.

class GameScore;
class IBattle;
namespace engine {
class Button;
class Text;
}  // namespace engine

// From Init on it follows the clock and the scoreboard by itself, wherever it hangs. A copy needs an Init of its own.
class BaseHUDScoresV2 : public BaseHUDObjectV2 {
 public:
  virtual void Init(IBattle& battle);

  void UpdateFully();
  virtual void UpdateScores() = 0;
  virtual void UpdateTimer();

  // "02:05". Hours are dropped.
  void FillTime(int seconds);
  // "02 : 05", and never below zero: for the modes that are played in rounds.
  void FillRoundTime(int seconds);

  void SetOnClickHandler(engine::Callback<> handler) { _onClickHandler = std::move(handler); }
  void SetButtonInteractable(bool isInteractable);
  void OnPanelClick() { _onClickHandler(); }

  void OnEnable() override { UpdateFully(); }
  void OnPhysicsStep() override { UpdateTimer(); }
  static void Describe(engine::ClassBuilder<BaseHUDScoresV2>& is);

 protected:
  bool HasBattle() const;  // from Init on
  IBattle& Battle() const { return *_battle; }
  GameScore& Score() const;
  int FragLimit() const;

 private:
  void OnScoresChanged();

  engine::Ref<engine::Text> _timeLabel;
  engine::Ref<engine::Button> _btn;
  engine::Ref<IBattle> _battle;
  engine::Callback<> _onClickHandler;
  std::optional<int> _shownSeconds;
};
