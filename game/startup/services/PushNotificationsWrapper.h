#pragma once

#include <string>

#include "engine/device/Service.h"
#include "game/core/singletons/SceneSingleton.h"

// Makes the device reachable by the messages that the game's makers send: it learns the device's token, which stays
// here, and joins the topic that all players are in. Only a device with such services has one.
class PushNotificationsWrapper : public SceneSingleton<PushNotificationsWrapper> {
 public:
  static constexpr const char* DEFAULT_TOPIC = "MainTopic";

  // Once FirebaseAppWrapper is ready. The work begins in the next frame.
  void Init();
  bool HasToken() const { return !_token.empty(); }
  // Without a token nothing is asked, and nobody answers.
  void SubscribeToTopic(const std::string& topic, engine::Callback<bool> onDoneHandler = {});
  void UnsubscribeFromTopic(const std::string& topic, engine::Callback<bool> onDoneHandler = {});

  void OnStart() override { StartRoutine(Start()); }
  void OnPause(bool isPaused) override;

 private:
  engine::Routine Start();
  void RequestToken();
  void OnTokenRequestResponseRecieved(const engine::Outcome& outcome, const std::string& token);
  void Listen();
  static void TakeLaunchData(const char* moment);

  bool _isInited = false;
  std::string _token;
};
