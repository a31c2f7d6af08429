#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "game/core/types/BattleTeam.h"

enum class ImpactType : int32_t;
namespace engine {
class SceneObject;
}

// What players and battle units have in common: position, team, health and armour. A virtual base, because a fighter
// seen from outside is both a player and a combat unit.
class Combatant {
 public:
  virtual ~Combatant() = default;

  virtual engine::SceneObject& Body() const = 0;
  engine::Vec3 WorldPosition() const;
  virtual engine::Vec3 ViewDirection() const;

  bool IsDead() const { return _isDead; }  // also true before the first spawn
  BattleTeam Team() const { return _team; }
  virtual void SetTeam(BattleTeam team);
  // These values are 0 for a unit that cannot be damaged. Armour is also called energy.
  float Health() const { return _health; }
  float MaxHealth() const { return _maxHealth; }
  float Armor() const { return _armor; }
  float MaxArmor() const { return _maxArmor; }
  // Whether aim assistance may currently target this combatant.
  virtual bool MustTakePartInAutoAiming() const = 0;

  // The flag is true for damage, and false for a spawn or a correction by the server.
  engine::Event<Combatant&, bool> OnHealthChangedEvent, OnEnergyChangedEvent;
  engine::Event<Combatant&, BattleTeam, BattleTeam> OnTeamChangedEvent;  // previous team, new team
  // Lasting effects such as burning or bleeding, raised by the impact controller. The last argument of the start event
  // is the effect's strength.
  engine::Event<Combatant&, ImpactType, uint8_t> OnEffectStart;
  engine::Event<Combatant&, ImpactType> OnEffectRefresh, OnEffectEnd;

 protected:
  void DispatchOnHealthHasBeenChanged(bool changedByDamage) { OnHealthChangedEvent(*this, changedByDamage); }
  void DispatchOnEnergyHasBeenChanged(bool changedByDamage) { OnEnergyChangedEvent(*this, changedByDamage); }

  bool _isDead = true;
  float _health = 0, _maxHealth = 0, _armor = 0, _maxArmor = 0;

 private:
  BattleTeam _team{0};
};
