#include "game/battle/units/killstreaks/UnitKillstreaks.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/model/Model.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/units/killstreaks/BattleKillstreaksManager.h"
#include "game/battle/units/placing/MapWeaponController.h"
#include "game/battle/world/navigation/MapWaypointsManager.h"
#include "game/battle/world/navigation/NavMeshSurfacesController.h"

using namespace engine;

namespace {

constexpr float kMaxNavMeshSampleDistance = 10;

// The path of the owner's team. In modes without teams, or if the map has only the other team's path, uses whichever
// exists.
template <class Way>
const Way* FlightPathOf(const std::optional<Way>& swat, const std::optional<Way>& terror, BattleTeam team) {
  const bool usesTerrorPath = terror && (team == BattleTeam::Terror || !swat);
  return usesTerrorPath ? &*terror : swat ? &*swat : nullptr;
}

template <class Way>
std::vector<Way> SelectForTeam(const std::vector<Way>& swat, const std::vector<Way>& terror, const IBattle& battle,
                               BattleTeam team) {
  if (battle.GameMode().Type() != GameModeType::DEATHMATCH) return team == BattleTeam::Terror ? terror : swat;
  std::vector<Way> all = swat;
  all.insert(all.end(), terror.begin(), terror.end());
  return all;
}

}  // namespace

BattleKillstreakBattleUnitBase::BattleKillstreakBattleUnitBase(const battle::KillstreakDC& ksData, IBattlePlayer& owner,
                                                               IBattle& battle)
    : BattleKillstreakBase(ksData, owner, battle) {
  Model::LoadAsync("Models/Killstreaks/" + SystemName);
}

KillstreakPlace BattleKillstreakBattleUnitBase::GroundNear(Vec3 point, float maxDistance) const {
  const bool hasGround = NavMeshUtils::GetClosestPosOnNavMesh(point, maxDistance);
  if (!hasGround) Log::Info("[{0}.Launch] Can't sample position on NavMesh!", TypeName());
  return {.Position = hasGround ? point : KillstreakOwner().WorldPosition()};
}

// Returns the point in front of the owner where the unit appears. It is far enough away not to touch his body.
static Vec3 PointAhead(const SceneObject& owner) {
  constexpr float kMetresAhead = 2.5f;
  return owner.Position() + owner.Forward() * kMetresAhead;
}

std::optional<KillstreakPlace> BattleKillstreakCopter::ChoosePlace() {
  return GroundNear(PointAhead(KillstreakOwner().Body()), kMaxNavMeshSampleDistance);
}

std::optional<KillstreakPlace> BattleKillstreakWeaponPursuer::ChoosePlace() {
  constexpr float kMaxGroundDistance = 5;
  return GroundNear(PointAhead(KillstreakOwner().Body()), kMaxGroundDistance);
}

std::optional<KillstreakPlace> BattleKillstreakRadioCar::ChoosePlace() {
  constexpr float kMetresAhead = 2, kMaxGroundDistance = 30;
  const SceneObject& owner = KillstreakOwner().Body();
  KillstreakPlace place = GroundNear(owner.Position() + owner.Forward() * kMetresAhead, kMaxGroundDistance);
  place.Rotation = owner.EulerAngles();
  return place;
}

// --- Positions from the map

static std::vector<battle::DogBattleUnitSpawnPoint> DogSpawnsOf(const IBattle& battle, BattleTeam team) {
  const battle::MapWaypointsDataContract& map = battle.MapWaypointsMngr().Data();
  return SelectForTeam(map.DogBattleUnitSwatSpawnPoints, map.DogBattleUnitTerrorSpawnPoints, battle, team);
}

bool BattleKillstreakDog::HasPlace() const {
  return !DogSpawnsOf(Battle(), KillstreakOwner().Team()).empty();
}

std::optional<KillstreakPlace> BattleKillstreakDog::ChoosePlace() {
  const std::vector<battle::DogBattleUnitSpawnPoint> spawns = DogSpawnsOf(Battle(), KillstreakOwner().Team());
  if (spawns.empty()) {
    Log::Error("Dog spawn point is not exist for team {0}", KillstreakOwner().Team());
    return std::nullopt;
  }
  const Vec3 from = KillstreakOwner().WorldPosition();
  const auto nearest = std::ranges::min_element(
      spawns, {}, [&](const battle::DogBattleUnitSpawnPoint& spawn) { return Distance(spawn.Pos, from); });
  KillstreakPlace place{.Position = nearest->Pos, .Rotation = nearest->Rot.Degrees()};
  NavMeshUtils::GetClosestPosOnNavMesh(*place.Position, kMaxNavMeshSampleDistance);
  return place;
}

static const battle::MGPlaneWaypoints* PlanePathOf(const IBattle& battle, BattleTeam team) {
  const battle::MapWaypointsDataContract& map = battle.MapWaypointsMngr().Data();
  return FlightPathOf(map.MGPlaneSwatWaypoints, map.MGPlaneTerrorWaypoints, team);
}

