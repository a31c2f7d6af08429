#pragma once

#include "game/platform/IOSAccounts.h"

// The way to a player's Apple account: what he has used last, then a silent login, then the system's sheet. The last
// good credential is kept in the protected store. A device's side asks the system.
class AppleIDLogin : public AppleID {
 public:
  static constexpr const char* LAST_CREDENTIAL_DATA = "LastAppleIDCredentialData";

  const Credential* Authenticated() const override;
  // Exactly one answer, whose result says how it went.
  void Login(const std::string& userID, engine::Answer<Result> done) override;

 protected:
  // Fails unless the system still knows the player as one who lets the game know him.
  virtual void GetCredentialState(const std::string& userID, engine::Answer<> done) = 0;
  // These fail for every other kind of credential.
  virtual void QuickLogin(engine::Answer<Credential> done) = 0;        // shows nothing
  virtual void LoginWithAppleId(engine::Answer<Credential> done) = 0;  // with the system's sheet

 private:
  void OnStateKnown(const engine::Outcome& outcome, const std::string& userID);
  void TryQuickLogin();
  void OnQuickLogin(const engine::Outcome& outcome, const Credential& credential);
  void OnFullLogin(const engine::Outcome& outcome, const Credential& credential);
  void Finish(Result result);
  void Take(const Credential& credential);
  void Forget();
  bool Restore();

  Credential _credential;
  Result _result = Result::None;
  engine::Answer<Result> _done;
};
