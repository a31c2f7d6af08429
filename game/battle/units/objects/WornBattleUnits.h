#pragma once

#include "game/battle/units/core/BattleUnitBase.h"
#include "game/battle/weapons/BattleUnitHitCollider.h"

namespace engine {
class BoxCollider;
class Rigidbody;
}  // namespace engine

// Shields that fighters wear. A shield moves with its bearer, absorbs shots instead of the bearer, and has only armour,
// no health.

class WornBattleUnitView : public BattleUnitViewBase {
 public:
  bool IsDamageable() const override { return true; }
  bool MustTakePartInAutoAiming() const override { return true; }

  // Attaches the view to the container, with its offset for the first-person or the third-person view.
  virtual void AttachTo(engine::SceneObject& container, bool isFirstLook);
  // Moves the third-person view to this distance below the container.
  void SetDepth(float metres);
  // Sets whether the bearer is the local player. The local player's own shots pass through his shield, but shots of
  // bots on this client do not.
  void SetIsLocalPlayers(bool isOwn);
  static void Describe(engine::ClassBuilder<WornBattleUnitView>& is);

 protected:
  engine::SceneObject* CollidersRoot() const { return _collidersRoot.Get(); }

 private:
  engine::Ref<engine::SceneObject> _collidersRoot;      // colliders for shots
  engine::Vec3 _thirdLookLocalPos, _thirdLookLocalRot;  // metres, and degrees
  engine::Vec3 _firstLookLocalPos, _firstLookLocalRot;
};

// The view of an energy shield. The bearer sees only its border, which the HUD draws.
class EnergyShieldBattleUnitView : public WornBattleUnitView {
 public:
  void AttachTo(engine::SceneObject& container, bool isFirstLook) override;
  static void Describe(engine::ClassBuilder<EnergyShieldBattleUnitView>& is);

 private:
  engine::Ref<engine::SceneObject> _light;  // also has the humming sound
};

class ShieldBattleUnitView : public WornBattleUnitView {
 public:
  void AttachTo(engine::SceneObject& container, bool isFirstLook) override;
  void CloneAndShowBrokenShieldView(int layer) const;
  static void Describe(engine::ClassBuilder<ShieldBattleUnitView>& is);

 private:
  engine::Ref<engine::SceneObject> _shieldBattleUnitBrokenView;
};

// The pieces of a broken shield. They fly apart, and disappear one after the other.
class ShieldBattleUnitBrokenView : public engine::Component {
 public:
  void Break();
  static void Describe(engine::ClassBuilder<ShieldBattleUnitBrokenView>& is);

 private:
  engine::Routine WaitAndDestroy();

  // The force in newtons, which acts for one physics step, and the explosion's radius and upward shift in metres.
  float _breakExploPower = 100, _brealExploRadius = 10, _upwardsModifier = 1;
  std::vector<engine::Ref<engine::Rigidbody>> _brokenShieldRigidBodies;
};

// A collider on the local player's body. While the player holds a shield, the collider is active and represents that
// shield, so that bots on this client can hit it.
class ShieldBattleUnitHitColliderForBots : public BattleUnitHitCollider {
 public:
  void Set(BattleUnitViewBase* shield);  // null if the player holds none
  static void Describe(engine::ClassBuilder<ShieldBattleUnitHitColliderForBots>& is);
};
