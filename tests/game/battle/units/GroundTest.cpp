#include "backend/battle/fight/Fight.h"
#include "engine/physics/Collider.h"
#include "engine/render/Visual.h"
#include "engine/scene/Template.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/units/core/BattleUnitBase.h"
#include "game/battle/units/killstreaks/BattleKillstreaksController.h"
#include "game/battle/units/killstreaks/BattleKillstreaksManager.h"
#include "game/core/types/LayersHelper.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/KillStreak.h"
#include "game/ui/battle/BattleUIManager.h"
#include "game/ui/battle/widgets/IHUDManager.h"
#include "game/ui/battle/world/info/CombatUnitsInfoPanelsManager.h"
#include "game/ui/battle/world/info/ThirdLookCombatUnitInfoPanel.h"
#include "tests/game/battle/ClientBattleTest.h"

using namespace engine;
using testing::IsEmpty;

namespace {

// Ground units of killstreaks, against the real server.
class GroundUnits : public ClientBattleTest {
 protected:
  backend::Fight& ServersFight() const { return RoomOf(*others[0]).GetFight(); }
  static BattleUnitBase* Unit() {
    const auto& units = Battle().BattleUnits();
    return units.empty() ? nullptr : units.front().Get();
  }
  void Launch(const std::string& systemName) const {
    const auto item = std::ranges::find(ShopManager::Instance().KillStreaks, systemName, &KillStreak::SystemName);
    ServersFight().GetKillstreaks().Give(*ServersFight().Find(Me().ActorID()), (*item)->ItemID);
    Run(0.1f);
    Me().ShotController()->LaunchKillStreak(BattleKillstreaksController::TEMP_KILLSTREAK_SLOT_INDEX);
  }
  // Places the unit directly in front of the player.
  void PlaceUnit(const std::string& systemName) const {
    Launch(systemName);
    const auto isPlaced = [] {
      if (!Unit()) Me().ShotController()->TryPlaceBattleUnit();
      return Unit() != nullptr;
    };
    ASSERT_TRUE(Await(isPlaced, 6));
  }
  // Destroys the unit with a single shot.
  void ShootDown(Other& shooter) const {
    ServersFight().GetUnits().Find(Unit()->UnitID())->Health = 1;
    ShootUnit(shooter);
  }
  void ShootUnit(Other& shooter) const {
    const Vec3 eye = BodyOf(shooter).WorldPosition() + Vec3{0, 1.6f, 0};
    const Vec3 point = Unit()->CurrentPosition() + Vec3{0, 0.5f, 0};
    shooter.Send(battle::ShotRequest{.Position = point,
                                     .Timestamp = shooter.ServerTime(),
                                     .Rotation = eye - point,
                                     .WeaponSlotIndex = shooter.Room().fighters.at(shooter.Room().actor).slot,
                                     .LookDir = (point - eye).Normalized(),
                                     .ShotOrigin = eye,
                                     .ShotNumber = 0,
                                     .PlayerMotionStateMask = 0,
                                     .Targets = {{Unit()->UnitID(), ShotTargetType::BATTLE_UNIT}}});
  }
};

// The turret fires at enemies in front of it, turns to an enemy who shoots at it from behind, and explodes when it is
// destroyed.
TEST_F(GroundUnits, ATurretFightsUntilItIsShot) {
  Begin();
  SpawnMe();
  PlaceUnit("Turret");
  const Vec3 place = Unit()->CurrentPosition();
  Spawn(Enemy(), place + Vec3{6, 0, 0.5f});
  ThirdLookBattlePlayer& victim = BodyOf(Enemy());
  EXPECT_TRUE(Await([&] { return victim.IsDead(); }, 10));

  Spawn(Enemy(), place + Vec3{-4, 0, 3});
  Run(1);
  EXPECT_EQ(victim.Health(), victim.MaxHealth());
  ShootUnit(Enemy());
  EXPECT_TRUE(Await([&] { return victim.IsDead(); }, 10));

  Spawn(Enemy(), place + Vec3{-2, 0, 3});
  ShootDown(Enemy());
  EXPECT_TRUE(Await([] { return !Unit(); }, 2));
  EXPECT_THAT(Errors(), IsEmpty());
}

// Each machine drives to the enemy, or fires from where it stands.
TEST_F(GroundUnits, MachinesFindTheirEnemies) {
  Begin();
  SpawnMe();
  for (const char* name : {"RCBombCar", "MiasTurret", "WeaponPursuer", "Dog"}) {
    SCOPED_TRACE(name);
    PlaceUnit(name);
    Spawn(Enemy(), kHome + Vec3{14, 0, 2});
    EXPECT_TRUE(Await([&] { return BodyOf(Enemy()).IsDead(); }, 15));
    EXPECT_TRUE(Await([] { return !Unit(); }, 90));
    EXPECT_THAT(Errors(), IsEmpty());
  }
}

// The marker over a low unit is not as high as one over a fighter.
TEST_F(GroundUnits, AMarkerIsJustAboveItsUnit) {
  Begin();
  SpawnMe();
  for (const char* name : {"Turret", "Dog"}) {
    SCOPED_TRACE(name);
    PlaceUnit(name);
    Run(0.1f);
    const BattleUnitViewBase& view = *Unit()->BattleUnitView();
    float top = 0;
    for (const Collider* const collider : view.Owner().GetComponentsInChildren<Collider>()) {
      if (collider->Owner().Layer() == LayersHelper::BATTLE_UNIT) top = std::max(top, collider->WorldBounds().Max().y);
    }
    const auto* const panel = BattleUIManager::Instance()->HUD()->InfoPanelsMngr()->PanelOf(view);
    ASSERT_TRUE(panel);
    EXPECT_GT(panel->Owner().Position().y, top);
    EXPECT_LT(panel->Owner().Position().y, top + 0.5f);
    ServersFight().GetUnits().Remove(Unit()->UnitID());
    ASSERT_TRUE(Await([] { return !Unit(); }, 2));
  }
  EXPECT_THAT(Errors(), IsEmpty());
}

// A car that ends on a slope returns its model to the pool. The next player's car must not be tilted because of that.
TEST_F(GroundUnits, ACarLeavesALevelModelInThePool) {
  Begin();
  SpawnMe();
  PlaceUnit("RCBombCar");
  SceneObject& tilted = *Templates::FindPart(Unit()->BattleUnitView()->Owner(), "Tilt");
  tilted.SetLocalRotation(Quat::Euler({0, 0, 40}));
  ServersFight().GetUnits().Remove(Unit()->UnitID());
  ASSERT_TRUE(Await([] { return !Unit(); }, 2));
  EXPECT_LT(Angle(tilted.LocalRotation(), Quat()), 0.1f);
}

// At the lowest quality, the shadows of the map's layer are drawn only once, and stay until the end of the battle.
TEST_F(GroundUnits, AUnitLeavesNoShadowOnTheMap) {
  Begin();
  SpawnMe();
  PlaceUnit("Turret");
  const auto visuals = Unit()->BattleUnitView()->Owner().GetComponentsInChildren<Visual>(true);
  EXPECT_FALSE(visuals.empty());
  for (const Visual* visual : visuals) EXPECT_NE(visual->Owner().Layer(), int{LayersHelper::DEFAULT});
}

// Models in the pool are inactive.
TEST_F(GroundUnits, AGunFromThePoolPointsForward) {
  Begin();
  SpawnMe();
  for (const auto& [name, gun] :
       {std::pair{"HelicopterTurret", "pitch"}, {"MiasTurret", "yaw"}, {"WeaponPursuer", "turn"}}) {
    SCOPED_TRACE(name);
    PlaceUnit(name);
    SceneObject& body = Unit()->BattleUnitView()->Owner();
    SceneObject& turned = *Templates::FindPart(body, gun);
    turned.SetLocalRotation(Quat::Euler({0, 40, 0}));
    body.SetActive(false);
    body.SetActive(true);
    EXPECT_LT(Angle(turned.LocalRotation(), Quat()), 0.1f);
    ServersFight().GetUnits().Remove(Unit()->UnitID());
    ASSERT_TRUE(Await([] { return !Unit(); }, 2));
  }
}

// Otherwise an enemy's new unit would be on the radar although nobody sees it.
TEST_F(GroundUnits, ABodyFromThePoolIsNotInSightYet) {
  Begin();
  SpawnMe();
  // The pool hands out its bodies in turn, so the last use gets the first body again.
  const int uses = PoolWrapper::Instance().CountInPool(GroupKey::BattleUnit, "Turret") + 2;
  for (int use = 0; use < uses; ++use) {
    PlaceUnit("Turret");
    bool& isVisible = Unit()->BattleUnitView()->VisibilityInfo.IsVisible;
    EXPECT_FALSE(isVisible);
    isVisible = true;
    ServersFight().GetUnits().Remove(Unit()->UnitID());
    ASSERT_TRUE(Await([] { return !Unit(); }, 2));
  }
}

TEST_F(GroundUnits, NothingIsPlacedIntoACrate) {
  Begin();
  SpawnMe();
  // The crate is beside the line of sight, and between the points where the height of the ground is measured.
  SceneObject& crate = SceneObject::Create("Crate");
  crate.SetPosition(Me().WorldPosition() + Vec3{3, 0.7f, -0.55f});
  crate.AddComponent<BoxCollider>().SetBox({}, {0.2f, 0.8f, 0.2f});
  Launch("Wall");
  Run(1);
  const MapWeaponController& placement = Battle().KillstreakMngr().Placement;
  EXPECT_FALSE(placement.CanPlaceBattleUnit());
  SceneObject::Destroy(&crate);
  Run(0.1f);
  EXPECT_TRUE(placement.CanPlaceBattleUnit());
}

// Neither shots nor fighters pass through the wall.
TEST_F(GroundUnits, AWallStopsShotsAndFighters) {
  Begin();
  SpawnMe();
  PlaceUnit("Wall");
  const Vec3 place = Unit()->CurrentPosition();
  Spawn(Enemy(), place + Vec3{2, 0, 0});
  const float health = BodyOf(Enemy()).Health();
  for (int shots = 0; shots < 5; ++shots) {
    LookAt(BodyOf(Enemy()).WorldPosition() + Vec3{0, 0.4f, 0});
    FireOnce();
  }
  EXPECT_EQ(BodyOf(Enemy()).Health(), health);
  Hold("w", 2);
  EXPECT_LT(Me().WorldPosition().x, place.x);
  ShootDown(Enemy());
  Run(0.5f);
  EXPECT_FALSE(Unit());
  EXPECT_THAT(Errors(), IsEmpty());
}

}  // namespace
