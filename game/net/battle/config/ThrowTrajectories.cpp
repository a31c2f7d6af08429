/*
 * Turns the throw settings of a message into complete records, writes them back, and finds the
 * record for a given object. Read works from the general to the specific: it takes the defaults,
 * lays the rows of the grenade types over them, and then lays the rows of the items over the
 * records of their types. The lookups go the other way and take the first record they find, from
 * the item to the type to the default. Thrown and launched grenades go through the same code,
 * driven by a table of keys, while battle units fall back on the thrown default.
 */
#include "game/net/battle/config/ThrowTrajectories.h"

#include "engine/base/Log.h"
#include "game/net/battle/Messages.h"

using namespace engine;

// A row of a list holds these keys and its name key (202 to 204) in one dictionary, so a new field
// must not take one of those numbers.
ENGINE_DESCRIBE(ThrowTrajectoryConfig) {
  is.Key<&ThrowTrajectoryConfig::SimulationDurationMSec>(10);
  is.Key<&ThrowTrajectoryConfig::Velocity>(11);
  is.Key<&ThrowTrajectoryConfig::MoveSpeedScale>(12);
  is.Key<&ThrowTrajectoryConfig::Radius>(13);
  is.Key<&ThrowTrajectoryConfig::Gravity>(14);
  is.Key<&ThrowTrajectoryConfig::ReflectVectorGravityPercent>(15);
  is.Key<&ThrowTrajectoryConfig::RotationType>(16);
  is.Key<&ThrowTrajectoryConfig::RotationValue>(17);
  is.Key<&ThrowTrajectoryConfig::DirUpAdditionalAngleDeg>(18);
  is.Key<&ThrowTrajectoryConfig::StopOnHitWithHorizontalSurface>(19);
  is.Key<&ThrowTrajectoryConfig::StopOnHitWithCombatUnit>(20);
}

namespace {

using Trajectories = BattleUnitThrowTrajectoryDataConfig;

// A way to throw grenades (by hand or with a launcher), and the message keys of its trajectories.
struct TrajectoryKeys {
  // Pointer to a member, so that one loop can fill or write Thrown and Launched alike.
  Trajectories::Grenades Trajectories::*grenades;
  int defaultKey, typeKey, itemKey;
  const char* nameInLog;
};
// Read checks the default keys of entries 0 and 1 by index, so a third way to throw would also
// need a check there.
constexpr TrajectoryKeys kWaysToThrow[] = {
    {&Trajectories::Thrown, 10, 13, 15, "grenadesSpecific"},
    {&Trajectories::Launched, 11, 14, 16, "grenadesSpecificForGrenadesLauncher"}};
// Together with the keys above, this takes up 10 to 16 in the outer dictionary. The same numbers
// inside a record mean its fields: 12 is the list of units outside, but MoveSpeedScale inside.
constexpr int kUnitsKey = 12;
// Each row of a list has one of these keys. Its value is the item, grenade type or unit type to which the row applies.
constexpr int kItemKey = 202, kGrenadeTypeKey = 203, kUnitTypeKey = 204;

// The result points into the map, so it is valid only as long as that entry exists. It is null if
// the key is missing and `otherwise` is null.
template <class Key>
const ThrowTrajectoryConfig* FindTrajectory(const std::map<Key, ThrowTrajectoryConfig>& rows, Key key,
                                            const ThrowTrajectoryConfig* otherwise) {
  const auto found = rows.find(key);
  return found != rows.end() ? &found->second : otherwise;
}

const ThrowTrajectoryConfig* FindTrajectory(const Trajectories::Grenades& grenades, GrenadeType type, int16_t id) {
  const ThrowTrajectoryConfig* const byDefault = grenades.Default ? &*grenades.Default : nullptr;
  // The inner search supplies the fallback of the outer one. If id 7 has no row but its type has
  // one, the row of the type is returned; if neither has one, the default, or null without a
  // default.
  return FindTrajectory(grenades.ByItem, id, FindTrajectory(grenades.ByType, type, byDefault));
}

// Builds a complete record for each row: the fallback is written out as a dictionary, the row's
// entries are laid over it, and the result is read back. A row {203: type, 11: 2.5} thus changes
// only Velocity and keeps the other ten values of the fallback.
template <class Key, class FallbackOf>
std::map<Key, ThrowTrajectoryConfig> ReadTrajectories(const Array& list, int nameKey, FallbackOf fallbackOf) {
  std::map<Key, ThrowTrajectoryConfig> rows;
  for (const Value& value : list) {
    const auto row = value.As<Dictionary>();
    const Key key = row.Get<Key>(nameKey);
    Dictionary whole = WriteRecord(fallbackOf(key));
    battle::AddEntries(whole, row);
    // If a key occurs twice, the last row wins. It starts from the fallback again, not from the
    // earlier row.
    rows[key] = ReadRecord<ThrowTrajectoryConfig>(whole);
  }
  return rows;
}

template <class Key>
Array WriteTrajectories(const std::map<Key, ThrowTrajectoryConfig>& rows, int nameKey) {
  Array list(ValueType::Dictionary);
  for (const auto& [key, config] : rows) {
    Dictionary row = WriteRecord(config);
    row.Set(nameKey, key);
    list.Add(row);
  }
  return list;
}

}  // namespace

