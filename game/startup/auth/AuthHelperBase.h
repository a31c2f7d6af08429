#pragma once

#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

// One try to sign in with the platform's own accounts, so that the login can say who the player is there.
class AuthHelperBase : public engine::Component {
 public:
  static constexpr float MAX_TIMEOUT = 30;  // real seconds

  // The helper of this device on an object of its own; null where the platform has no accounts.
  static AuthHelperBase* CreateForDevice();

  // One of the two events follows. The game starts after either.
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

  virtual void ThrowTimeout();  // only logs: a player may take long over a dialog
  void ThrowError(const std::string& text);
  void ThrowOk();

 private:
  std::optional<double> _deadline;
};

// Signs in with the platform's game service, unless the player has once declined that.
class AuthAndroidHelper : public AuthHelperBase {
 public:
  static bool HasUserRejectedLoginWithGP();
  static void OnUserRejectedLoginWithGP();
  static void OnUserChoosedLoginWithGP();

  void AuthorizeLite() override;

 private:
  void OnAuthenticate(bool isSignedIn);
  void ThrowTimeout() override;

  std::string _trail;  // how far the try got, for the error's text
};
