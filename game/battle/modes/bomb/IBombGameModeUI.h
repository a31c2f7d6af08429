#pragma once

#include <optional>
#include <span>

#include "engine/base/Object.h"

class ControlPoint;
namespace engine {
class SceneObject;
}

// Additional UI of the modes with a bomb. Implemented beside IGameModeUI.
class IBombGameModeUI {
 public:
  virtual ~IBombGameModeUI() = default;

  // --- Bomb sites
  virtual void InitPlantingPoints(std::span<const engine::Ref<ControlPoint>> points) = 0;
  virtual void ShowPlantPointPointer() = 0;
  virtual void HidePlantPointPointer() = 0;
  virtual void UpdatePointerView(int point, float progress) = 0;  // `progress`: 0 to 1
  virtual void ResetPointsViews() = 0;

  // --- The local player's actions
  enum class BombButton { None, Plant, Defuse };
  virtual void SetBombButton(BombButton button) = 0;
  virtual void SetDropBombBtnVisibility(bool visible) = 0;
  virtual void SetPlantingDifusingProgress(std::optional<float> progress) = 0;  // none: hides the bar

  virtual void PointToDroppedBomb(const engine::SceneObject* bomb) = 0;  // null: hides the pointer
};
