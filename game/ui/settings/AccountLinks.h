#pragma once

#include "engine/scene/SceneObject.h"

class ISocialPlatformAuthorizer;

// Whether the device knows its player by any account that the game's can be linked to.
bool HasPlatformAccounts();

// Links the player's account to the one that the device's game service knows him by, or parts them, and shows which is
// the case. Where the device has no such service there is no button.
class SocialConnectButton : public engine::Component {
 public:
  virtual void OnChangeUserClicked();
  virtual void SetButtonState(bool isConnected);

  void OnCreate() override;
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<SocialConnectButton>& is);

 protected:
  virtual bool IsOffered() const;
  virtual ISocialPlatformAuthorizer& Authorizer() const;

 private:
  void OnAnswered();

  // Each of these may be absent.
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

// In the lobby: leads whoever plays as a guest to where he can link his account.
class SaveProgressOffer : public engine::Component {
 public:
  void OnSaveProgressClicked();

  void OnCreate() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<SaveProgressOffer>& is);
};

// Leads to the achievements as the platform shows them, or to its sign-in.
class PlatformAchievementsButton : public engine::Component {
 public:
  void OnClicked();

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<PlatformAchievementsButton>& is);
};
