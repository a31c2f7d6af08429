#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/types/HitZones.h"

class IBattlePlayer;

// On each collider of a fighter's body, beside the tag "PlayerCollider": whose it is, and what a shot hits there.
class BasePlayerBodyPart : public engine::Component {
 public:
  IBattlePlayer* Player();  // the nearest one above it
  PlayerHitZone HitZone() const { return _hitZone; }
  void SetHitZone(PlayerHitZone hitZone) { _hitZone = hitZone; }
  static void Describe(engine::ClassBuilder<BasePlayerBodyPart>& is);

 private:
  PlayerHitZone _hitZone = PlayerHitZone::BASE;
  engine::Ref<IBattlePlayer> _player;
};

// Of the local player, for the bots to hit.
class FirstLookPlayerBodyPart : public BasePlayerBodyPart {
 public:
  static void Describe(engine::ClassBuilder<FirstLookPlayerBodyPart>& is);
};

// Of everybody else.
class ThirdLookPlayerBodyPart : public BasePlayerBodyPart {
 public:
  static void Describe(engine::ClassBuilder<ThirdLookPlayerBodyPart>& is);
};

// Of the local player, when he is seen over his shoulder.
class TopDownPlayerBodyPart : public BasePlayerBodyPart {
 public:
  static void Describe(engine::ClassBuilder<TopDownPlayerBodyPart>& is);
};
