#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/types/HitZones.h"

class IBattlePlayer;

// Says to which fighter and hit zone a collider belongs. Each collider of a fighter's body has this component, and the
// tag "PlayerCollider".
class BasePlayerBodyPart : public engine::Component {
 public:
  IBattlePlayer* Player();  // the player to whose body this object belongs
  PlayerHitZone HitZone() const { return _hitZone; }
  void SetHitZone(PlayerHitZone hitZone) { _hitZone = hitZone; }
  static void Describe(engine::ClassBuilder<BasePlayerBodyPart>& is);

 private:
  PlayerHitZone _hitZone = PlayerHitZone::BASE;
  engine::Ref<IBattlePlayer> _player;
};

// A part of the local player's body, which bots can hit.
class FirstLookPlayerBodyPart : public BasePlayerBodyPart {
 public:
  static void Describe(engine::ClassBuilder<FirstLookPlayerBodyPart>& is);
};

// A part of the body of a remote player or bot.
class ThirdLookPlayerBodyPart : public BasePlayerBodyPart {
 public:
  static void Describe(engine::ClassBuilder<ThirdLookPlayerBodyPart>& is);
};

// A part of the local player's body in modes with the over-the-shoulder camera.
class TopDownPlayerBodyPart : public BasePlayerBodyPart {
 public:
  static void Describe(engine::ClassBuilder<TopDownPlayerBodyPart>& is);
};
