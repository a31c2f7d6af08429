#pragma once

#include "game/uikit/PopupInfoV2.h"

// This folder has the popups of a battle. respawn/ has the popups between two lives, scores/ the score table, and
// results/ and podium/ the end of the battle. The menu and the popup for entering a battle are here. gallery/ shows all
// popups without a battle.

class IBattle;
class UI_BaseInputActionWrapper;

// A popup that has its own keys in a battle, or listens to the battle while it is visible.
class BattlePopup : public PopupInfoV2 {
 public:
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<BattlePopup>& is);

 protected:
  // Override it to subscribe to `keys`, the input actions for this type of popup. Called whenever the popup becomes
  // visible while the battle has an input controller.
  virtual void ListenTo(UI_BaseInputActionWrapper& /*keys*/) {}

  engine::Subscriptions _whileVisible;

 private:
  void TryInitPopupInputActionMap() final;
};

// If the local player is dead, closes the popup when he spawns again. Otherwise it would still cover the battle.
void CloseOnRespawn(PopupInfoV2& popup, IBattle& battle);

// A popup for a player who waits for his next life. He opens the scores and the menu with the same keys as in the
// battle.
class DeadPlayerPopup : public BattlePopup {
 public:
  void OnMenuBtnClicked();
  static void Describe(engine::ClassBuilder<DeadPlayerPopup>& is);

 protected:
  void ListenTo(UI_BaseInputActionWrapper& keys) override;
};

// A popup that closes itself after some time. The time restarts whenever the popup becomes visible again.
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