bool BattleKillstreakMGPlane::HasPlace() const {
  return PlanePathOf(Battle(), KillstreakOwner().Team());
}

std::optional<KillstreakPlace> BattleKillstreakMGPlane::ChoosePlace() {
  const battle::MGPlaneWaypoints* const way = PlanePathOf(Battle(), KillstreakOwner().Team());
  return way ? std::optional(KillstreakPlace{.Position = way->StartPoint}) : std::nullopt;
}

static const battle::RocketArtilleryWaypoints* ArtilleryPathOf(const IBattle& battle, BattleTeam team) {
  const battle::MapWaypointsDataContract& map = battle.MapWaypointsMngr().Data();
  return FlightPathOf(map.RocketArtillerySwatWaypoints, map.RocketArtilleryTerrorWaypoints, team);
}

bool BattleKillstreakRocketArtillery::HasPlace() const {
  return ArtilleryPathOf(Battle(), KillstreakOwner().Team());
}

std::optional<KillstreakPlace> BattleKillstreakRocketArtillery::ChoosePlace() {
  const battle::RocketArtilleryWaypoints* const way = ArtilleryPathOf(Battle(), KillstreakOwner().Team());
  return way ? std::optional(KillstreakPlace{.Position = way->StartPoint}) : std::nullopt;
}

static std::vector<battle::PlaneBombingLineWaypoints> BombingLinesOf(const IBattle& battle, BattleTeam team) {
  const battle::MapWaypointsDataContract& map = battle.MapWaypointsMngr().Data();
  return SelectForTeam(map.PlaneBombingLineSwatWaypoints, map.PlaneBombingLineTerrorWaypoints, battle, team);
}

bool BattleKillstreakPlaneBombingLine::HasPlace() const {
  return !BombingLinesOf(Battle(), KillstreakOwner().Team()).empty();
}

std::optional<KillstreakPlace> BattleKillstreakPlaneBombingLine::ChoosePlace() {
  const std::vector<battle::PlaneBombingLineWaypoints> lines = BombingLinesOf(Battle(), KillstreakOwner().Team());
  if (lines.empty()) return std::nullopt;
  const battle::PlaneBombingLineWaypoints& line = lines[Random::Range(0, static_cast<int>(lines.size()))];
  return KillstreakPlace{.Position = line.StartPoint, .AdditionalByteValue = line.WaypointsID};
}

// --- Positions chosen by the player

std::string BattleKillstreakTurret::PlacerName() const {
  return SystemName + (BattleUnitType == ::BattleUnitType::TurretMovable ? "_Placer" : "Placer");
}

void BattleKillstreakTurret::StartLaunch() {
  const Callback<BattleWeapon&> onHidden{_thisLaunch, [this](BattleWeapon&) { StartPlacing(); }};
  if (!KillstreakOwner().HideWeapon(onHidden)) StartPlacing();
}

void BattleKillstreakTurret::StartPlacing() {
  if (!KillstreakOwner().IsLocalPlayer()) return EndLaunch();
  Battle().KillstreakMngr().Placement.PlaceBattleUnit(
      PlacerName(), KillstreakOwner().Body(), Battle().NavMeshSurfacesCtrl(),
      {_thisLaunch, [this](const GroundPose* pose) { OnPlaced(pose); }});
}

void BattleKillstreakTurret::OnPlaced(const GroundPose* pose) {
  if (!pose) {
    ShowWeaponAgain();
    return EndLaunch(nullptr);
  }
  const KillstreakPlace place{.Position = pose->position, .Rotation = pose->rotation.EulerAngles()};
  EndLaunch(&place);
}

std::optional<KillstreakPlace> BattleKillstreakTurret::ChoosePlace() {
  constexpr float kMetresAhead = 2, kMaxGroundDistance = 4;
  const SceneObject& owner = KillstreakOwner().Body();
  KillstreakPlace place = GroundNear(owner.Position() + owner.Forward() * kMetresAhead, kMaxGroundDistance);
  place.Rotation = owner.EulerAngles();
  return place;
}

void BattleKillstreakTurret::ShowWeaponAgain() {
  if (!KillstreakOwner().IsDead()) KillstreakOwner().ShowWeapon({});
}

void BattleKillstreakTurret::OnLaunchBrokenOff() {
  if (KillstreakOwner().IsLocalPlayer()) Battle().KillstreakMngr().Placement.CancelPlacement();
  ShowWeaponAgain();
}

bool BattleKillstreakWall::IsFree() const {
  using enum KillstreakState;
  if (IsTempKillstreak) return BattleKillstreakTurret::IsFree();
  const KillstreakState state = CurrentState();
  return state != Launching && state != Launched && state != Activating;
}
