/*
 * Wraps the social network's service and passes results on through callbacks. Init reads the
 * player's consent, starts the service and then applies the consent to it. OnPause uses the same
 * stored consent each time the game resumes.
 */
#include "game/startup/services/FacebookWrapper.h"

#include "engine/device/PlatformAccounts.h"
#include "game/core/config/Configuration.h"

using namespace engine;

void FacebookWrapper::Init(Callback<bool> callback) {
  if (IsInitialized()) return callback(true);
  // Kept for OnPause. Once the service runs, Init returns above this line, so a later change of
  // the setting does not reach _mayTrack.
  _mayTrack = Configuration::EnableGDPR();
  const auto answer = [this, callback](const Outcome& outcome) {
    if (!outcome) {
      Log::Info("[FacebookWrapper.Init] {0}", outcome.message);
      return callback(false);
    }
    // Also called with false, so that a refusal is passed on explicitly.
    SocialNetwork::Get().AllowTracking(_mayTrack);
    if (_mayTrack) SocialNetwork::Get().ActivateApp();
    callback(true);
  };
  constexpr double kStartTimeoutSeconds = 30;
  SocialNetwork::Get().Start(Within(kStartTimeoutSeconds, Answer<>(this, answer)));
}

bool FacebookWrapper::IsInitialized() const {
  return SocialNetwork::Get().IsStarted();
}

bool FacebookWrapper::IsLoggedIn() const {
  return SocialNetwork::Get().IsLoggedIn();
}

void FacebookWrapper::OnPause(bool isPaused) {
  // Reports an activation on return to the game, but not before Init has found consent.
  if (!isPaused && _mayTrack) SocialNetwork::Get().ActivateApp();
}

void FacebookWrapper::Login(Callback<const std::optional<std::string>&> callback) {
  const auto answer = [callback](const Outcome& outcome, const std::string& token) {
    // Must come before anything can log the token. The line below writes only asterisks in its
    // place.
    Log::MaskSecret(token);
    Log::Info("[FacebookWrapper.Login] {0}", outcome ? "accessToken=***" : outcome.message);
    callback(outcome ? std::optional(token) : std::nullopt);
  };
  constexpr double kLoginTimeoutSeconds = 150;  // the player may have to type a password
  SocialNetwork::Get().LogIn({"gaming_profile"}, Within(kLoginTimeoutSeconds, Answer<std::string>(this, answer)));
}

bool FacebookWrapper::Logout() {
  if (!IsInitialized() || !IsLoggedIn()) {
    Log::Error("[FacebookWrapper.Logout] FB is not initialized of logged in! IsInitialized={0}, IsLoggedIn={1}",
               IsInitialized(), IsLoggedIn());
    return false;
  }
  SocialNetwork::Get().LogOut();
  return true;
}
