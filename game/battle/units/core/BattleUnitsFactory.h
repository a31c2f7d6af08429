#pragma once

#include <memory>
#include <optional>

#include "game/battle/units/core/BattleUnitBase.h"
#include "game/battle/weapons/BattleWeapon.h"

// Creates battle units from the server's records. Each kind registers itself in the file that defines it:
//
//   static const bool isDefined = BattleUnitsFactory::Define<WallBattleUnitUncontrollable>(
//       BattleUnitType::Wall, BattleUnitsFactory::Owned::ByPlayer);
class BattleUnitsFactory {
 public:
  enum class Owned { ByPlayer, ByNobody, ByEither };
  using Maker = std::unique_ptr<BattleUnitBase> (*)(const battle::BattleUnitDataContract& record, IBattle& battle);

  // Registers a type of units. If `maker` cannot use a record, it either throws, or logs an error and returns null.
  static bool Define(BattleUnitType type, Owned owned, Maker maker);
  template <class Unit>
  static bool Define(BattleUnitType type, Owned owned) {
    return Define(type, owned,
                  [](const battle::BattleUnitDataContract& record, IBattle& battle) -> std::unique_ptr<BattleUnitBase> {
                    return std::make_unique<Unit>(record, &battle);
                  });
  }

  // Returns null, and logs the reason, if the record is invalid.
  static std::unique_ptr<BattleUnitBase> Create(const battle::BattleUnitDataContract& record, IBattle& battle);

  // For makers: returns the value of a required field, or throws if it is missing.
  template <class Value>
  static const Value& Required(const std::optional<Value>& field, const char* name) {
    if (!field) ThrowMissing(name);
    return *field;
  }
  // Like Required, but also throws if the value is not above 0, because the unit divides by it.
  template <class Value>
  static const Value& Positive(const std::optional<Value>& field, const char* name) {
    if (!(Required(field, name) > 0)) ThrowNotPositive(name);
    return *field;
  }
  // For makers: the gun in the record. Returns null if the record has none. Also returns null, with an error, if a unit
  // cannot use this weapon.
  static std::unique_ptr<BattleWeapon> CreateBattleWeaponForBattleUnit(const battle::BattleUnitDataContract& record,
                                                                       IBattle& battle);

 private:
  [[noreturn]] static void ThrowMissing(const char* name);
  [[noreturn]] static void ThrowNotPositive(const char* name);
};
