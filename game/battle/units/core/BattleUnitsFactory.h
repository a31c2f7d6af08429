#pragma once

#include <memory>
#include <optional>

#include "game/battle/units/core/BattleUnitBase.h"
#include "game/battle/weapons/BattleWeapon.h"

// Makes battle units from the server's records. Each kind adds itself, in the file that defines it:
//
//   static const bool isDefined = BattleUnitsFactory::Define<WallBattleUnitUncontrollable>(
//       BattleUnitType::Wall, BattleUnitsFactory::Owned::ByPlayer);
class BattleUnitsFactory {
 public:
  enum class Owned { ByPlayer, ByNobody, ByEither };
  using Maker = std::unique_ptr<BattleUnitBase> (*)(const battle::BattleUnitDataContract& record, IBattle& battle);

  // The maker may answer null for a record that it has reported, or fail.
  static bool Define(BattleUnitType type, Owned owned, Maker maker);
  template <class Unit>
  static bool Define(BattleUnitType type, Owned owned) {
    return Define(type, owned,
                  [](const battle::BattleUnitDataContract& record, IBattle& battle) -> std::unique_ptr<BattleUnitBase> {
                    return std::make_unique<Unit>(record, &battle);
                  });
  }

  // Null for a record that makes no unit: one line in the log says why.
  static std::unique_ptr<BattleUnitBase> Create(const battle::BattleUnitDataContract& record, IBattle& battle);

  // For the makers: the value of a field without which the kind cannot be.
  template <class Value>
  static const Value& Required(const std::optional<Value>& field, const char* name) {
    if (!field) ThrowMissing(name);
    return *field;
  }
  // The same for one by which the kind divides.
  template <class Value>
  static const Value& Positive(const std::optional<Value>& field, const char* name) {
    if (!(Required(field, name) > 0)) ThrowNotPositive(name);
    return *field;
  }
  // The same for the gun that the record describes. Null for a record without one, and, with an error, for a weapon
  // that no unit can have.
  static std::unique_ptr<BattleWeapon> CreateBattleWeaponForBattleUnit(const battle::BattleUnitDataContract& record,
                                                                       IBattle& battle);

 private:
  [[noreturn]] static void ThrowMissing(const char* name);
  [[noreturn]] static void ThrowNotPositive(const char* name);
};
