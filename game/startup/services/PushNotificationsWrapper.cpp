/*
 * Gets a push token and then a topic subscription through a chain of answers. Start checks
 * Firebase and the permission, RequestToken asks for the token, OnTokenRequestResponseRecieved
 * stores it and subscribes to the default topic, and the answer to that starts Listen. _token
 * links the steps: while it is empty, ChangeTopic refuses to work. Outside the chain, OnPause logs
 * the launch data when the game resumes.
 */
#include "game/startup/services/PushNotificationsWrapper.h"

#include "engine/device/Notifications.h"
#include "game/platform/PermissionsManager.h"
#include "game/startup/services/FirebaseAppWrapper.h"

using namespace engine;

// Only logs. The registration runs in Start, which OnStart launches and which also sets the flag
// tested here.
void PushNotificationsWrapper::Init() {
  if (_isInited) return Log::Error("[PushNotificationsWrapper.Init] ALREADY INITED! DON'T CALL IT TWICE!!!");
  Log::Info("[PushNotificationsWrapper.Init]");
}

Routine PushNotificationsWrapper::Start() {
  // Read before the wait for the next frame, so Firebase must be ready when the routine starts;
  // becoming ready during that frame is too late.
  const bool isReady = FirebaseAppWrapper::Instance().IsReady();
  Log::Info("[PushNotificationsWrapper.Start] Is firebase ready={0}, Is PushNotificationsWrapper inited={1}", isReady,
            _isInited);
  co_await NextFrame();
  if (!isReady) {
    Log::Error(
        "[PushNotificationsWrapper.Start] Firebase isn't ready. Firebase must be inited before push "
        "notification.");
    co_return;
  }
  // Set only after the Firebase check, so a run that stopped there leaves the flag false. A later
  // run that finds it true ends here and does not request a second token.
  if (std::exchange(_isInited, true)) co_return;
  PermissionsManager& permissions = PermissionsManager::Instance();
  if (PermissionsManager::IsPermissionGranted(PermissionsManager::POST_NOTIFICATIONS)) {
    Log::Info(
        "[PushNotificationsWrapper.Start] No need to wait post notification permission granting. Requesting and "
        "waiting for token...");
    RequestToken();
  } else if (!permissions.CanRequestPostNotificationsPermissionForThisSession()) {
    Log::Error("[PushNotificationsWrapper.Start] CanRequestPostNotificationsPermissionForThisSession={0}", false);
  } else if (permissions.RequestPostNotificationsPermissionIfNeeded()) {
    Log::Info("[PushNotificationsWrapper.Start] Need to wait post notification permission granting");
    permissions.OnPermissionRequestResponseEvent.Add(this, [this](const std::string& permission, bool) {
      // An answer about another permission leaves the handler registered, so it goes on waiting
      // for the right one.
      if (permission != PermissionsManager::POST_NOTIFICATIONS) return;
      // Continue whatever the answer is: without the permission, messages still arrive while the game is running.
      PermissionsManager::Instance().OnPermissionRequestResponseEvent.RemoveReceiver(*this);
      RequestToken();
    });
  } else {
    Log::Error("[PushNotificationsWrapper.Start] RequestPostNotificationsPermissionIfNeeded() returned false!");
  }
}

void PushNotificationsWrapper::RequestToken() {
  constexpr double kTimeoutSeconds = 60;
  const Answer<std::string> answer(this, &PushNotificationsWrapper::OnTokenRequestResponseRecieved);
  PushMessages::Get().RequestToken(Within(kTimeoutSeconds, answer));
}

// The outcome is ignored: an empty token is what counts as failure.
void PushNotificationsWrapper::OnTokenRequestResponseRecieved(const Outcome&, const std::string& token) {
  Log::MaskSecret(token);
  // Must be stored before SubscribeToTopic, which checks HasToken and would otherwise refuse.
  _token = token;
  if (token.empty()) {
    return Log::Error(
        "[PushNotificationsWrapper.OnTokenRequestResponseRecieved] Token is null, so remote "
        "notifications will not work.");
  }
  // Listening starts whether or not the subscription succeeded, because the result is not looked
  // at.
  SubscribeToTopic(DEFAULT_TOPIC, {this, [this](bool) { Listen(); }});
}

void PushNotificationsWrapper::Listen() {
  // Removing the old receiver first keeps a repeated call from handling the same event twice.
  PushMessages::OnTokenChanged.RemoveReceiver(*this);
  PushMessages::OnTokenChanged.Add(this, [this](const std::string& token) {
    Log::MaskSecret(token);
    _token = token;
  });
  PushMessages::OnMessage.RemoveReceiver(*this);
  PushMessages::OnMessage.Add(this, [](const std::string& json) {
    Log::Info("[PushNotificationsWrapper] A notification has come: {0}", json);
  });
  LogLaunchMessage("OnTokenRequestResponseRecieved");
}

// Logs the message that opened the game, once.
void PushNotificationsWrapper::LogLaunchMessage(const char* moment) {
  // Read before it is cleared. Without the clearing, the next resume would log the same message
  // again.
  Log::Info("[PushNotificationsWrapper.{0}] lastIntentExtrasJSONStr={1}", moment, PushMessages::Get().LaunchData());
  PushMessages::Get().ClearLaunchData();
}

void PushNotificationsWrapper::OnPause(bool isPaused) {
  if (!isPaused) LogLaunchMessage("OnPause");
}

namespace {

// Subscribes to a topic or unsubscribes from it, with the method `change`.
void ChangeTopic(const char* step, const char* verb, bool hasToken, const std::string& topic, Callback<bool> onDone,
                 void (PushMessages::*change)(const std::string&, Answer<>)) {
  constexpr double kTimeoutSeconds = 60;
  if (!hasToken) {
    return Log::Error("[PushNotificationsWrapper.{0}] Can't {1} topic '{2}'! Has no token!", step, verb, topic);
  }
  Log::Info("[PushNotificationsWrapper.{0}] STARTED topic={1}", step, topic);
  // Captures copies, because the answer can come after this function has returned and its
  // arguments are gone. A failed outcome is logged as an error and reaches the handler as false.
  const auto answer = [=](const Outcome& outcome) {
    Log::Write(outcome ? LogLevel::Log : LogLevel::Error,
               Format("[PushNotificationsWrapper.{0}] FINISHED topic={1}, result={2}", step, topic, bool(outcome)));
    onDone(bool(outcome));
  };
  (PushMessages::Get().*change)(topic, Within(kTimeoutSeconds, Answer<>(kNoOwner, answer)));
}

}  // namespace

void PushNotificationsWrapper::SubscribeToTopic(const std::string& topic, Callback<bool> onDoneHandler) {
  // Passing the method as an argument lets both directions share the token check, the timeout and
  // the logging.
  ChangeTopic("SubscribeToTopic", "subscribe to", HasToken(), topic, std::move(onDoneHandler),
              &PushMessages::Subscribe);
}

void PushNotificationsWrapper::UnsubscribeFromTopic(const std::string& topic, Callback<bool> onDoneHandler) {
  ChangeTopic("UnsubscribeFromTopic", "unsubscribe from", HasToken(), topic, std::move(onDoneHandler),
              &PushMessages::Unsubscribe);
}
