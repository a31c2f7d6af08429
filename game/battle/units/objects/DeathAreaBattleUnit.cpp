#include "game/battle/units/objects/DeathAreaBattleUnit.h"

#include "engine/base/Time.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/units/core/BattleUnitsFactory.h"

using namespace engine;

DeathAreaBattleUnit::DeathAreaBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle)
    : BattleUnitBase(record, battle),
      _bounds(BattleUnitsFactory::Required(record.Bounds, "Bounds")),
      _teamToKill(record.Team.value_or(BattleTeam::None)),
      _delaySecBeforeKill(record.DelaySec.value_or(0)) {}

std::string DeathAreaBattleUnit::ToString() const {
  return Format("[DeathAreaBattleUnit] UnitID={0}, Type={1}, Team={2}, DelaySecBeforeKill={3}, Bounds={4}..{5}",
                UnitID(), Type(), _teamToKill, _delaySecBeforeKill, _bounds.Min(), _bounds.Max());
}

LoadedBattleUnitInfo DeathAreaBattleUnit::LoadView() const {
  return PersonModelLoader::LoadBattleUnit("DeathArea", -1);
}

void DeathAreaBattleUnit::PrepareView(BattleUnitViewBase& view) {
  view.Owner().SetPosition(_bounds.center);
}

bool DeathAreaBattleUnit::ProcessPlayer(const IBattlePlayer& pl) {
  const bool appliesToPlayer =
      (_teamToKill != BattleTeam::Swat && _teamToKill != BattleTeam::Terror) || _teamToKill == pl.Team();
  if (!appliesToPlayer || !_bounds.Contains(pl.WorldPosition())) {
    _insidePlayersData.erase(pl.ActorID());
    return false;
  }
  const auto [inside, hasJustEntered] = _insidePlayersData.try_emplace(pl.ActorID(), Time::Now());
  return !hasJustEntered && Time::Now() - inside->second > _delaySecBeforeKill;
}

static const bool isDeathAreaDefined =
    BattleUnitsFactory::Define<DeathAreaBattleUnit>(BattleUnitType::DeathArea, BattleUnitsFactory::Owned::ByNobody);
