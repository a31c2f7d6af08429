/*
 * Puts a server fight and a game client in one process and checks that what the server places on
 * the map appears, acts and vanishes on the client. A test changes the server's fight through
 * Server(), lets time pass with Run or Await, and then reads the client's side through Battle(),
 * Me() and BodyOf(). Truth() gives the server's own fighter for a player, so that both sides can
 * be compared. The order matters: a battle has to begin and the players have to spawn before the
 * helpers can read their positions or health. Most tests end by requiring that nothing was logged
 * as an error.
 */
#include "backend/battle/fight/Fight.h"
#include "backend/battle/kits/GearBuilder.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Physics.h"
#include "game/battle/units/core/BattleUnitBase.h"
#include "game/battle/units/drops/DroppedWeaponController.h"
#include "game/battle/views/items/ThirdLookWeaponViewController.h"
#include "game/core/types/LayersHelper.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"
#include "tests/game/battle/ClientBattleTest.h"

using namespace engine;
using namespace battle;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Projectiles, shields and items on the map, created by the real server.
class MapObjects : public ClientBattleTest {
 protected:
  // The fight is reached through the room of the first other client, so at least one other client
  // must have joined before this is called.
  backend::Fight& Server() const { return RoomOf(*others[0]).GetFight(); }
  backend::Fighter& Truth(const IBattlePlayer& player) const { return *Server().Find(player.ActorID()); }
  void BeginOpposite() {
    Begin();
    SpawnMe();
    Spawn(Enemy());
  }
  // Serves both as the speed of the server's unit and as the base of the trajectory's times, so
  // the two descriptions of one flight agree.
  static constexpr float kRocketSpeed = 10;  // metres per second
  // Times inside a record are on the clock that clients are told, so they come from here. The
  // unit's own flewFrom and endsAt take the fight's time unconverted.
  int Now() const { return Server().OnServersClock(Server().Now()); }

  // Adds a unit directly to the server's fight in the owner's name, and returns the id that the
  // server gave it. The short run at the end gives the client time to hear of the unit, so callers
  // can look it up at once.
  int16_t Launch(const IBattlePlayer& owner, BattleUnitDataContract record, const backend::BlastStats& blast = {}) {
    backend::Unit unit{.record = std::move(record), .blast = blast};
    // The record was moved into the unit one line above, so its type has to be read from there and
    // no longer from the parameter.
    unit.kind = &backend::UnitKind::Of(unit.record.Type);
    unit.flewFrom = Server().Now();
    unit.flightSpeed = kRocketSpeed;
    unit.endsAt = Server().Now() + 20'000;
    const int16_t id = Server().GetUnits().Launch(Truth(owner), std::move(unit)).ID();
    Run(0.1f);
    return id;
  }
  int16_t FireRocket(const IBattlePlayer& owner, const Vec3& from, const Vec3& to) {
    // The rocket's arrival time follows from its path: 15 metres at 10 metres per second give 1500
    // milliseconds. The trajectory then needs only its two end points.
    const int flightMSec = static_cast<int>(Distance(from, to) / kRocketSpeed * 1000);
    return Launch(owner,
                  {.Type = BattleUnitType::Rocket,
                   .Position = from,
                   .Rotation = PackedAngles(Quat::Look(to - from).EulerAngles()),
                   .MoveVector3TimeTrajectory = {{from, Now()}, {to, Now() + flightMSec}},
                   .BlowNormal = (from - to).Normalized(),
                   .BlowRadius = 4.f},
                  {.damage = 60, .radius = 4});
  }
  // Takes the first shotgun in the catalogue, so repeated calls in a test give the same id and can
  // be compared. The catalogue must contain one, because the result of the search is dereferenced
  // at once.
  static int AnyShotgun() {
    const auto& all = ShopManager::Instance().Weapons;
    return (*std::ranges::find(all, WeaponType::SHOT_GUN, [](const auto& item) { return item->WeaponType; }))->ItemID;
  }
  // This is also true of a unit that never reached the client, which is why several tests first
  // assert that the unit is there before they wait for its end.
  static bool IsGone(int16_t unit) { return !Battle().GetBattleUnit(unit); }
  // Damage may be taken from health, armour or both. The sum falls in each case, so tests need not
  // know how a hit is divided.
  static float Strength(const IBattlePlayer& player) { return player.Health() + player.Armor(); }
};

