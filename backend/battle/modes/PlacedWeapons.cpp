#include "backend/battle/modes/PlacedWeapons.h"

#include "backend/battle/fight/Fight.h"
#include "backend/battle/kits/Outfitter.h"
#include "game/net/battle/modes/ModeStates.h"

using namespace engine;
using namespace battle;

namespace backend {

ENGINE_DESCRIBE(PlacedWeaponsTuning) {
  is.Fields<&PlacedWeaponsTuning::WeaponsIDs>();
}

PlacedWeapons::PlacedWeapons(Rounds& rounds) : _rounds(rounds) {
  for (const int id : ModeTuning::Read<PlacedWeaponsTuning>(rounds.Type()).WeaponsIDs) {
    _weapons.push_back(Outfitter::WeaponOf(id).value());
  }
}

std::optional<EventData> PlacedWeapons::Announce(const StateStart& start) {
  if (start.state != GameModeState::EquipmentChoosing) return std::nullopt;
  Fight& fight = _rounds.GetFight();
  Drops& drops = fight.GetDrops();
  drops.Clear();
  for (const MapPlace& place : fight.Places() ? fight.Places()->WeaponPlaces : std::vector<MapPlace>()) {
    drops.Place(_weapons[Random::Range(0, static_cast<int>(_weapons.size()))], place.Position, place.Heading);
  }
  auto choosing = start.As<PickWeaponStartEquipmentChoosingStateEvent>();
  choosing.PlacedWeaponsData = drops.ToDictionary();
  return MessageOf(choosing);
}

// Nobody can move while he chooses, so each stands next to a weapon, which comes to his hand by itself. He looks to the
// map's middle.
std::vector<MapPlace> PlacedWeapons::SpawnsOf(BattleTeam team) const {
  constexpr float kStep = 1.2f;
  std::vector<MapPlace> spawns;
  const MapPlaces* const places = _rounds.GetFight().Places();
  for (const MapPlace& place : places ? places->WeaponPlaces : std::vector<MapPlace>()) {
    if (place.Team != team) continue;
    const float side = place.Position.x < (places->Min.x + places->Max.x) / 2 ? 1.f : -1.f;
    spawns.push_back({.Position = place.Position + Vec3{side * kStep, 0, 0}, .Heading = 90 * side, .Team = team});
  }
  return spawns;
}

std::optional<Dictionary> PlacedWeapons::StateData(const ModeStateDataDC& now) const {
  PickWeaponModeStateDataDC state{now, _rounds.Number()};
  state.LastRoundWinnerTeam = _rounds.LastWinner();
  if (state.LastRoundWinnerTeam) state.WasLastRoundInFirstHalf = _rounds.WasLastInHalf();
  return WriteRecord(state);
}

}  // namespace backend
