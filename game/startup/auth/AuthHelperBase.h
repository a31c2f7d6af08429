#pragma once

#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

// Logs in to the platform's own account service once, so that the login request can include the player's platform
// account.
class AuthHelperBase : public engine::Component {
 public:
  static constexpr float MAX_TIMEOUT = 30;  // seconds of frame time, which stops while the app is paused

  // Creates the helper for this device, on a new scene object. Returns null if the platform has no account service.
  static AuthHelperBase* CreateForDevice();

  // Logs in, then raises OnComplete or OnError. The game starts in either case.
  virtual void AuthorizeLite();
  engine::Event<> OnComplete;
  engine::Event<const std::string&> OnError;

  void OnFrame() override;

 protected:
  template <class Helper>
  static Helper& CreateObject() {
    const std::string& name = engine::ClassOf<Helper>().Name();
    return engine::SceneObject::Create(name).template AddComponent<Helper>();
  }

  virtual void ThrowTimeout();  // only logs the timeout, because a player may take long to answer a dialog
  void ThrowError(const std::string& text);
  void ThrowOk();

 private:
  std::optional<float> _deadline;
};

// Logs in to the platform's game service, unless the player has declined that before.
class AuthAndroidHelper : public AuthHelperBase {
 public:
  static bool HasUserRejectedLoginWithGP();
  static void OnUserRejectedLoginWithGP();
  static void OnUserChoosedLoginWithGP();

  void AuthorizeLite() override;

 private:
  void OnAuthenticate(bool isSignedIn);
  void ThrowTimeout() override;

  std::string _reachedSteps;  // codes of the completed login steps, such as "S1|S3|"; part of each error message
};
