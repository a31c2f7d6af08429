#include "backend/battle/fight/Fight.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/units/core/BattleUnitBase.h"
#include "game/battle/units/killstreaks/BattleKillstreaksController.h"
#include "game/battle/world/navigation/MapWaypointsManager.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/KillStreak.h"
#include "tests/game/battle/Fight.h"

using namespace engine;
using testing::IsEmpty;

namespace {

// What killstreaks send through the air, against the real server.
class AirUnits : public Fight {
 protected:
  backend::Fight& ServersFight() const { return RoomOf(*others[0]).GetFight(); }
  static BattleUnitBase* Unit(BattleUnitType type) {
    for (const Ref<BattleUnitBase>& unit : Battle().BattleUnits()) {
      if (unit->Type() == type) return unit.Get();
    }
    return nullptr;
  }
  static float Strength(const IBattlePlayer& player) { return player.Health() + player.Armor(); }

  void LaunchMine(const std::string& systemName, BattleUnitType type) const {
    const auto item = std::ranges::find(ShopManager::Instance().KillStreaks, systemName, &KillStreak::SystemName);
    ServersFight().GetKillstreaks().Give(*ServersFight().Find(Me().ActorID()), (*item)->ItemID);
    Run(0.1f);
    Me().ShotController()->LaunchKillStreak(BattleKillstreaksController::TEMP_KILLSTREAK_SLOT_INDEX);
    ASSERT_TRUE(Await([&] { return Unit(type) != nullptr; }, 6));
  }
  // The planes come by one line, and the rockets fall on one place.
  void AimAt(float z) const {
    battle::MapWaypointsDataContract map = Battle().MapWaypointsMngr().Data();
    for (auto* const lines : {&map.PlaneBombingLineSwatWaypoints, &map.PlaneBombingLineTerrorWaypoints}) {
      std::erase_if(*lines, [z](const auto& line) { return line.StartPoint.z != z; });
      ASSERT_FALSE(lines->empty());
    }
    for (auto* const artillery : {&map.RocketArtillerySwatWaypoints, &map.RocketArtilleryTerrorWaypoints}) {
      (*artillery)->TargetPoint = {0, 0, z};
      (*artillery)->Radius = 1;
    }
    const_cast<MapWaypointsManager&>(Battle().MapWaypointsMngr()).InitSplines(map);
  }
};

TEST_F(AirUnits, BombsAndRocketsComeDownOnEnemiesAlone) {
  Begin(2);
  AimAt(-3);
  SpawnMe({-2, 0, -4});
  Spawn(Ally(), {0, 0, -5});
  for (const auto& [name, sender, projectile] :
       {std::tuple{"PlaneBombingLine", BattleUnitType::PlaneBombingLine, BattleUnitType::PlaneBombingLineProjectile},
        std::tuple{"RocketArtillery", BattleUnitType::RocketArtilleryLauncher,
                   BattleUnitType::RocketArtilleryProjectile}}) {
    SCOPED_TRACE(name);
    Spawn(Enemy(), {0, 0, -3});
    LaunchMine(name, sender);
    ASSERT_TRUE(Await([&] { return Unit(projectile) != nullptr; }, 6));
    const float height = Unit(projectile)->CurrentPosition().y;
    Run(0.3f);
    EXPECT_NE(Unit(projectile)->CurrentPosition().y, height);
    EXPECT_TRUE(Await([&] { return BodyOf(Enemy()).IsDead(); }, 12));
    EXPECT_TRUE(Await([] { return Battle().BattleUnits().empty(); }, 15));
    EXPECT_FALSE(Me().BattleKillstreakCtrl()->IsBusyByKillstreak());
    EXPECT_EQ(Strength(BodyOf(Ally())), BodyOf(Ally()).MaxHealth() + BodyOf(Ally()).MaxArmor());
    EXPECT_EQ(Strength(Me()), Me().MaxHealth() + Me().MaxArmor());
  }
  EXPECT_THAT(Errors(), IsEmpty());
}

}  // namespace
