#pragma once

// Gives the fire buttons their meaning, by the weapon and the player's options. It only asks its owner to shoot and to
// zoom.
class IShotProcessor {
 public:
  // The shot controller.
  class Owner {
   public:
    virtual void RequestShot(bool isOn) = 0;
    virtual bool RequestZoom(bool isOn) = 0;  // answers whether he is to be zoomed now
    virtual void OnSlingshotAim() = 0;        // the player has begun to aim a shot that he can still call off

   protected:
    ~Owner() = default;
  };

  virtual ~IShotProcessor() = default;

  virtual void OnInputShootingStart() = 0;
  virtual void OnInputShootingFinish() = 0;
  virtual void OnSecondInputShootingStart() {}
  virtual void OnSecondInputShootingFinish() {}
  virtual void OnInputAimingState(bool /*isAimButtonHeld*/) {}
  virtual void OnInputReloading() {}
  virtual void OnInputCancelZoom() {}
  virtual void OnInputQuickShot() {}
  virtual void OnShot() {}  // the server's echo
  virtual void Update() {}
};
