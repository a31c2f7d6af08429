/*
 * Keeps a fixed ring of arcs and gives each hit the next one. Show takes an arc with NextPointer
 * and fills it with Init. From then on the arc turns, scales and fades itself in OnLateFrame,
 * until it deactivates its own object.
 */
#include "game/ui/battle/widgets/aim/HUDHitsPointersV2.h"

#include <cmath>

#include "engine/base/Time.h"
#include "engine/ui/Canvas.h"
#include "game/battle/contracts/Combatant.h"

using namespace engine;

ENGINE_DESCRIBE(TargetPointerV2) {
  is.Fields<&TargetPointerV2::DisableTime, &TargetPointerV2::_pointer, &TargetPointerV2::_fade>();
}
ENGINE_DESCRIBE(HUDHitsPointersV2) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&HUDHitsPointersV2::_enemyHitPointerTemplate, &HUDHitsPointersV2::_numberOfShots>();
}

void TargetPointerV2::Init(SceneObject& localPlayer, const Vec3& shotPosition, const Combatant* shotEnemy) {
  _localPlayer = &localPlayer;
  // A copy of the position, so the arc keeps pointing to the origin of the shot when the shooter
  // moves on.
  _shotTransformPosition = shotPosition;
  _shotEnemy = shotEnemy;
  _currentTime = DisableTime;
}

void TargetPointerV2::OnLateFrame() {
  _currentTime -= Time::Delta();
  if (!_localPlayer || _currentTime < 0 || (_shotEnemy && _shotEnemy->IsDead())) return Owner().SetActive(false);

  const Vec3 way = _shotTransformPosition - _localPlayer->Position(), ahead = _localPlayer->Forward();
  // The angle on the ground between the view and the shot; height is ignored. Looking along +z
  // with the shot at +x, the terms are 10 and 0 for a distance of 10, which gives -90: to the
  // right.
  _angle = -std::atan2(way.x * ahead.z - way.z * ahead.x, way.x * ahead.x + way.z * ahead.z) * kRadToDeg;
  Owner().SetLocalEulerAngles({0, 0, _angle});
  // The width falls from 1 nearby to 0.8 at a distance of 100, and stays at 0.5 from 250 on.
  _pointer->SetLocalScale({std::max(0.5f, 1 - way.Length() / 500), 1, 1});
  // Opaque for the first half of the time, then fades. With 3 s, the alpha is 1 until 1.5 s are
  // left, and 0.5 at 0.75 s.
  _fade->SetAlpha(Clamp01(2 * _currentTime / DisableTime));
}

void HUDHitsPointersV2::OnCreate() {
  // At least one arc is needed, because NextPointer divides by their number.
  for (int i = 0; i < std::max(1, _numberOfShots); ++i) {
    _targetsOfShot.emplace_back(&SceneObject::Clone(*_enemyHitPointerTemplate, &Owner()));
  }
}

void HUDHitsPointersV2::Show(const Combatant& localPlayer, const SceneObject& shotTransform,
                             const Combatant& shotEnemy) {
  if (localPlayer.IsDead() || !IsActiveAndEnabled()) return;
  NextPointer().Init(localPlayer.Body(), shotTransform.Position(), &shotEnemy);
}

TargetPointerV2& HUDHitsPointersV2::NextPointer() {
  // Arcs are used in turn, so the next one is also the one used longest ago. With five, the order
  // is 1, 2, 3, 4, 0.
  _countOfShot = (_countOfShot + 1) % _targetsOfShot.size();
  TargetPointerV2& pointer = *_targetsOfShot[_countOfShot];
  pointer.Owner().SetActive(true);
  return pointer;
}

void HUDHitsPointersV2::HideAll() {
  for (const Ref<TargetPointerV2>& pointer : _targetsOfShot) {
    if (pointer) pointer->Owner().SetActive(false);
  }
}
