#pragma once

#include <optional>

#include "engine/base/Callback.h"
#include "game/core/types/BattleTeam.h"
#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

// This folder has the score panels at the top of the HUD, with the time and the score, for each mode.

class GameScore;
class IBattle;
namespace engine {
class Button;
class Text;
}  // namespace engine

// Base of the score panels. After Init, a panel updates itself. A clone needs its own Init.
class BaseHUDScoresV2 : public BaseHUDObjectV2 {
 public:
  virtual void Init(IBattle& battle);

  void UpdateFully();
  virtual void UpdateScores() = 0;
  virtual void UpdateTimer();

  // Shows minutes and seconds, like "02:05". Full hours are dropped.
  void FillTime(int seconds);
  // Shows the time in modes with rounds: "02 : 05". Negative times are shown as zero.
  void FillRoundTime(int seconds);

  void SetOnClickHandler(engine::Callback<> handler) { _onClickHandler = std::move(handler); }
  void SetButtonInteractable(bool isInteractable);
  void OnPanelClick() { _onClickHandler(); }

  void OnEnable() override { UpdateFully(); }
  void OnPhysicsStep() override { UpdateTimer(); }
  static void Describe(engine::ClassBuilder<BaseHUDScoresV2>& is);

 protected:
  bool HasBattle() const;  // false before Init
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
