#pragma once

#include <optional>
#include <string>

#include "engine/base/Callback.h"

namespace engine {
class SceneObject;
}

// Fetches the model for his own hands of a weapon that the player picks up, where the pool has none. Only the latest
// request is followed; earlier ones still leave their models in the pool.
class LocalPlayerPickWeaponRequestController : public engine::Object {
 public:
  static bool IsNeedRequest(const std::string& modelName);
  void RequestPick(int dropID, const std::string& modelName, bool isPlayerWhole = false);
  bool IsRequested(int dropID) const { return _currentRequest && _currentRequest->DropID == dropID; }
  bool IsDone() const { return _currentRequest && _currentRequest->IsDone; }

  // Called once, with the drop's id, when the latest request has ended. The model may have proved to be missing.
  engine::Callback<int> OnCompletePickRequest;

 private:
  struct PickWeaponModelRequest {
    int DropID = 0;
    std::string Path;
    bool IsDone = false;
  };
  void OnCompleted(const PickWeaponModelRequest& request, const engine::SceneObject* model);

  std::optional<PickWeaponModelRequest> _currentRequest;
};
