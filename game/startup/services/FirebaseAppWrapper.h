#pragma once

#include "engine/base/Event.h"
#include "game/core/singletons/SceneSingleton.h"

// Finds out whether the services for analytics and push messages may be used: the server's settings must allow them,
// and the device must have what they need.
class FirebaseAppWrapper : public SceneSingleton<FirebaseAppWrapper> {
 public:
  // One check answers all who ask meanwhile: the start-up may have begun anew.
  void Init(engine::Callback<bool> onDone);
  bool IsReady() const { return _isReady; }

 private:
  bool _isReady = false, _isChecking = false;
  engine::Event<bool> _onChecked;
};
