#pragma once

#include "engine/base/Callback.h"

class BaseGameMode;

// The UI of a game mode. It has no rules of its own. It shows at most one popup at a time: a new one replaces the
// previous one. Implementations derive from engine::Object. Families of modes that show more declare an additional
// interface.
class IGameModeUI {
 public:
  virtual ~IGameModeUI() = default;

  // `gameMode` is the mode whose SendSpawnRequest the spawn button calls.
  virtual void InitGameModeData(BaseGameMode& gameMode) = 0;

  virtual void ShowBattleLoadingPopup() = 0;
  virtual void ShowRespawnPopupOnWarmup() = 0;
  virtual void ShowRespawnPopupOnEquipmentChoosing() = 0;
  virtual void ShowRespawnPopupOnRound() = 0;
  virtual void ShowRespawnPopupOnDeath() = 0;
  // Adds to the respawn popup that the player died because his client was silent for too long.
  virtual void ExplainDeathByAbsence() {}
  virtual void DestroyCurrentComposedPopupIfExist() = 0;
  virtual void SetHUDTotalVisibility(bool visible) = 0;

  virtual void ShowWarmupMessage() = 0;
  virtual void UpdateWarmupMessageTimerLabel(int secToCurStateFinishing) = 0;  // called in every frame of the warm-up
  virtual void HideWarmupMessage() = 0;

  // --- The end
  // Records the best players and their outfits while their characters still exist.
  virtual void PrepareMvpDisplay() = 0;
  virtual void ShowBattleResultPopup(engine::Callback<> onPopupHidden) = 0;
  // Shows the podium. `onShown` is called when its time is up or the player skips it.
  virtual void ShowMvpDisplay(engine::Callback<> onShown) = 0;
};
