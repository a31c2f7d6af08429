#pragma once

#include "game/core/types/ControlPointState.h"
#include "game/ui/battle/world/pointers/HUDPointerControllers.h"

namespace battle {
enum class BombState : uint8_t;
}
namespace engine {
class Text;
}

// The pointer to a bomb site or control point. It shows the point's letter, and its progress in a team's colour.
class PlacePointer : public HUDUIPointerToWorldV2 {
 public:
  void Use(int pointID, float radius);  // point 0 is "A"
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<PlacePointer>& is);

 protected:
  enum class Look { Idle, UnderWay, Done };
  void Paint(Look look, const engine::Color& color);

  engine::Ref<engine::Image> _progressSprite;

 private:
  engine::Ref<engine::Image> _pointCapturedBackgroundSprite;
  engine::Ref<engine::Text> _insideTextLabel;
  int _pointID = 0;
  float _radius = 0;
};

class PlacePointerController : public HUDPointerControllerBase {
 public:
  // Adds a pointer to `place`. While the player is within `radius` metres of it, the pointer is in the middle of the
  // upper half of the screen.
  void AddPointer(int pointID, const engine::SceneObject& place, float delayInSec, float radius = 0);
  void SetActivePointers(bool active);
  static void Describe(engine::ClassBuilder<PlacePointerController>& is);

 protected:
  PlacePointer* PointerOf(int pointID) const;  // null if the point has no pointer

 private:
  std::vector<engine::Ref<PlacePointer>> _places;  // by point id
};

// --- Bomb sites, in the colour of the team that plants or defuses

class BombPlantAreaPointer : public PlacePointer {
 public:
  void UpdatePointerView(battle::BombState state, float progress);
  static void Describe(engine::ClassBuilder<BombPlantAreaPointer>& is);

 private:
  engine::Color _swatTeamColor{1, 1, 1, 1}, _terrorTeamColor{1, 1, 1, 1};
};

class BombPlantAreaPointerController : public PlacePointerController {
 public:
  void UpdatePointerView(int pointID, battle::BombState state, float progress);
  static void Describe(engine::ClassBuilder<BombPlantAreaPointerController>& is);
};

// --- Control points, in the colour of the team that holds or captures them

class ControlPointPointer : public PlacePointer {
 public:
  void UpdatePointerView(ControlPointState state, bool isLocalUserTeam, float progress);
  static void Describe(engine::ClassBuilder<ControlPointPointer>& is);

 private:
  engine::Color _blueTeamColor{1, 1, 1, 1}, _redTeamColor{1, 1, 1, 1};
};

class ControlPointPointerController : public PlacePointerController {
 public:
  void UpdatePointerView(int pointID, ControlPointState state, bool isLocalUserTeam, float progress);
  static void Describe(engine::ClassBuilder<ControlPointPointerController>& is);
};
