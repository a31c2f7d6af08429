#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/types/BattleTeam.h"
#include "samples/walk/Shootable.h"

class FighterFigure;
class MapPlaces;
namespace engine {
class NavAgent;
struct NavCrossing;
}  // namespace engine

namespace samples {

// A fighter who goes from one of the bots' points to another, falls after some hits, and gets up again.
class Patrol : public engine::Component, public Shootable {
 public:
  static Patrol& Create(const MapPlaces& places, const engine::Vec3& start, BattleTeam team);

  bool IsDown() const { return _hits >= kHitsToFall; }
  void OnFrame() override;
  void OnShot(const engine::Vec3& point, const engine::Vec3& direction) override;

 private:
  static constexpr int kHitsToFall = 3;
  void ChooseGoal();
  void Cross(const engine::NavCrossing& crossing);
  void GetUp();

  engine::Ref<const MapPlaces> _places;
  engine::Ref<engine::NavAgent> _agent;
  engine::Ref<FighterFigure> _figure;
  float _restsUntil = 0;
  int _hits = 0;
  bool _hasPassedBend = false;  // of a link
};

}  // namespace samples
