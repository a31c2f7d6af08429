#pragma once

#include "game/platform/IOSAccounts.h"

// Logs in with the player's Apple account: first with the stored credential, then silently, then with the system's
// dialog. The last valid credential is kept in secure storage. Subclasses send the requests to the system.
class AppleIDLogin : public AppleID {
 public:
  static constexpr const char* LAST_CREDENTIAL_DATA = "LastAppleIDCredentialData";

  const Credential* Authenticated() const override;
  // Calls `done` exactly once, with the result.
  void Login(const std::string& userID, engine::Answer<Result> done) override;

 protected:
  // Fails if the system no longer confirms that this player has authorised the game.
  virtual void GetCredentialState(const std::string& userID, engine::Answer<> done) = 0;
  // QuickLogin and LoginWithAppleId fail if the system returns another type of credential.
  virtual void QuickLogin(engine::Answer<Credential> done) = 0;        // without a dialog
  virtual void LoginWithAppleId(engine::Answer<Credential> done) = 0;  // with the system's dialog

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
