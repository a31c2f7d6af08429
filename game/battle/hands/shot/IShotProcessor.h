#pragma once

// Translates the fire buttons into shots and zoom, depending on the weapon and the player's options.
class IShotProcessor {
 public:
  // Implemented by the shot controller.
  class Owner {
   public:
    virtual void RequestShot(bool isOn) = 0;
    virtual bool RequestZoom(bool isOn) = 0;  // returns whether the zoom is on afterwards
    virtual void OnSlingshotAim() = 0;        // the player is aiming a shot that can still be cancelled

   protected:
    ~Owner() = default;
  };

  virtual ~IShotProcessor() = default;

  virtual void OnInputShootingStart() = 0;
  virtual void OnInputShootingFinish() = 0;
  virtual void OnSecondInputShootingStart() {}  // the second shot button fires without aiming
  virtual void OnSecondInputShootingFinish() {}
  virtual void OnInputAimingState(bool /*isAimButtonHeld*/) {}
  virtual void OnInputReloading() {}
  virtual void OnInputCancelZoom() {}
  virtual void OnInputQuickShot() {}
  virtual void OnShot() {}  // the server has confirmed the shot
  virtual void Update() {}
};
