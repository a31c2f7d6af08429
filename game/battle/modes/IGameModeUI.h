#pragma once

#include "engine/base/Callback.h"

class BaseGameMode;

// What a game mode shows. It has no rules of its own, and at most one popup at a time: each replaces the one before.
// Whoever stands behind it is an engine::Object. A family of modes that shows more declares an extension beside itself.
class IGameModeUI {
 public:
  virtual ~IGameModeUI() = default;

  // The display's spawn button calls the mode's SendSpawnRequest.
  virtual void InitGameModeData(BaseGameMode& gameMode) = 0;

  virtual void ShowBattleLoadingPopup() = 0;
  virtual void ShowRespawnPopupOnWarmup() = 0;
  virtual void ShowRespawnPopupOnEquipmentChoosing() = 0;
  virtual void ShowRespawnPopupOnRound() = 0;
  virtual void ShowRespawnPopupOnDeath() = 0;
  virtual void ExplainDeathByAbsence() {}  // beside his next life
  virtual void DestroyCurrentComposedPopupIfExist() = 0;
  virtual void SetHUDTotalVisibility(bool visible) = 0;

  virtual void ShowWarmupMessage() = 0;
  virtual void UpdateWarmupMessageTimerLabel(int secToCurStateFinishing) = 0;  // in every frame of the warm-up
  virtual void HideWarmupMessage() = 0;

  // --- The end
  // Notes who the best are and what they wear, while they still stand.
  virtual void PrepareMvpDisplay() = 0;
  virtual void ShowBattleResultPopup(engine::Callback<> onPopupHidden) = 0;
  // The podium, until its time is up or the player skips it.
  virtual void ShowMvpDisplay(engine::Callback<> onShown) = 0;
};
