#pragma once

#include "engine/scene/SceneObject.h"

class ISocialPlatformAuthorizer;

// Whether the device has any platform account that can be linked to the game's account.
bool HasPlatformAccounts();

// Links the player's account to the game service of the device or removes the link, and shows the current state. Hidden
// if the device has no such service.
class SocialConnectButton : public engine::Component {
 public:
  void OnChangeUserClicked();
  void SetButtonState(bool isConnected);

  void OnCreate() override;
  void OnEnable() override { ShowState(); }
  static void Describe(engine::ClassBuilder<SocialConnectButton>& is);

 protected:
  virtual bool IsOffered() const;
  virtual ISocialPlatformAuthorizer& Authorizer() const;

 private:
  void ShowState();

  // Any of these may be null.
  engine::Ref<engine::SceneObject> _stateConnected, _stateDisconnected;
};

class AppleIDConnectButton : public SocialConnectButton {
 public:
  static void Describe(engine::ClassBuilder<AppleIDConnectButton>& is);

 protected:
  bool IsOffered() const override;
  ISocialPlatformAuthorizer& Authorizer() const override;
};

class FacebookConnectButton : public SocialConnectButton {
 public:
  static void Describe(engine::ClassBuilder<FacebookConnectButton>& is);

 protected:
  bool IsOffered() const override;
  ISocialPlatformAuthorizer& Authorizer() const override;
};

// The offer to save the progress, shown to guests in the lobby. Opens the settings where they can link their account.
class SaveProgressOffer : public engine::Component {
 public:
  void OnSaveProgressClicked();

  void OnCreate() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<SaveProgressOffer>& is);
};

// Opens the platform's list of achievements, or its sign-in.
class PlatformAchievementsButton : public engine::Component {
 public:
  void OnClicked();

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<PlatformAchievementsButton>& is);
};