Trajectories Trajectories::Read(const Dictionary& data, TypeOfGrenade typeOf) {
  Trajectories all;
  // Both defaults are needed, because the code below dereferences them without a check.
  if (!data.Has(kWaysToThrow[0].defaultKey) || !data.Has(kWaysToThrow[1].defaultKey)) return all;
  for (const TrajectoryKeys& keys : kWaysToThrow) {
    Grenades& grenades = all.*keys.grenades;
    // The reference points into the optional, and the lambdas below use it, so Default must not be
    // assigned again while the lists are read.
    const ThrowTrajectoryConfig& byDefault = grenades.Default.emplace(data.Get<ThrowTrajectoryConfig>(keys.defaultKey));
    // The types must be read before the items, whose fallback is looked up in ByType.
    grenades.ByType = ReadTrajectories<GrenadeType>(data.GetOr(keys.typeKey, Array()), kGrenadeTypeKey,
                                                    [&](GrenadeType) { return byDefault; });
    grenades.ByItem = ReadTrajectories<int16_t>(data.GetOr(keys.itemKey, Array()), kItemKey, [&](int16_t id) {
      // A known type without a row of its own gives the default. An unknown id is only logged, and
      // its row is kept on top of the default.
      if (const std::optional<GrenadeType> type = typeOf(id))
        return *FindTrajectory(grenades.ByType, *type, &byDefault);
      Log::Error("[BattleUnitThrowTrajectoryDataConfig] Can't find grenade in shop with id '{0}' for {1} dict!", id,
                 keys.nameInLog);
      return byDefault;
    });
  }
  all.BattleUnits = ReadTrajectories<BattleUnitType>(data.GetOr(kUnitsKey, Array()), kUnitTypeKey,
                                                     [&](BattleUnitType) { return *all.Thrown.Default; });
  Log::Info("[BattleUnitThrowTrajectoryDataConfig] Default={0}", *all.Thrown.Default);
  Log::Info("[BattleUnitThrowTrajectoryDataConfig] DefaultForGrenadeLauncher={0}", *all.Launched.Default);
  return all;
}

// Writes complete records, so reading them back does not depend on any fallback. The lists are
// written even when empty. A missing default is left out, and Read then returns an empty
// configuration whatever the lists contain.
Dictionary Trajectories::Serialize() const {
  Dictionary data{{kUnitsKey, WriteTrajectories(BattleUnits, kUnitTypeKey)}};
  for (const TrajectoryKeys& keys : kWaysToThrow) {
    const Grenades& grenades = this->*keys.grenades;
    if (grenades.Default) data.Set(keys.defaultKey, WriteRecord(*grenades.Default));
    data.Set(keys.typeKey, WriteTrajectories(grenades.ByType, kGrenadeTypeKey));
    data.Set(keys.itemKey, WriteTrajectories(grenades.ByItem, kItemKey));
  }
  return data;
}

const ThrowTrajectoryConfig* Trajectories::Get(BattleUnitType type) const {
  return FindTrajectory(BattleUnits, type, Thrown.Default ? &*Thrown.Default : nullptr);
}

const ThrowTrajectoryConfig* Trajectories::Get(GrenadeType type, int16_t grenadeID) const {
  return FindTrajectory(Thrown, type, grenadeID);
}

// Never falls back on the thrown records, not even when there is no launched default.
const ThrowTrajectoryConfig* Trajectories::GetForGrenadeLauncher(GrenadeType type, int16_t grenadeID) const {
  return FindTrajectory(Launched, type, grenadeID);
}