// The owner's client has control of a rocket and reports its explosion. For the rocket of this
// client the game does that itself; for the enemy's rocket the test sends the requests that the
// enemy's client would send.
TEST_F(MapObjects, ARocketFliesAndBlowsForEverybody) {
  BeginOpposite();
  for (const bool isMine : {true, false}) {
    SCOPED_TRACE(isMine);
    IBattlePlayer& owner = isMine ? static_cast<IBattlePlayer&>(Me()) : BodyOf(Enemy());
    const Vec3 from = owner.WorldPosition() + Vec3{0, 1.5f, 0};
    // The rocket is aimed beside the victim, 0.3 up and 0.8 along z, or about 0.85 metres from his
    // position. The damage thus comes from the blast, whose radius is 4.
    const Vec3 to = (isMine ? BodyOf(Enemy()).WorldPosition() : Me().WorldPosition()) + Vec3{0, 0.3f, 0.8f};
    const int16_t rocket = FireRocket(owner, from, to);
    ASSERT_FALSE(IsGone(rocket));
    EXPECT_EQ(Battle().GetBattleUnit(rocket)->Control() != nullptr, isMine);
    Run(0.1f);
    ASSERT_FALSE(IsGone(rocket));
    const float flown = Distance(Battle().GetBattleUnit(rocket)->CurrentPosition(), from);
    // Some 0.2 seconds have passed, 0.1 of them in Launch, so the rocket should be about 2 metres
    // out. The low bound allows for delay and still proves that it moves.
    EXPECT_GT(flown, 0.2f);
    EXPECT_LT(flown, Distance(from, to));
    if (!isMine) {
      Enemy().Send(BattleUnitBlowRequest{
          .BlowPoint = to, .UnitID = rocket, .BlowTargets = {{Me().ActorID(), ShotTargetType::PLAYER}}});
    }
    const IBattlePlayer& victim = isMine ? static_cast<IBattlePlayer&>(BodyOf(Enemy())) : Me();
    const float before = Strength(victim);
    EXPECT_TRUE(Await([&] { return Strength(victim) < before; }, 2));
    // It is not enough that the client shows some damage: its figure must equal the server's
    // total.
    EXPECT_EQ(Strength(victim), Truth(victim).life->vitals.Total());
    // The explosion does the damage, and a separate request removes the unit. It is sent only
    // after the damage has arrived.
    if (!isMine) Enemy().Send(BattleUnitUtilizeRequest{.UnitID = rocket});
    EXPECT_TRUE(Await([&] { return IsGone(rocket); }, 2));
  }
  EXPECT_THAT(Errors(), IsEmpty());
}

