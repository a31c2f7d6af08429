#pragma once

#include <array>
#include <string>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/describe/ClassInfo.h"
#include "engine/scene/Component.h"
#include "game/core/types/ControlPointState.h"

namespace engine {
class Fading;
class Material;
class TrailRenderer;
}  // namespace engine

// The marker above a control point, which shows its letter. It fades while the camera is near, where it would cover the
// view.
class ControlPointPill : public engine::Component {
 public:
  // Returns "A", "B" or "C" for 1 to 3, otherwise "UNKNOWN".
  static std::string GetLetter(int index);
  void SetLetter(int index);

  std::string letter;
  engine::Ref<engine::Material> Aletter, Bletter, Cletter;  // materials of the badge, one for each letter
  std::array<engine::Ref<engine::SceneObject>, 3> letters;  // only the current letter's object is active

  void OnCreate() override;
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<ControlPointPill>& is);

 private:
  engine::Ref<engine::Fading> _fading;
};

// Marks a control point or a bomb site. The colour of a trail along its edge shows the owner. Its template is
// "MapItems/ControlPoint".
class ControlPoint : public engine::Component {
 public:
  const engine::Vec3& WorldPosition() const { return _worldPosition; }
  void SetPosition(engine::SceneObject* parent, const engine::Vec3& worldPos);
  float Radius() const { return _radius; }
  void SetRadius(float radius);
  int Index() const { return _index; }  // index among the mode's points
  void SetIndex(int index) { _index = index; }
  void SetLeterOnPill(int num);

  // Teams are values of BattleTeam; 0: no owner.
  int GetTeam() const { return _team; }
  void SetTeam(int team, int localPlayerTeam);
  void UpdateTeamColor(int team, int localPlayerTeam);

  // The state and the progress are set by the game mode.
  ControlPointState State = ControlPointState::None;
  int16_t Progress = 0;

  // Colours for: no owner, the enemy team, the local player's team.
  std::array<engine::Color, 3> teamColors = {{{0.627451f, 0.627451f, 0.627451f, 1}, {1, 0, 0, 1}, {0, 0, 1, 1}}};

  std::string ToString() const;
  std::string ToStringForBombGameMode() const;
  static void Describe(engine::ClassBuilder<ControlPoint>& is);

 private:
  engine::Vec3 _worldPosition;
  float _radius = 0;
  int _index = 0, _team = 0;
  engine::Ref<engine::TrailRenderer> _trail;
  engine::Ref<ControlPointPill> _pill;  // may be missing
};
