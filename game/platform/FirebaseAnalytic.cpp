/*
 * Queues events in the singleton and takes at most one from the front in each late frame, so they
 * leave in the order they were added.
 */
#include "game/platform/FirebaseAnalytic.h"

#include "game/core/LocalAccount.h"
#include "game/core/config/Configuration.h"
#include "game/net/protocol/WebUrls.h"

using namespace engine;

void FirebaseAnalytic::AddEvent(std::string name, AnalyticEvent::Parameters parameters) {
  if (WebUrls::CurrentRegion() == "DEV") {
    Log::Info("FirebaseAnalytic disable for DEV region");
    return;
  }
  Instance()._items.push_back({std::move(name), std::move(parameters)});
}

void FirebaseAnalytic::SetUserId(int userId) {
  if (userId < 1) {
    Log::Error("[FA] SetUserId incorrect:{0}", userId);
    return;
  }
  AnalyticsSdk::Get().SetUserId(ToText(userId));
}

void FirebaseAnalytic::InitializeSingleton() {
  SceneSingleton::InitializeSingleton();
  SetUserId(LocalAccount::UserID);
}

void FirebaseAnalytic::OnLateFrame() {
  if (_items.empty()) return;
  const AnalyticEvent event = std::move(_items.front());
  _items.pop_front();
  // The event has already left the queue. While the setting is off, events are therefore dropped,
  // not kept for later.
  if (Configuration::EnableFirebaseAnalytic) AnalyticsSdk::Get().LogEvent(event);
}