// The player gets each launcher, aims and pulls the trigger. The rocket flies, explodes and hurts the enemy.
TEST_F(MapObjects, LaunchersFireTheirRockets) {
  enum : int { kRocketLauncher = 120, kParrot = 240 };
  BeginOpposite();
  // The unary plus turns the enumerators into plain ints for the list.
  for (const int launcher : {+kRocketLauncher, +kParrot}) {
    SCOPED_TRACE(launcher);
    // The rocket of the previous round may have killed him, and the strength read below has to be
    // that of a living target.
    if (BodyOf(Enemy()).IsDead()) Spawn(Enemy());
    const float before = Strength(BodyOf(Enemy()));
    ASSERT_TRUE(Server().GetKillstreaks().Give(Truth(Me()), launcher));
    Run(4);
    LookAt(ChestOf(BodyOf(Enemy())));
    HoldTrigger(true);
    // The trigger is held until the client knows of a unit, so a delay before the shot does no
    // harm. It is released before the wait for an empty map, which another rocket would prolong.
    ASSERT_TRUE(Await([] { return !Battle().BattleUnits().empty(); }, 1));
    HoldTrigger(false);
    EXPECT_TRUE(Await([] { return Battle().BattleUnits().empty(); }, 5));
    EXPECT_LT(Strength(BodyOf(Enemy())), before);
    // The blast may have killed the shooter too, and the next launcher can only be given to a
    // living player.
    if (Me().IsDead()) SpawnMe();
  }
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(MapObjects, TheDeadLeaveTheirWeaponsToOthers) {
  BeginOpposite();
  const int weapon = BodyOf(Enemy()).WeaponController()->CurrentWeapon()->WeaponID;
  ShootDown(BodyOf(Enemy()));
  Run(1);
  ASSERT_THAT(Battle().DroppedWpnCtrl().Drops(), SizeIs(1));
  EXPECT_EQ(Battle().DroppedWpnCtrl().Drops()[0]->DropData().WpnID, weapon);
  LetKill(Enemy(), Me());
  Spawn(Enemy());
  EXPECT_EQ(BodyOf(Enemy()).WeaponController()->CurrentWeapon()->WeaponID, weapon) << "he has it again";
  // Nobody in this test picks the weapon up, so it has to disappear by itself within this time.
  Run(31);
  EXPECT_THAT(Battle().DroppedWpnCtrl().Drops(), IsEmpty());
  EXPECT_THAT(Errors(), IsEmpty());
}

// The drops go straight to the client's controller, without the server. They start 1.2 metres
// above a grid with 8 columns, one metre apart, and every fifth is laid out instead of tossed.
// Drop 13, for example, starts at column 5, row 1, turned by 650 degrees, and is tossed because 13
// % 5 is 3.
TEST_F(MapObjects, TossedWeaponsComeToRestOnTheirSideAndThoseLaidOutStayUpright) {
  Begin();
  SpawnMe();
  uint8_t drop = 0;
  for (const auto& weapon : ShopManager::Instance().Weapons) {
    if (drop == 60) break;
    // Members in braces are initialised in order, so ++drop takes effect before the position, the
    // angle and the flag are computed from it.
    Battle().DroppedWpnCtrl().DropWeapon(
        {.DropID = ++drop,
         .WpnType = weapon->WeaponType,
         .WpnID = weapon->ItemID,
         .DropTrajectoryData = {kHome + Vec3{drop % 8 * 1.f, 1.2f, drop / 8 * 1.f}, {0, drop * 50.f, 0}},
         .DisableDropAcceleration = drop % 5 == 0});
  }
  Run(3);
  for (const auto& weapon : Battle().DroppedWpnCtrl().Drops()) {
    const bool isLaidOut = weapon->DropData().DisableDropAcceleration;
    // The axis that should be vertical is the weapon's own up if it was laid out, and its own
    // right if it was tossed. The absolute value accepts either side, and 0.7 allows a tilt of
    // about 45 degrees.
    const Vec3 top = weapon->Owner().TransformDirection(isLaidOut ? Vec3::Up() : Vec3::Right());
    EXPECT_GT(std::abs(top.y), 0.7f) << weapon->ModelName();
  }
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(MapObjects, AHomingRocketFindsItsWayRoundACorner) {
  BeginOpposite();
  LookAt(ChestOf(BodyOf(Enemy())));
  const int parrot = 240;
  // Unlike FireRocket, this gives no trajectory, only a start, a rotation, a speed and a limit for
  // the aim. Whether it hits therefore depends on the steering during the flight.
  const int16_t rocket = Launch(Me(),
                                {.Type = BattleUnitType::RocketHoming,
                                 .Position = Me().WorldPosition() + Vec3{0, 1.5f, 0.6f},
                                 .Rotation = PackedAngles(Vec3{-30, 60, 0}),
                                 .MoveSpeed = 8.f,
                                 .BlowRadius = 3.f,
                                 .KillstreakID = parrot,
                                 .MaxAimDeltaInRad = 0.1f},
                                {.damage = 60, .radius = 3});
  const float before = Strength(BodyOf(Enemy()));
  EXPECT_TRUE(Await([&] { return IsGone(rocket); }, 5));
  EXPECT_LT(Strength(BodyOf(Enemy())), before);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(MapObjects, AHomingRocketStopsAtAWallRightInFrontOfTheLauncher) {
  constexpr int kParrot = 240;
  Begin();
  const Vec3 ahead = Quat::Euler(0, kHomeHeading, 0) * Vec3::Forward();
  // The map has to be loaded for this ray, so Begin comes first. The player spawns only
  // afterwards, because his place depends on where the wall is.
  const RaycastHit wall = Physics::Raycast({kHome + Vec3{0, 1.4f, 0}, ahead}, 100, LayersHelper::kMapLayers);
  ASSERT_TRUE(wall);
  // The point on the wall is brought down to the ground and moved back 0.45 metres, so the
  // launcher fires from almost against the wall.
  SpawnMe(Vec3{wall.point.x, 0, wall.point.z} - ahead * 0.45f);
  ASSERT_TRUE(Server().GetKillstreaks().Give(Truth(Me()), kParrot));
  Run(4);
  HoldTrigger(true);
  ASSERT_TRUE(Await([] { return !Battle().BattleUnits().empty(); }, 1));
  HoldTrigger(false);
  while (!Battle().BattleUnits().empty()) {
    // The product is negative as long as the rocket is on the player's side of the wall. The steps
    // of 0.02 seconds are short, so that a rocket passing through is caught before it is removed.
    ASSERT_LT(Dot(Battle().BattleUnits().front()->CurrentPosition() - wall.point, ahead), 0);
    Run(0.02f);
  }
}

TEST_F(MapObjects, AShieldTakesTheShotsAndBreaks) {
  BeginOpposite();
  for (const BattleUnitType type : {BattleUnitType::Shield, BattleUnitType::EnergyShield}) {
    SCOPED_TRACE(ToText(type));
    const int16_t shield = Launch(BodyOf(Enemy()), {.Type = type, .Armor = int16_t{40}, .MaxArmor = int16_t{40}});
    ASSERT_FALSE(IsGone(shield));
    // The view belongs to the unit, so this reference may be used only while the unit exists. The
    // loop below therefore asks IsGone before each use.
    const BattleUnitViewBase& view = *Battle().GetBattleUnit(shield)->BattleUnitView();
    EXPECT_TRUE(view.Owner().IsChildOf(BodyOf(Enemy()).Body()));
    EXPECT_TRUE(view.Owner().IsActive());
    const float health = Strength(BodyOf(Enemy()));
    // The limit of 20 shots ends the loop even if the shield does not break; the check after the
    // loop then fails.
    for (int shots = 0; shots < 20 && !IsGone(shield); ++shots) {
      LookAt(view.GetTargetPoints().front()->Owner().Position());
      FireOnce();
      if (!IsGone(shield)) EXPECT_LT(view.Armor(), 40);
    }
    EXPECT_TRUE(IsGone(shield));
    // No shot may have reached the bearer, not even the one that broke the shield.
    EXPECT_EQ(Strength(BodyOf(Enemy())), health);
    // The second shield needs a magazine that lasts for up to 20 shots again. The comma keeps the
    // wait under the same condition as the key.
    if (MyWeapon().LoadedAmmo < 20) Press("r"), Run(3);
  }
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(MapObjects, AnEnergyShieldCrouchesWithItsBearer) {
  BeginOpposite();
  const int16_t shield =
      Launch(BodyOf(Enemy()), {.Type = BattleUnitType::EnergyShield, .Armor = int16_t{40}, .MaxArmor = int16_t{40}});
  const SceneObject& view = Battle().GetBattleUnit(shield)->BattleUnitView()->Owner();
  const float standing = view.Position().y;
  // The second round proves that the shield comes up again: its centre must sink by 0.45 and then
  // return to the height measured at the start.
  for (const bool isCrouching : {true, false}) {
    Enemy().mimics =
        MoveData{.AnimState = static_cast<uint8_t>(isCrouching ? MotionStateType::CROUCH : MotionStateType{})};
    Run(1.5f);
    EXPECT_NEAR(view.Position().y, standing - (isCrouching ? 0.45f : 0), 0.02f);
  }
}

TEST_F(MapObjects, WhatLiesOnTheMapIsForWhoeverComes) {
  using backend::Supplies;
  BeginOpposite();
  LetKill(Enemy(), Me());
  SpawnMe();
  // Being hurt and one round short gives both kinds of provision something to restore.
  Enemy().Shoot(Me().ActorID());
  Run(0.3f);
  ASSERT_LT(Strength(Me()), Me().MaxHealth() + Me().MaxArmor());
  FireOnce();
  Supplies& supplies = Server().GetSupplies();
  const Vec3 near = Me().WorldPosition() + Vec3{1, 0, 0}, far = Me().WorldPosition() + Vec3{0, 0, 6};
  const int16_t medicine = supplies.AddProvision(Supplies::Provision::HealthAndArmor, near);
  const int16_t rounds = supplies.AddProvision(Supplies::Provision::Ammo, near);
  const int16_t unreached = supplies.AddProvision(Supplies::Provision::Ammo, far);
  // All three conditions must hold at the same moment: the two provisions one metre away are
  // taken, while the one 6 metres away still lies there.
  EXPECT_TRUE(Await([&] { return IsGone(medicine) && IsGone(rounds) && !IsGone(unreached); }, 3));
  EXPECT_EQ(Strength(Me()), Me().MaxHealth() + Me().MaxArmor());

  const int16_t farCase = supplies.AddCase(Supplies::Content::Weapon, AnyShotgun(), far);
  const int16_t supplyCase = supplies.AddCase(Supplies::Content::Weapon, AnyShotgun(), near);
  Run(1);
  // Cases come down from above, unlike provisions. After one second the case must still be higher
  // than 5, so it cannot have been taken yet.
  EXPECT_GT(Battle().GetBattleUnit(supplyCase)->CurrentPosition().y, 5) << "it still falls";
  EXPECT_TRUE(Await([&] { return IsGone(supplyCase); }, 9));
  Run(1.5f);
  EXPECT_EQ(MyWeapon().WeaponID, AnyShotgun());
  // Nobody stands under the second case, so it shows where a case comes to rest: within 5
  // centimetres of the place asked for.
  EXPECT_LT(Distance(Battle().GetBattleUnit(farCase)->CurrentPosition(), far), 0.05f);
  EXPECT_TRUE(Battle().GetBattleUnit(farCase)->BattleUnitView()->Owner().IsActive());
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(MapObjects, ADeathAreaKillsWhoeverStaysInIt) {
  BeginOpposite();
  // This local name hides the fixture's list of other clients until the end of the test; here it
  // is the id of the first area.
  const int16_t others =
      Server().GetUnits().AddDeathArea({kHome, {2, 2, 2}}, Enemy().Room().fighters.at(Enemy().Room().actor).team);
  Run(1.5f);
  EXPECT_FALSE(Me().IsDead()) << "it is for the other team";
  // The area now applies to this player too, but not at once: he must still live after 0.8 seconds
  // and be dead no later than 2.3 seconds after it appeared.
  Server().GetUnits().AddDeathArea({kHome, {2, 2, 2}}, BattleTeam::None, 1);
  Run(0.8f);
  EXPECT_FALSE(Me().IsDead());
  EXPECT_TRUE(Await([] { return Me().IsDead(); }, 1.5f));
  Server().GetUnits().Remove(others);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(MapObjects, AWeaponIsDroppedFoundAndFiresWithTheRoundsItHad) {
  BeginOpposite();
  LookAt(kAhead);
  FireOnce();
  const int weapon = MyWeapon().WeaponID, loaded = MyWeapon().LoadedAmmo;
  // A magazine that is not full makes the later comparison meaningful: a weapon refilled on pickup
  // would show a different count.
  ASSERT_LT(loaded, MyWeapon().MaxLoadedAmmo);
  DropWeaponBehaviour* found = nullptr;
  Battle().DroppedWpnCtrl().OnFoundDroppedWeaponEvent.Add(this, [&](DropWeaponBehaviour* drop) { found = drop; });
  Press("y");
  // Await calls this repeatedly, also before the drop or its view exists, so both are checked
  // before the sound is asked for.
  const auto isHeard = [] {
    const auto drops = Battle().DroppedWpnCtrl().Drops();
    const auto* const view = drops.empty() ? nullptr : drops[0]->GetComponent<ThirdLookWeaponViewController>();
    return view && view->dropWeaponAudioSource->IsPlaying();
  };
  EXPECT_TRUE(Await(isHeard, 1.5f));
  Run(1);
  EXPECT_NE(MyWeapon().WeaponID, weapon);
  ASSERT_THAT(Battle().DroppedWpnCtrl().Drops(), SizeIs(1));
  const SceneObject& lying = Battle().DroppedWpnCtrl().Drops()[0]->Owner();
  EXPECT_LT(std::abs(lying.Position().y - Me().WorldPosition().y), 0.4f);
  // The walk towards the weapon is timed for 4 metres per second: a weapon 2 metres away needs the
  // key for half a second.
  Hold("w", Distance(lying.Position(), Me().WorldPosition()) / 4);
  ASSERT_TRUE(found);
  Press("e");
  Run(2);
  EXPECT_THAT(Battle().DroppedWpnCtrl().Drops(), IsEmpty());
  EXPECT_EQ(MyWeapon().WeaponID, weapon);
  EXPECT_EQ(MyWeapon().LoadedAmmo, loaded);
  FireOnce();
  EXPECT_EQ(MyWeapon().LoadedAmmo, loaded - 1);

  // Another player drops a weapon.
  Enemy().Send(DropWeaponRequest{.SlotIndex = Enemy().Room().fighters.at(Enemy().Room().actor).slot});
  // The list was empty after the pickup, so whatever appears in it now is the enemy's weapon.
  ASSERT_TRUE(Await([] { return !Battle().DroppedWpnCtrl().Drops().empty(); }, 1));
  EXPECT_THAT(Errors(), IsEmpty());
}

// The weapon may come from a supply case, a shop or the game mode, also while the player holds another one.
TEST_F(MapObjects, WhatHeIsGivenHeFires) {
  Begin();
  SpawnMe();
  Press("2");
  Run(1);
  ASSERT_TRUE(
      Server().GetDroppedWeapons().Give(*Server().Find(Me().ActorID()), *backend::GearBuilder::WeaponOf(AnyShotgun())));
  Run(2);
  ASSERT_EQ(MyWeapon().WeaponID, AnyShotgun());
  const int loaded = MyWeapon().LoadedAmmo;
  FireOnce();
  EXPECT_EQ(MyWeapon().LoadedAmmo, loaded - 1);
  EXPECT_THAT(Errors(), IsEmpty());
}

// A player who joins late sees all units in their current state, weapons on the ground, and picked up weapons in the
// hands of other players.
TEST_F(MapObjects, ALatecomerSeesAllOfIt) {
  EnterMenu();
  Join();
  Join();
  AwaitBattles();
  // The first player stands 3 metres from the home point and the second at kAhead, so they are
  // apart when one drops his weapon and the other is given one.
  for (const int who : {0, 1}) {
    Place(others[who]->UserID(), who ? kAhead : kHome + Vec3{0, 0, 3}, kHomeHeading);
    others[who]->Spawn();
  }
  Run(4);
  backend::Fighter& finder = *Server().Find(others[0]->Room().actor);
  backend::Fighter& loser = *Server().Find(others[1]->Room().actor);
  const int16_t provision = Server().GetSupplies().AddProvision(backend::Supplies::Provision::Ammo, kHome);
  // The area lies 90 metres down, where it exists for the latecomer to see but reaches nobody.
  const int16_t area = Server().GetUnits().AddDeathArea({{0, -90, 0}, {1, 1, 1}});
  ASSERT_TRUE(Server().GetDroppedWeapons().Drop(loser, 0));
  ASSERT_TRUE(Server().GetDroppedWeapons().Give(finder, *backend::GearBuilder::WeaponOf(AnyShotgun())));

  // Everything above happened before this client entered the room, so it can know of it only from
  // what it is told on joining.
  RoomConnectorsFactory::FastJoinRoom(kTeams);
  AwaitBattle();
  Run(0.5f);
  EXPECT_FALSE(IsGone(provision));
  EXPECT_FALSE(IsGone(area));
  ASSERT_THAT(Battle().DroppedWpnCtrl().Drops(), SizeIs(1));
  const IWeaponController& weapons = *BodyOf(*others[0]).WeaponController();
  // The slot is read from a freshly built weapon of the same kind, so the test does not depend on
  // where shotguns are carried.
  const uint8_t slot = backend::GearBuilder::WeaponOf(AnyShotgun())->sent.WeaponSlot;
  ASSERT_TRUE(weapons.HasSlot(slot));
  EXPECT_EQ(weapons.Item(slot)->WeaponID, AnyShotgun());
  EXPECT_THAT(Errors(), IsEmpty());
}

}  // namespace
