#pragma once

#include "engine/base/Callback.h"
#include "game/core/singletons/SceneSingleton.h"

// Finds out whether the services for analytics and push messages may be used: the server's settings must allow them,
// and the device must have what they need.
class FirebaseAppWrapper : public SceneSingleton<FirebaseAppWrapper> {
 public:
  // A call while the check of an earlier one runs gets no answer.
  void Init(engine::Callback<bool> onDone);
  bool IsReady() const { return _isReady; }

 private:
  bool _isReady = false, _isChecking = false;
};
