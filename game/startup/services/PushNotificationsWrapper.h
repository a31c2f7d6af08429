#pragma once

#include <string>

#include "engine/device/Service.h"
#include "game/core/singletons/SceneSingleton.h"

// Registers the device for push messages: requests its token, which is not sent to the game's servers, and subscribes
// to the topic for all players. Only devices with a push service get a token.
class PushNotificationsWrapper : public SceneSingleton<PushNotificationsWrapper> {
 public:
  static constexpr const char* DEFAULT_TOPIC = "MainTopic";

  // Call this after FirebaseAppWrapper is ready. The device is registered in the next frame.
  void Init();
  bool HasToken() const { return !_token.empty(); }
  // Without a token, subscribing and unsubscribing log an error and do not call the handler.
  void SubscribeToTopic(const std::string& topic, engine::Callback<bool> onDoneHandler = {});
  void UnsubscribeFromTopic(const std::string& topic, engine::Callback<bool> onDoneHandler = {});

  void OnStart() override { StartRoutine(Start()); }
  void OnPause(bool isPaused) override;

 private:
  engine::Routine Start();
  void RequestToken();
  void OnTokenRequestResponseRecieved(const engine::Outcome& outcome, const std::string& token);
  void Listen();
  static void LogLaunchMessage(const char* moment);

  bool _isInited = false;
  std::string _token;
};
