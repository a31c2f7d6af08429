#pragma once

#include <optional>
#include <string>

#include "engine/base/Callback.h"
#include "game/core/singletons/SceneSingleton.h"

// The login to the social network. Whether the network may track the player depends on the player's consent.
class FacebookWrapper : public SceneSingleton<FacebookWrapper> {
 public:
  // Calls `callback` with whether the network's service has started, or immediately with true if it is already running.
  void Init(engine::Callback<bool> callback = {});
  bool IsInitialized() const;
  bool IsLoggedIn() const;

  // Calls `callback` with the access token, which is secret, or with nullopt if the player did not log in.
  void Login(engine::Callback<const std::optional<std::string>&> callback);
  bool Logout();  // returns false if the player was not logged in

  void OnPause(bool isPaused) override;

 private:
  bool _mayTrack = false;
};
