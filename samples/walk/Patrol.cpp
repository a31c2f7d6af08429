/*
 * Runs a fighter who wanders over the map by its navigation. OnFrame handles one state at a time
 * (down, crossing a link, under way or resting) and, unless he is down, passes the motion to the
 * figure. OnShot counts hits and takes him down, and GetUp undoes that. `_restsUntil` serves both
 * as the end of a rest and as the time to get up.
 */
#include "samples/walk/Patrol.h"

#include "engine/base/Time.h"
#include "engine/effects/Outliner.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Collider.h"
#include "engine/storage/Resources.h"
#include "game/animation/fighter/FighterFigure.h"
#include "game/maps/MapPlaces.h"
#include "samples/walk/Sounds.h"

using namespace engine;

namespace samples {

Patrol& Patrol::Create(const MapPlaces& places, const Vec3& start, BattleTeam team) {
  SceneObject& object = SceneObject::Create("Patrol");
  object.SetTag("PlayerCollider");
  object.SetPosition(start);
  object.AddComponent<CapsuleCollider>().SetCapsule({0, 0.9f, 0}, 0.3f, 1.8f);
  Patrol& patrol = object.AddComponent<Patrol>();
  patrol._places = &places;
  patrol._agent = &object.AddComponent<NavAgent>();
  // Cross moves him over links, so the agent must not.
  patrol._agent->autoTraverseLinks = false;
  patrol._agent->stoppingDistance = 0.5f;
  patrol._figure = FighterFigure::Create(team == BattleTeam::Swat ? "Ranger" : "Raider", &object);
  patrol._figure->Hold("MG_Badger");
  Outliner& mark = object.AddComponent<Outliner>();
  mark.material = Resources::Load<Material>("Effects/MarkedOutline");
  mark.SetEnabled(false);
  AddFootsteps(object, *patrol._figure);
  return patrol;
}

void Patrol::OnFrame() {
  if (IsDown()) {
    if (Time::Now() >= _restsUntil) GetUp();
    return;
  }
  const Vec3 before = Owner().Position();
  if (_agent->Crossing()) {
    Cross(*_agent->Crossing());
  } else if (_agent->RemainingDistance() > 1.5f) {
    // Pushed on while he is under way, so the next goal comes two seconds after he gets within 1.5
    // of this one.
    _restsUntil = Time::Now() + 2;
  } else if (Time::Now() >= _restsUntil) {
    ChooseGoal();
  }
  // On a link the position is set by hand, so the velocity comes from the distance moved. A frame
  // time of zero would divide by zero there.
  const bool isOnLink = _agent->Crossing() && Time::Delta() > 0;
  _figure->SetMotion({.velocity = isOnLink ? (Owner().Position() - before) / Time::Delta() : _agent->Velocity(),
                      .isGrounded = !isOnLink});
}

void Patrol::ChooseGoal() {
  const auto& points = _places->BotPoints;
  if (!points.empty()) _agent->SetDestination(points[Random::Range(0, static_cast<int>(points.size()))].Position);
  _agent->speed = Random::Value() < 0.4f ? 1.8f : 4.5f;
}

// Over a gap by way of a point above its middle; up or down by way of the one above the lower end.
void Patrol::Cross(const NavCrossing& crossing) {
  const auto [low, high] = std::minmax(crossing.start, crossing.end, [](auto& a, auto& b) { return a.y < b.y; });
  // A jump from (0, 1, 0) to (4, 1, 0) bends at (2, 1.7, 0). A climb from (0, 0, 0) to (1, 3, 0)
  // bends at (0, 3, 0): straight up, then across.
  const Vec3 bend =
      crossing.kind == NavLinkKind::JumpAcross ? (low + high) / 2 + Vec3::Up() * 0.7f : Vec3{low.x, high.y, low.z};
  const Vec3 goal = _hasPassedBend ? crossing.end : bend;
  Owner().SetPosition(MoveTowards(Owner().Position(), goal, 4.5f * Time::Delta()));
  if (Distance(Owner().Position(), goal) > 1e-3f) return;
  // Becomes true at the bend and false again at the end, which completes the link and readies the
  // flag for the next one.
  _hasPassedBend = !_hasPassedBend;
  if (!_hasPassedBend) _agent->CompleteLink();
}

void Patrol::OnShot(const Vec3&, const Vec3&) {
  GetComponent<Outliner>()->SetEnabled(++_hits < kHitsToFall);  // the wounded are marked
  if (_hits < kHitsToFall) return _figure->Hit();
  _figure->Die();
  // Ends a crossing he was shot on; with the flag cleared below, the next link starts with its
  // bend.
  _agent->CompleteLink();
  _agent->SetEnabled(false);
  GetComponent<Collider>()->SetEnabled(false);
  _hasPassedBend = false;
  _restsUntil = Time::Now() + 5;
}

void Patrol::GetUp() {
  _hits = 0;
  _figure->Revive();
  _agent->SetEnabled(true);
  GetComponent<Collider>()->SetEnabled(true);
}

}  // namespace samples
