#pragma once

#include "game/core/types/ControlPointState.h"
#include "game/ui/battle/world/pointers/HUDPointerControllers.h"

namespace battle {
enum class BombState : uint8_t;
}
namespace engine {
class Text;
}

// Points to one of a mode's places. Its letter and its ring say how far that has come, and in whose colour.
class PlacePointer : public HUDUIPointerToWorldV2 {
 public:
  void Use(int pointID, float radius);  // "A" is 0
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
  // Who stands within the radius sees it at the middle of his screen's upper half.
  void AddPointer(int pointID, const engine::SceneObject& place, float delayInSec, float radius = 0);
  void SetActivePointers(bool active);
  static void Describe(engine::ClassBuilder<PlacePointerController>& is);

 protected:
  PlacePointer* PointerOf(int pointID) const;  // or null

 private:
  std::vector<engine::Ref<PlacePointer>> _places;  // by their number
};

// --- Where the bomb may be planted, in the colour of those who have their way there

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

// --- A control point, in the colour of whoever holds it or is about to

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
