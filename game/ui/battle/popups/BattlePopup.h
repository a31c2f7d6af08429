#pragma once

#include "game/uikit/PopupInfoV2.h"

// This folder has what covers a battle: here the way in and the menu; respawn/ between two lives, scores/ the table,
// results/ and podium/ the end. gallery/ shows them without a battle.

class IBattle;
class UI_BaseInputActionWrapper;

// A popup that has keys of its own in a battle, or follows the battle for as long as it is seen.
class BattlePopup : public PopupInfoV2 {
 public:
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<BattlePopup>& is);

 protected:
  // Called whenever the popup comes into view, while the battle has controls. The keys are those of its type.
  virtual void ListenTo(UI_BaseInputActionWrapper& /*keys*/) {}

  engine::Subscriptions _whileSeen;

 private:
  void TryInitPopupInputActionMap() final;
};

// What a dead player opens ends with his next life, which would begin behind it.
void EndWithNextLife(PopupInfoV2& popup, IBattle& battle);

// For whoever waits for his next life: he gets to the scores and to the menu as he would alive.
class DeadPlayerPopup : public BattlePopup {
 public:
  void OnMenuBtnClicked();
  static void Describe(engine::ClassBuilder<DeadPlayerPopup>& is);

 protected:
  void ListenTo(UI_BaseInputActionWrapper& keys) override;
};

// Closes by itself. Its time begins anew when it comes back into view.
class TimedPopup : public PopupInfoV2 {
 public:
  void OnEnable() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<TimedPopup>& is);

 protected:
  void SetLifeTime(float seconds) { _lifeTime = _currentLifeTime = seconds; }

 private:
  float _lifeTime = 5, _currentLifeTime = 5;
};
