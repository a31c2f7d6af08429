#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/types/HitZones.h"

class IBattlePlayer;

// On each collider of a fighter's body, which has the tag "PlayerCollider": the fighter it belongs to, and its hit
// zone.
class BasePlayerBodyPart : public engine::Component {
 public:
  IBattlePlayer* Player();  // the player whose object is nearest above this one
  PlayerHitZone HitZone() const { return _hitZone; }
  void SetHitZone(PlayerHitZone hitZone) { _hitZone = hitZone; }
  static void Describe(engine::ClassBuilder<BasePlayerBodyPart>& is);

 private:
  PlayerHitZone _hitZone = PlayerHitZone::BASE;
  engine::Ref<IBattlePlayer> _player;
};

// On the local player's body, which bots can hit.
class FirstLookPlayerBodyPart : public BasePlayerBodyPart {
 public:
  static void Describe(engine::ClassBuilder<FirstLookPlayerBodyPart>& is);
};

// On the bodies of remote players and bots.
class ThirdLookPlayerBodyPart : public BasePlayerBodyPart {
 public:
  static void Describe(engine::ClassBuilder<ThirdLookPlayerBodyPart>& is);
};

// On the local player's body in modes with the over-the-shoulder camera.
class TopDownPlayerBodyPart : public BasePlayerBodyPart {
 public:
  static void Describe(engine::ClassBuilder<TopDownPlayerBodyPart>& is);
};
