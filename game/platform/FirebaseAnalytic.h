#pragma once

#include <deque>

#include "game/core/singletons/SceneSingleton.h"
#include "game/platform/AnalyticsSdk.h"

// Sends the game's events to the analytics service, one per frame, so that many events at once never delay a frame.
class FirebaseAnalytic : public SceneSingleton<FirebaseAnalytic> {
 public:
  // Ignored in the developers' region, and while the service is not running.
  static void AddEvent(std::string name, AnalyticEvent::Parameters parameters = {});
  static void SetUserId(int userId);

  void InitializeSingleton() override;
  void OnLateFrame() override;

 private:
  std::deque<AnalyticEvent> _items;
};
