#pragma once

#include "game/battle/units/core/BattleUnitBase.h"
#include "game/battle/weapons/BattleUnitHitCollider.h"

namespace engine {
class BoxCollider;
class Rigidbody;
}  // namespace engine

// Shields are worn: they are where their bearer is, take shots in his place, and have armour only.

class WornBattleUnitView : public BattleUnitViewBase {
 public:
  bool IsDamageable() const override { return true; }
  bool MustTakePartInAutoAiming() const override { return true; }

  // Puts the view in its own place within what holds it: in others' hands, and before the player's eyes.
  virtual void AttachTo(engine::SceneObject& container, bool isFirstLook);
  // The player shoots past his own, and the bots of his client do not.
  void SetOwn(bool isOwn);
  static void Describe(engine::ClassBuilder<WornBattleUnitView>& is);

 protected:
  engine::SceneObject* CollidersRoot() const { return _collidersRoot.Get(); }

 private:
  engine::Ref<engine::SceneObject> _collidersRoot;      // what shots meet
  engine::Vec3 _thirdLookLocalPos, _thirdLookLocalRot;  // degrees
  engine::Vec3 _firstLookLocalPos, _firstLookLocalRot;
};

// Whoever looks out of it sees only its border, which the display draws.
class EnergyShieldBattleUnitView : public WornBattleUnitView {
 public:
  void AttachTo(engine::SceneObject& container, bool isFirstLook) override;
  static void Describe(engine::ClassBuilder<EnergyShieldBattleUnitView>& is);

 private:
  engine::Ref<engine::SceneObject> _light;  // and its hum
};

class ShieldBattleUnitView : public WornBattleUnitView {
 public:
  void AttachTo(engine::SceneObject& container, bool isFirstLook) override;
  void CloneAndShowBrokenShieldView(int layer) const;
  static void Describe(engine::ClassBuilder<ShieldBattleUnitView>& is);

 private:
  engine::Ref<engine::SceneObject> _shieldBattleUnitBrokenView;
};

// What flies apart when it breaks. The pieces vanish one after the other.
class ShieldBattleUnitBrokenView : public engine::Component {
 public:
  void Break();
  static void Describe(engine::ClassBuilder<ShieldBattleUnitBrokenView>& is);

 private:
  engine::Routine WaitAndDestroy();

  // Newtons for one physics step, and metres.
  float _breakExploPower = 100, _brealExploRadius = 10, _upwardsModifier = 1;
  std::vector<engine::Ref<engine::Rigidbody>> _brokenShieldRigidBodies;
};

// On the local player's body, asleep: it stands for the shield that he holds, so that the bots of his client hit that.
class ShieldBattleUnitHitColliderForBots : public BattleUnitHitCollider {
 public:
  void Set(BattleUnitViewBase* shield);  // null: he holds none
  static void Describe(engine::ClassBuilder<ShieldBattleUnitHitColliderForBots>& is);
};
