/*
 * Shows a control point in the scene, with a trail coloured by owner and a pill that carries its
 * letter. The setters of ControlPoint store a value and pass it on to the scene objects at once,
 * while the pill recalculates its opacity in each late frame. SetRadius and the colour setters
 * need _trail to be assigned; the pill is optional.
 */
#include "game/maps/settings/ControlPoint.h"

#include "engine/base/Format.h"
#include "engine/render/Camera.h"
#include "engine/render/Fading.h"
#include "engine/render/LineRenderer.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

ENGINE_DESCRIBE(ControlPointPill) {
  is.Fields<&ControlPointPill::letter, &ControlPointPill::Aletter, &ControlPointPill::Bletter,
            &ControlPointPill::Cletter, &ControlPointPill::letters>();
}

std::string ControlPointPill::GetLetter(int index) {
  return index >= 1 && index <= 3 ? std::string(1, static_cast<char>('A' + index - 1)) : "UNKNOWN";
}

void ControlPointPill::SetLetter(int index) {
  letter = GetLetter(index);
  // Any other index sets the text to "UNKNOWN" but keeps the previous material and the previously
  // active letter object.
  if (index < 1 || index > 3) return;
  const Ref<Material> materials[] = {Aletter, Bletter, Cletter};
  GetComponent<Visual>()->SetSharedMaterial(materials[index - 1].Get());
  for (int shown = 1; shown <= 3; ++shown) letters[shown - 1]->SetActive(shown == index);
}

void ControlPointPill::OnCreate() {
  // OnLateFrame writes to this component, so it has to exist before the first late frame.
  _fading = &Owner().AddComponent<Fading>();
}

void ControlPointPill::OnLateFrame() {
  constexpr float kHidden = 3, kOpaque = 4;  // distance to the camera, metres
  const Camera* const eye = Camera::Main();
  const float distance = eye ? Distance(eye->Owner().Position(), Owner().Position()) : kOpaque;
  // Opacity rises linearly from 0 at 3 metres to 1 at 4 metres; 3.25 metres gives 0.25. Without a
  // main camera the distance counts as 4, so the pill is opaque.
  _fading->opacity = Clamp01((distance - kHidden) / (kOpaque - kHidden));
}

ENGINE_DESCRIBE(ControlPoint) {
  is.Fields<&ControlPoint::teamColors, &ControlPoint::_trail, &ControlPoint::_pill>();
}

void ControlPoint::SetPosition(SceneObject* parent, const Vec3& worldPos) {
  _worldPosition = worldPos;
  Owner().SetParent(parent);
  Owner().SetPosition(worldPos);
}

void ControlPoint::SetRadius(float radius) {
  _radius = radius;
  _trail->Owner().SetLocalPosition({radius, 0, 0});
}

void ControlPoint::SetLeterOnPill(int num) {
  if (_pill) _pill->SetLetter(num);
}

void ControlPoint::SetTeam(int team, int localPlayerTeam) {
  _team = team;
  UpdateTeamColor(team, localPlayerTeam);
}

void ControlPoint::UpdateTeamColor(int team, int localPlayerTeam) {
  // Team 0 is tested first, so a point without an owner stays neutral even if localPlayerTeam is 0
  // as well.
  _trail->startColor = _trail->endColor = teamColors[team == 0 ? 0 : team == localPlayerTeam ? 2 : 1];
}

std::string ControlPoint::ToString() const {
  return Format("Index={0}, Team={1}, Radius={2}, Progress={3}, State={4}, WorldPosition={5}", _index, _team, _radius,
                Progress, State, _worldPosition);
}

std::string ControlPoint::ToStringForBombGameMode() const {
  return Format("Index={0}, Radius={1}, WorldPosition={2}", _index, _radius, _worldPosition);
}
