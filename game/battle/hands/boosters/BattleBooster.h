#pragma once

#include <optional>
#include <string>

#include "engine/base/Callback.h"
#include "game/core/types/ItemTypes.h"

// This folder has the boosters that a fighter carries: their charges, their cooldown and their models.

namespace battle {
struct BoosterDC;
}
class BaseItemViewController;
class IBattlePlayer;

// One booster of one fighter. The server does the healing; this keeps the counts and the times, which are the server's.
class BattleBooster : public engine::Object {
 public:
  static constexpr int ACTIVATION_MSEC = 900;  // for which he holds it in place of his weapon

  BattleBooster(const battle::BoosterDC& record, engine::Callback<BattleBooster&> onBoosterHasBeenFinished);

  int16_t ID;  // in the catalogue
  int16_t Index;
  BoosterType Type;
  int16_t MaxLoadedAmmoForSpawn;
  int CooldownTimeMSec;
  std::string SystemName, ModelName;
  int16_t LoadedAmmo = 0;     // left in this life
  int16_t TotalCount;         // and in this battle
  bool IsActive = false;      // from a launch to its cooldown's end
  float CurrentProgress = 1;  // of the cooldown
  engine::Ref<BaseItemViewController> BoosterView;

  bool CanLaunch() const;
  bool Launch();
  void StartCooldown();                                    // as after a launch
  bool IsInAction(int offsetMSec) const;                   // in hand, or so this long ago
  bool CanShowBooster(const IBattlePlayer& player) const;  // the booster would do the player good
  void CustomUpdate();
  void Reload();   // the charges of a new life
  void Restart();  // and no cooldown

  std::string ToString() const;

 private:
  std::optional<int> _whenActivatingWillFinishMSec;
  int _whenCooldownWillFinishedMSec = 0;
  engine::Callback<BattleBooster&> _onBoosterHasBeenFinished;
};
