#pragma once

#include "engine/base/Event.h"
#include "game/core/singletons/SceneSingleton.h"

// Finds out whether the services for analytics and push messages can be used: the server's settings must allow them,
// and the device must have what they need.
class FirebaseAppWrapper : public SceneSingleton<FirebaseAppWrapper> {
 public:
  // Checks the services, and calls `onDone` with whether they can be used. If a check is already running, which happens
  // after a restart of the start-up, waits for its result.
  void Init(engine::Callback<bool> onDone);
  bool IsReady() const { return _isReady; }

 private:
  bool _isReady = false, _isChecking = false;
  engine::Event<bool> _onChecked;
};
