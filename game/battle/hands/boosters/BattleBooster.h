#pragma once

#include <optional>
#include <string>

#include "engine/base/Callback.h"
#include "game/core/types/ItemTypes.h"

// This folder has a fighter's boosters: charges, cooldowns and models.

namespace battle {
struct BoosterDC;
}
class BaseItemViewController;
class IBattlePlayer;

// One booster of a fighter. The server does the healing; this class tracks the charges and times. Times are the
// server's.
class BattleBooster : public engine::Object {
 public:
  static constexpr int ACTIVATION_MSEC = 900;  // how long the fighter holds it instead of the weapon

  BattleBooster(const battle::BoosterDC& record, engine::Callback<BattleBooster&> onBoosterHasBeenFinished);

  int16_t ID;  // item id in the catalogue
  int16_t Index;
  BoosterType Type;
  int16_t MaxLoadedAmmoForSpawn;
  int CooldownTimeMSec;
  std::string SystemName, ModelName;
  int16_t LoadedAmmo = 0;     // charges left in this life
  int16_t TotalCount;         // charges left in this battle
  bool IsActive = false;      // from the launch to the end of the cooldown
  float CurrentProgress = 1;  // progress of the cooldown, 0 to 1
  engine::Ref<BaseItemViewController> BoosterView;

  bool CanLaunch() const;
  bool Launch();
  void StartCooldown();                                    // starts the same cooldown as a launch
  bool IsInAction(int offsetMSec) const;                   // in hand, or put away less than `offsetMSec` ago
  float ActivationSecondsLeft() const;                     // until the fighter puts it away; only valid while in action
  bool CanShowBooster(const IBattlePlayer& player) const;  // whether the player would benefit from it
  void CustomUpdate();
  void Reload();   // restores the charges for a new life
  void Restart();  // like Reload, and ends the cooldown

  std::string ToString() const;

 private:
  std::optional<int> _whenActivatingWillFinishMSec;
  int _whenCooldownWillFinishedMSec = 0;
  engine::Callback<BattleBooster&> _onBoosterHasBeenFinished;
};
