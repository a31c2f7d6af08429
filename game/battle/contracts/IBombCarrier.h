#pragma once

class BombInBombGameModeBattleUnitUncontrollable;

// A fighter who may carry, plant or defuse the bomb. LaunchPlant and LaunchDefuse begin the action. The hands are then
// busy until the action is aborted or finished. Times are the battle server's, in milliseconds.
class IBombCarrier {
 public:
  virtual ~IBombCarrier() = default;

  virtual void PickBomb(BombInBombGameModeBattleUnitUncontrollable& bomb) = 0;
  virtual void DropBomb() = 0;
  // Called when the client has sent the request to plant or defuse. When the server has decided, the action is launched
  // or aborted.
  virtual void TryLaunchPlant() {}
  virtual void TryLaunchDefuse() {}
  virtual void LaunchPlant(int whenPlantingWillFinishMSec) = 0;
  virtual void AbortPlant() = 0;
  virtual void FinishPlant() = 0;
  virtual void LaunchDefuse(int whenDefusingWillFinishMSec) = 0;
  virtual void AbortDefuse() = 0;
  virtual void FinishDefuse() = 0;
};
