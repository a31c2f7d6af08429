/*
 * Declares one singleton per platform, each of which adds its own sign-in to the linking sequence
 * of ISocialPlatformAuthorizer. Callers use the inherited public functions and IsAuthenticated.
 * The private overrides are called by the base: SignIn to begin, and the hooks once the server or
 * the player has answered.
 */
#pragma once

#include "engine/device/Service.h"
#include "game/core/singletons/SceneSingleton.h"
#include "game/platform/IOSAccounts.h"
#include "game/startup/linking/SocialAuthorizer.h"

// Links the account to the platform's game service.
class AuthorizeGoogle : public SceneSingleton<AuthorizeGoogle, ISocialPlatformAuthorizer> {
 public:
  static constexpr float MAX_TIMEOUT = 60;  // seconds

  AuthorizeGoogle();
  bool IsAuthenticated() const override;

 private:
  void SignIn() override;
  void OnAuthenticate(const engine::Outcome& outcome);
  void OnAccessCode(const std::string& code);
  void AddDebugAction(const char* marker);
  std::string TimeoutText() const override;
  // Leaves the attempt open, unlike the inherited version, so listeners receive TimeoutText as
  // their error.
  void OnRefused(const std::string& reply) override;
  void OnLinked() override;
  void OnOwnAccount(const JSON_ConnectSocial& reply) override;
  void OnStayed() override;
  void OnDisconnected() override;

  std::string _debug;  // the login steps that were reached, quoted in error messages
};

// Links the account to the social network.
class AuthorizeFacebook : public SceneSingleton<AuthorizeFacebook, ISocialPlatformAuthorizer> {
 public:
  AuthorizeFacebook();
  bool IsAuthenticated() const override;

 private:
  void SignIn() override;
  void OnSwitched() override;
  void OnStayed() override;
  bool CanDisconnect() override;
  void OnDisconnected() override;
};

// Proves the player's identity with the signature data that Game Center supplies, not with a
// token.
class AuthorizeGameCenter : public SceneSingleton<AuthorizeGameCenter, ISocialPlatformAuthorizer> {
 public:
  AuthorizeGameCenter();
  bool IsAuthenticated() const override;

 private:
  void SignIn() override;
  void LinkPlayer(const GameCenter::GCAuthResponse& player);
};

// A credential on the device is not enough to count as linked. The game's iOS login type must be
// AppleID as well.
class AuthorizeAppleID : public SceneSingleton<AuthorizeAppleID, ISocialPlatformAuthorizer> {
 public:
  AuthorizeAppleID();
  bool IsAuthenticated() const override;

 private:
  void SignIn() override;
  void OnLogin(const engine::Outcome& outcome, AppleID::Result result);
  void LinkPlayer(const AppleID::Credential& player);
};
