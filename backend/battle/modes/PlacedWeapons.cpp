/*
 * Lays out random weapons when the choice of equipment begins, and lets the fighters of each team
 * spawn beside them. Announce places the weapons and sends them along with the new state. SpawnsOf
 * derives the spawn places from the same places on the map, so both stay in line. StateData adds
 * the round number and the last result to the mode's state.
 */
#include "backend/battle/modes/PlacedWeapons.h"

#include <algorithm>

#include "backend/battle/fight/Fight.h"
#include "backend/battle/kits/GearBuilder.h"
#include "game/net/battle/modes/ModeStates.h"

using namespace engine;
using namespace battle;

namespace backend {

ENGINE_DESCRIBE(PlacedWeaponsTuning) {
  is.Fields<&PlacedWeaponsTuning::WeaponsIDs>();
}

PlacedWeapons::PlacedWeapons(RoundsFlow& rounds) : _rounds(rounds) {
  for (const int id : ModeTuning::Read<PlacedWeaponsTuning>(rounds.Type()).WeaponsIDs) {
    // An unknown weapon id throws here, when the mode is created, and not in the middle of a
    // battle.
    _weapons.push_back(GearBuilder::WeaponOf(id).value());
  }
}

std::optional<EventData> PlacedWeapons::Announce(const StateStart& start) {
  if (start.state != GameModeState::EquipmentChoosing) return std::nullopt;
  Fight& fight = _rounds.GetFight();
  DroppedWeapons& drops = fight.GetDroppedWeapons();
  // Removes what is left of the last round before new weapons are placed.
  drops.Clear();
  for (const MapPlace& place : fight.Places() ? fight.Places()->WeaponPlaces : std::vector<MapPlace>()) {
    // Each place draws independently, so the same weapon can appear more than once. The list of
    // ids must not be empty if the map has weapon places.
    drops.Place(_weapons[Random::Range(0, static_cast<int>(_weapons.size()))], place.Position, place.Heading);
  }
  auto choosing = start.As<PickWeaponStartEquipmentChoosingStateEvent>();
  choosing.PlacedWeaponsData = drops.ToDictionary();
  return MessageOf(choosing);
}

// Returns a spawn place next to each weapon of the team. From there, the fighter looks along the row of weapons. He
// cannot move while he chooses equipment, but automatically picks up the weapon next to him.
std::vector<MapPlace> PlacedWeapons::SpawnsOf(BattleTeam team) const {
  constexpr float kSpawnDistance = 1.2f;
  const MapPlaces* const places = _rounds.GetFight().Places();
  std::vector<MapPlace> weapons = places ? places->WeaponPlaces : std::vector<MapPlace>();
  std::erase_if(weapons, [team](const MapPlace& place) { return place.Team != team; });
  std::vector<MapPlace> spawns;
  for (const MapPlace& weapon : weapons) {
    // Steps towards the middle of the map. If x runs from -20 to 20, a weapon at -15 gives feet at
    // -13.8, and one at 15 gives 13.8.
    const float side = weapon.Position.x < (places->Min.x + places->Max.x) / 2 ? 1.f : -1.f;
    const Vec3 feet = weapon.Position + Vec3{side * kSpawnDistance, 0, 0};
    // The team's weapon farthest from the feet is the other end of the row, or the weapon itself
    // if it is the only one.
    const MapPlace& last =
        *std::ranges::max_element(weapons, {}, [&](const MapPlace& other) { return Distance(other.Position, feet); });
    spawns.push_back({.Position = feet, .Heading = Quat::Look(last.Position - feet).EulerAngles().y, .Team = team});
  }
  return spawns;
}

std::optional<Dictionary> PlacedWeapons::StateData(const ModeStateDataDC& now) const {
  PickWeaponModeStateDataDC state{now, _rounds.Number()};
  state.LastRoundWinnerTeam = _rounds.LastWinner();
  // Before the first round has ended there is no winner, and this field keeps its default.
  if (state.LastRoundWinnerTeam) state.WasLastRoundInFirstHalf = _rounds.WasLastInHalf();
  return WriteRecord(state);
}

}  // namespace backend
