#pragma once

#include <optional>
#include <string>

#include "engine/base/Callback.h"
#include "game/core/singletons/SceneSingleton.h"

// The login of the social network, started with the player's consent to be tracked, or without.
class FacebookWrapper : public SceneSingleton<FacebookWrapper> {
 public:
  // The callback hears whether the network's service has started: at once when it had.
  void Init(engine::Callback<bool> callback = {});
  bool IsInitialized() const;
  bool IsLoggedIn() const;

  // Answers with the access token, a secret; with none when the player did not log in.
  void Login(engine::Callback<const std::optional<std::string>&> callback);
  bool Logout();  // false when nobody was logged in

  void OnPause(bool isPaused) override;

 private:
  bool _mayTrack = false;
};
