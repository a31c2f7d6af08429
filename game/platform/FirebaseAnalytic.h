#pragma once

#include <deque>

#include "game/core/singletons/SceneSingleton.h"
#include "game/platform/AnalyticsSdk.h"

// Passes the game's events on to the analytics service, one a frame, so that a burst of them never delays a picture.
class FirebaseAnalytic : public SceneSingleton<FirebaseAnalytic> {
 public:
  // Dropped in the developers' region, and while the service does not run.
  static void AddEvent(std::string name, AnalyticEvent::Parameters parameters = {});
  static void SetUserId(int userId);

  void InitializeSingleton() override;
  void OnLateFrame() override;

 private:
  std::deque<AnalyticEvent> _items;
};
