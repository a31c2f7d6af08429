#pragma once

class BombInBombGameModeBattleUnitUncontrollable;

// The body of one who may carry the bomb, plant it or defuse it. His hands are busy from a launch until it is aborted
// or finished. Times are the battle server's, in milliseconds.
class IBombCarrier {
 public:
  virtual ~IBombCarrier() = default;

  virtual void PickBomb(BombInBombGameModeBattleUnitUncontrollable& bomb) = 0;
  virtual void DropBomb() = 0;
  // The client has asked the server: what follows is a launch, or the abort.
  virtual void TryLaunchPlant() {}
  virtual void TryLaunchDefuse() {}
  virtual void LaunchPlant(int whenPlantingWillFinishMSec) = 0;
  virtual void AbortPlant() = 0;
  virtual void FinishPlant() = 0;
  virtual void LaunchDefuse(int whenDefusingWillFinishMSec) = 0;
  virtual void AbortDefuse() = 0;
  virtual void FinishDefuse() = 0;
};
