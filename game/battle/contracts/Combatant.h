#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "game/core/types/BattleTeam.h"

enum class ImpactType : int32_t;
namespace engine {
class SceneObject;
}

// What a player and a combat unit have alike: a place, a team, health and armour. A fighter is both, and has it once.
class Combatant {
 public:
  virtual ~Combatant() = default;

  virtual engine::SceneObject& Body() const = 0;
  engine::Vec3 WorldPosition() const;
  virtual engine::Vec3 ViewDirection() const;

  bool IsDead() const { return _isDead; }  // or not yet spawned
  BattleTeam Team() const { return _team; }
  virtual void SetTeam(BattleTeam team);
  // All are 0 for a unit that cannot be hurt. Armour is also called energy.
  float Health() const { return _health; }
  float MaxHealth() const { return _maxHealth; }
  float Armor() const { return _armor; }
  float MaxArmor() const { return _maxArmor; }
  // Whether aim assistance may pick it now.
  virtual bool MustTakePartInAutoAiming() const = 0;

  // With whether damage did it; else a spawn or the server's correction.
  engine::Event<Combatant&, bool> OnHealthChangedEvent, OnEnergyChangedEvent;
  engine::Event<Combatant&, BattleTeam, BattleTeam> OnTeamChangedEvent;  // the old one, the new one
  // Burning, bleeding and their like; the impact controller raises them. The start comes with the strength.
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
