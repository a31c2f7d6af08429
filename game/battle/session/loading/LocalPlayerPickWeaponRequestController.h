#pragma once

#include <optional>
#include <string>

#include "engine/base/Callback.h"

namespace engine {
class SceneObject;
}

// Loads the first-person model of a weapon that the player may pick up, if the pool has none. Only the latest request
// is tracked, but the models of earlier ones still go to the pool.
class LocalPlayerPickWeaponRequestController : public engine::Object {
 public:
  static bool IsNeedRequest(const std::string& modelName);
  void RequestPick(int dropID, const std::string& modelName, bool isWholeBodyShown = false);
  bool IsRequested(int dropID) const { return _currentRequest && _currentRequest->DropID == dropID; }
  bool IsDone() const { return _currentRequest && _currentRequest->IsDone; }

  // Called once with the `dropID`, when the latest request is complete, even if the model is missing.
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
