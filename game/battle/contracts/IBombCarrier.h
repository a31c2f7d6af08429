#pragma once

class BombInBombGameModeBattleUnitUncontrollable;

// A fighter who may carry, plant or defuse the bomb. The hands are busy from a launch until it is aborted or finished.
// Times are the battle server's, in milliseconds.
class IBombCarrier {
 public:
  virtual ~IBombCarrier() = default;

  virtual void PickBomb(BombInBombGameModeBattleUnitUncontrollable& bomb) = 0;
  virtual void DropBomb() = 0;
  // Called when the client has sent the request to plant or defuse. The server's decision follows as a launch or an
  // abort.
  virtual void TryLaunchPlant() {}
  virtual void TryLaunchDefuse() {}
  virtual void LaunchPlant(int whenPlantingWillFinishMSec) = 0;
  virtual void AbortPlant() = 0;
  virtual void FinishPlant() = 0;
  virtual void LaunchDefuse(int whenDefusingWillFinishMSec) = 0;
  virtual void AbortDefuse() = 0;
  virtual void FinishDefuse() = 0;
};
