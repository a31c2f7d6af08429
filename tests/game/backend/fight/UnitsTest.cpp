/*
 * Plays short fights between two fighters, Ann and Bob, and compares what killstreaks, grenades,
 * projectiles, loose weapons and supplies do on the server with what the clients are told. A case
 * calls Meet, whose number is the distance in metres from Ann to Bob, then sends requests with
 * Send and moves the clock with Pass. Results are read from the answers and events, from the
 * copies of units, killstreaks and damage in clients, and from the fight itself. A loop that needs
 * a new fight drops the old one before it calls Meet, so fighters and units must be looked up
 * again in each round.
 */
#include "backend/battle/BattleServerConsole.h"
#include "tests/game/backend/fight/ServerUnitsTest.h"

using namespace engine;
using namespace battle;
using backend::GearBuilder::KillstreakOf;
namespace GearBuilder = backend::GearBuilder;
using backend::Unit;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Unscoped, so that a value can go into a request or be compared with GrenadeID without a cast.
// The numbers count on from 2: kFlash is 3, kMine 7 and kCluster 9. Inserting a kind in the middle
// would shift all that follow.
enum Grenade : int { kFrag = 2, kFlash, kSmoke, kFire, kToxic, kMine, kCharge, kCluster };
// These numbers are used with both signs. A positive one names the killstreak, and a negative one
// names the weapon that the killstreak lends: reloading the rocket launcher sends -120.
enum Streak : int {
  kRadar = 110,
  kRocketLauncher = 120,
  kAntiRadar = 130,
  kCar = 140,
  kTurret = 150,
  kShield = 160,
  kDog = 170,
  kArtillery = 180,
  kHelicopter = 190,
  kJuggernaut = 200,
  kWall = 210,
  kEnergyShield = 220,
  kSpy = 230,
  kParrot = 240,
  kPursuer = 250,
  kMovableTurret = 260,
  kBomber = 270,
  kFlameCopter = 280,
  kFlamer = 290,
  kPlane = 300,
  kSnowStorm = 310,
  kSnowLauncher = 320,
  kBioStorm = 330,
  kFlameLauncher = 340,
  kCannon = 350,
  kSamurai = 360
};

// What the server is expected to do with one killstreak. The test of all endings takes its
// expectations from here.
struct KillstreakRow {
  Streak id;
  BattleUnitType unit;  // the unit that the killstreak creates; None: no unit
  // Without isTarget, the ending by destruction is skipped. With endsWithOwner, the owner's death
  // must end the killstreak; otherwise it must outlast him. Neither matters when the owner leaves,
  // because that ends all of them.
  bool isTarget, endsWithOwner;
};
// Holds each value of Streak once, 26 in all. Nothing checks this at compile time, so a new
// killstreak stays untested until it gets a row. The two shields are the only ones that create a
// unit and still end with their owner.
constexpr KillstreakRow kKillstreakRows[] = {{kRadar, BattleUnitType::None, false, false},
                                             {kAntiRadar, BattleUnitType::None, false, false},
                                             {kSpy, BattleUnitType::None, false, true},
                                             {kRocketLauncher, BattleUnitType::None, false, true},
                                             {kParrot, BattleUnitType::None, false, true},
                                             {kJuggernaut, BattleUnitType::None, false, true},
                                             {kFlamer, BattleUnitType::None, false, true},
                                             {kSnowStorm, BattleUnitType::None, false, true},
                                             {kSnowLauncher, BattleUnitType::None, false, true},
                                             {kBioStorm, BattleUnitType::None, false, true},
                                             {kFlameLauncher, BattleUnitType::None, false, true},
                                             {kCannon, BattleUnitType::None, false, true},
                                             {kSamurai, BattleUnitType::None, false, true},
                                             {kShield, BattleUnitType::Shield, true, true},
                                             {kEnergyShield, BattleUnitType::EnergyShield, true, true},
                                             {kWall, BattleUnitType::Wall, true, false},
                                             {kCar, BattleUnitType::RadioCar, true, false},
                                             {kTurret, BattleUnitType::Turret, true, false},
                                             {kMovableTurret, BattleUnitType::TurretMovable, true, false},
                                             {kPursuer, BattleUnitType::WeaponPursuer, true, false},
                                             {kDog, BattleUnitType::Dog, true, false},
                                             {kHelicopter, BattleUnitType::Copter, true, false},
                                             {kFlameCopter, BattleUnitType::CopterFlamer, true, false},
                                             {kPlane, BattleUnitType::MGPlane, false, false},
                                             {kBomber, BattleUnitType::PlaneBombingLine, false, false},
                                             {kArtillery, BattleUnitType::RocketArtilleryLauncher, false, false}};

// Lies 45 metres straight above {0, 0, -18}, the target of the bombs in the honest cases, so a
// bomb released here falls without drifting aside.
constexpr Vec3 kAboveHarbor{0, 45, -18};  // on the path of the bomber

// The trace of a failed check prints the position in this list, so "ending 1" means Destruction.
enum class Ending { Time, Destruction, OwnersDeath, OwnersLeaving };

}  // namespace

// Each killstreak is launched, activated and ended in every possible way. Two clients always agree with the server, and
// nothing remains.
TEST_F(ServerUnitsTest, EveryKillstreakEndsAndLeavesNothingBehind) {
  // Makes 26 times 4 = 104 launches. The 13 killstreaks without a unit and the three units that
  // are no targets leave the round early at Destruction, so 88 rounds reach the checks after the
  // switch.
  for (const KillstreakRow& row : kKillstreakRows) {
    for (const Ending ending : {Ending::Time, Ending::Destruction, Ending::OwnersDeath, Ending::OwnersLeaving}) {
      SCOPED_TRACE(Format("killstreak {0}, ending {1}", static_cast<int>(row.id), static_cast<int>(ending)));
      fight.reset();
      Meet(6);
      // Has no value for a killstreak that time alone does not end.
      const std::optional<int> duration = KillstreakOf(row.id)->sent.DurationMSec;
      ASSERT_TRUE(UseKillstreak(*ann, row.id));
      // Stays bound to the list inside the fight. The firing loop and the later checks rely on
      // seeing units vanish from it.
      const auto& units = fight->GetUnits().All();
      // The comparison on the right counts as 1 or 0, so this demands exactly one unit, or none
      // for a row with None.
      ASSERT_EQ(std::ssize(units), row.unit != BattleUnitType::None);
      if (!units.empty()) EXPECT_EQ(units.front().record.Type, row.unit);
      for (auto& [actor, client] : clients) {
        EXPECT_EQ(client.units.size(), units.size());
        EXPECT_EQ(client.killstreaks.size(), 1u);
      }

      // True holds for Destruction and for the owner's leaving. The other two endings replace it.
      bool hasEnded = true;
      switch (ending) {
        case Ending::Time:
          hasEnded = duration.has_value();
          // A killstreak with a duration gets 100 ms beyond it. One without is watched for 1100 ms
          // and must still be active afterwards.
          Pass(duration.value_or(1000) + 100);
          break;
        case Ending::Destruction: {
          // Continues the loop over the endings, not the switch, so the checks below it are
          // skipped as well.
          if (!row.isTarget) continue;
          // A shield is aimed at by way of Ann's own place, one metre up. The other targets are
          // hit half a metre above the position in their record.
          const Vec3 place = row.unit == BattleUnitType::Shield || row.unit == BattleUnitType::EnergyShield
                                 ? kSky + Vec3{0, 1, 0}
                                 : *units.front().record.Position + Vec3{0, 0.5f, 0};
          // The limit stops the loop if a unit never breaks, and the checks below then report it.
          // The list must be tested before each shot, because front() of an empty list is
          // undefined.
          for (int shot = 0; !units.empty() && shot < 200; ++shot) {
            Send(*bob, ShotAt(*bob, units.front(), place));
            Pass(100);
            // Reloads after shots 25, 50 and so on, before the 30 rounds of the magazine run out.
            // The comma keeps the pause for reloading under the same condition.
            if (shot % 25 == 24) Send(*bob, ReloadWeaponRequest{kBadger, clock.msec}), Pass(2300);
          }
          Pass(1000);
          break;
        }
        case Ending::OwnersDeath:
          hasEnded = row.endsWithOwner;
          fight->Kill(*ann, {.attacker = bob->actor, .type = KillerType::Weapon});
          break;
        case Ending::OwnersLeaving:
          // The checks below still read Ann's killstreaks and conduct, so her record must outlive
          // her retirement.
          fight->Retire(*ann);
          break;
      }
      // A row without a unit expects an empty list whatever the ending. For the others, the unit
      // must be gone exactly when the killstreak is.
      EXPECT_EQ(units.empty(), hasEnded || row.unit == BattleUnitType::None);
      EXPECT_EQ(ann->killstreaks.empty(), hasEnded);
      for (const auto& [actor, client] : clients) {
        EXPECT_EQ(client.units.size(), units.size());
        EXPECT_EQ(client.killstreaks.size(), ann->killstreaks.size());
      }
      EXPECT_EQ(bob->conduct.Fouls() + ann->conduct.Fouls(), 0) << ToText(bob->conduct.LastFoul());
    }
  }
}

// Takes each kind through its life: throw, trigger where one is needed, as many blows as the
// server grants, and the client's message that the unit is used up. Then a second one is thrown
// and left alone, to see that the server removes it without help.
TEST_F(ServerUnitsTest, EveryGrenadeBlowsAsItsKindDoesAndIsGone) {
  constexpr struct {
    Grenade id;
    // The time from the throw to the first blow, or to the trigger of a mine or a charge.
    int waitsMSec;
    float metres;  // distance from Bob
    // The number of blows that the server grants, and the damage of the first alone. Smoke, for
    // example, blows 24 times and does no harm.
    int blows, damage;
  } kRows[] = {{kFrag, 2500, 4, 1, 66}, {kFlash, 1500, 4, 1, 0}, {kSmoke, 900, 4, 24, 0},  {kFire, 900, 1, 12, 15},
               {kToxic, 900, 1, 12, 4}, {kMine, 1500, 3, 1, 60}, {kCharge, 900, 3, 1, 95}, {kCluster, 1500, 3, 1, 51}};
  for (const auto& row : kRows) {
    SCOPED_TRACE(static_cast<int>(row.id));
    fight.reset();
    Meet(10);
    // The last argument is a direction. Bob stands ten metres ahead, so {4, 0, 10} points at a
    // spot four metres beside him, and the blow point below is moved by the same four metres to
    // lie on this path.
    const Unit* const grenade = Throw(*ann, row.id, {row.metres, 0, 10});
    ASSERT_TRUE(grenade);
    // Copied now, because the unit behind the pointer is gone by the end of the round while its
    // number is still needed.
    const int16_t unit = grenade->ID();
    // Unlike a turret, a thrown grenade has no position in its record.
    EXPECT_EQ(std::tuple(grenade->record.GrenadeID, grenade->record.Position.has_value()), std::tuple(row.id, false));
    // Grenades that the mode has given to a fighter cost the account nothing.
    EXPECT_EQ(LastAnswer<ThrowGrenadeBattleUnitThrowTrajectoryResponse>().GrenadeUsedCount, 0);
    Pass(row.waitsMSec);
    // A mine is triggered by the number of its unit, but a charge by the slot that it came from.
    // Neither message replaces the request to blow that follows.
    if (row.id == kMine) Send(*ann, BattleUnitActivateRequest{unit});
    if (row.id == kCharge) Send(*ann, LaunchRemoteExplosiveGrenadeBlowRequest{.GrenadeSlotIndex = 0});

    BattleUnitBlowRequest blow = BlowAt(unit, *bob, PlayerHitZone::HEAD);
    blow.BlowPoint.x += row.metres;
    int blows = 0;
    // Each answer names the time of the next blow, or none after the last. The first pass starts
    // at the present time and waits 0 ms. A frag grenade gets no further time, so the loop ends
    // with blows at 1.
    for (std::optional<int> next = clock.msec; next; ++blows) {
      // The next time may already have passed, and the clock must not be turned back.
      Pass(std::max(next.value() - clock.msec, 0));
      Send(*ann, blow);
      const auto answer = LastAnswer<BattleUnitBlowResponse>();
      ASSERT_TRUE(answer.IsSuccessful);
      next = answer.NextTimeToBlow;
      if (blows == 0) EXPECT_EQ(clients[ann->actor].damage[bob->actor], row.damage);
      EXPECT_EQ(clients[ann->actor].damage[bob->actor], clients[bob->actor].damage[bob->actor]);
      // Later blows name nobody, so the damage stays that of the first. Twelve burns of 15 would
      // add up to 180.
      blow.BlowTargets.clear();
    }
    EXPECT_EQ(blows, row.blows);
    Send(*ann, BattleUnitUtilizeRequest{unit});
    EXPECT_THAT(fight->GetUnits().All(), IsEmpty());
    EXPECT_EQ(clients[ann->actor].units, clients[bob->actor].units);
    EXPECT_EQ(ann->conduct.Fouls(), 0) << ToText(ann->conduct.LastFoul());

    // The server ends a unit whose client is silent.
    Pass(1000);
    // The second part needs a thrower who is alive and has another grenade of this kind. Throw
    // returns null if there was no throw.
    if (!ann->life || !Throw(*ann, row.id)) continue;
    Pass(66'000);
    EXPECT_THAT(fight->GetUnits().All(), IsEmpty());
    EXPECT_THAT(clients[bob->actor].units, IsEmpty());
  }
}

// Throws five mines in each round and expects as many on the ground as the limit says. All five
// throws must succeed, so a new mine takes the place of one that lies there instead of being
// refused.
TEST_F(ServerUnitsTest, AsManyMinesStayOnTheGroundAsAFighterCarries) {
  for (const uint8_t carried : {uint8_t{2}, uint8_t{3}}) {  // with a backpack, he carries one more
    fight.reset();
    Meet(10);
    ASSERT_TRUE(Throw(*ann, kMine));
    const uint8_t slot = backend::GearBuilder::GrenadeOf(kMine)->slot;
    // Changes the limit in the arsenal of this life. It has to happen after Meet, which sets up
    // the fighters anew.
    ann->life->arsenal.GrenadeInSlot(slot)->stats.sent.MaxCountForSpawn = carried;
    for (int mine = 1; mine < 5; ++mine) {
      Pass(1500);
      ASSERT_TRUE(Throw(*ann, kMine));
    }
    EXPECT_EQ(std::ssize(fight->GetUnits().All()), carried);
  }
}

// Kills Bob once with a frag grenade and once with fire, and looks for the medal in the list of
// rewards that the kill event carries.
TEST_F(ServerUnitsTest, OnlyAGrenadeThatExplodesEarnsTheMedalForGrenades) {
  for (const auto& [id, waitsMSec, metres] : {std::tuple{kFrag, 2500, 4.f}, {kFire, 900, 1.f}}) {
    fight.reset();
    Meet(10);
    const int16_t grenade = Throw(*ann, id, {metres, 0, 10})->ID();
    Pass(waitsMSec);
    // Leaves Bob with a single point in all, so that even the weak first burn of a fire kills him.
    bob->life->vitals = {1, 0};
    BattleUnitBlowRequest blow = BlowAt(grenade, *bob);
    blow.BlowPoint.x += metres;
    Send(*ann, blow);
    // If Bob survives, there is no such event, and at() fails the test by throwing.
    const std::vector<uint8_t> rewards = Sent<KillPlayerEvent>().at(0).KillType;
    EXPECT_EQ(std::ranges::count(rewards, static_cast<uint8_t>(RewardType::KillGrenade)), id == kFrag ? 1 : 0);
  }
}

// The zone named in the request decides how strong the flash is. The head gives a strength of 100
// in six events, the lower zone 50 in two, and neither takes any health.
TEST_F(ServerUnitsTest, AFlashBlindsWhoeverLooksAtItForAsLongAsItIsBright) {
  for (const auto& [zone, strength, events] :
       {std::tuple(PlayerHitZone::HEAD, 100, 6), std::tuple(PlayerHitZone::NUTS, 50, 2)}) {
    fight.reset();
    Meet(10);
    const int16_t flash = Throw(*ann, kFlash)->ID();
    Pass(1000);
    Send(*ann, BlowAt(flash, *bob, zone));
    // The effect is sent repeatedly while it lasts, so the events are counted after four seconds.
    Pass(4000);
    const auto impacts = Sent<ImpactEvent>();
    ASSERT_EQ(std::ssize(impacts), events);
    EXPECT_EQ(std::tuple(impacts[0].TargetId, impacts[0].ImpactType, impacts[0].ImpactValue),
              std::tuple(bob->actor, 8, strength));
    EXPECT_EQ(bob->life->vitals, bob->FullVitals());
  }
}

// The second flash blows 1500 ms after the first and is accepted. Still there are only the six
// events of a single full flash, all with the value 100, so the weaker one neither replaces nor
// prolongs the stronger.
TEST_F(ServerUnitsTest, AGlancingFlashDoesNotEndTheBlindnessOfAFullOne) {
  Meet(10);
  const int16_t full = Throw(*ann, kFlash)->ID();
  Pass(1000);
  Send(*ann, BlowAt(full, *bob, PlayerHitZone::HEAD));
  Pass(500);
  const Unit* const glancing = Throw(*ann, kFlash);
  ASSERT_TRUE(glancing);
  const int16_t id = glancing->ID();
  Pass(1000);
  Send(*ann, BlowAt(id, *bob, PlayerHitZone::NUTS));
  ASSERT_TRUE(LastAnswer<BattleUnitBlowResponse>().IsSuccessful);
  Pass(4000);
  const auto impacts = Sent<ImpactEvent>();
  EXPECT_EQ(std::ssize(impacts), 6);
  for (const ImpactEvent& impact : impacts) EXPECT_EQ(impact.ImpactValue, 100);
}

TEST_F(ServerUnitsTest, SmokePutsOutAFireAndAClusterThrowsItsBomblets) {
  Meet(5);
  // Bob throws against the z axis, towards Ann, so that the fire and the smoke can both blow at
  // her place.
  const int16_t fire = Throw(*bob, kFire, {0, 0, -1})->ID(), smoke = Throw(*ann, kSmoke)->ID();
  Pass(1000);
  // The fire must be burning before the smoke names it as a target.
  Send(*bob, BattleUnitBlowRequest{.BlowPoint = kSky, .UnitID = fire});
  Send(*ann,
       BattleUnitBlowRequest{.BlowPoint = kSky, .UnitID = smoke, .BlowTargets = {{fire, ShotTargetType::BATTLE_UNIT}}});
  Pass(50);
  ASSERT_THAT(Sent<BattleUnitDestroyedEvent>(), testing::SizeIs(1));
  EXPECT_EQ(Sent<BattleUnitDestroyedEvent>()[0].DestroyReason, DestroyReason::SuppressedByOtherUnit);

  Pass(1000);
  const int16_t cluster = Throw(*ann, kCluster)->ID();
  Pass(1500);
  // Each accepted request adds a unit of its own to the fight. Five bomblets from six requests
  // show that the sixth adds nothing.
  for (int bomblet = 0; bomblet < 6; ++bomblet) {  // one more than the grenade contains
    Send(*ann, BattleUnitBlowRequest{
                   .BlowPoint = kSky,
                   .UnitID = cluster,
                   .ThrowOriginDataForChildBattleUnit = BattleUnitThrowOriginData{clock.msec, kSky, {0, 1, 1}}});
  }
  std::vector<int16_t> bomblets;
  // Picks by type, because the list may also hold the grenades themselves.
  for (const Unit& unit : fight->GetUnits().All()) {
    if (unit.record.Type == BattleUnitType::ClusterExplosiveGrenadeChild) bomblets.push_back(unit.ID());
  }
  ASSERT_EQ(bomblets.size(), 5u);
  Pass(1300);
  Send(*ann, BlowAt(bomblets[0], *bob));
  EXPECT_GT(clients[ann->actor].damage[bob->actor], 50);
}

// Shots, bites, bombs and projectiles hurt the named victim once, and all clients receive the same.
TEST_F(ServerUnitsTest, UnitsHurtWhomTheirOwnersClientHasHit) {
  // All six units use the same kind of request, whether they shoot or bite.
  for (const Streak id : {kTurret, kMovableTurret, kPursuer, kHelicopter, kFlameCopter, kDog}) {
    SCOPED_TRACE(static_cast<int>(id));
    fight.reset();
    Meet(1);
    ASSERT_TRUE(UseKillstreak(*ann, id));
    const Unit& unit = fight->GetUnits().All().front();
    // Both points are taken from what the server knows, one metre above the unit and 1.2 metres
    // above Bob's feet, so the origin and the hit agree with its own records.
    const Vec3 muzzle = *unit.record.Position + Vec3{0, 1, 0},
               point = bob->life->moveHistory.Place() + Vec3{0, 1.2f, 0};
    const BattleUnitShotRequest shot{.ShotOrigin = muzzle,
                                     .HitPoint = point,
                                     .ShotTarget = {bob->actor, ShotTargetType::PLAYER},
                                     .Timestamp = clock.msec,
                                     .UnitID = unit.ID()};
    Send(*ann, shot);
    const int lost = clients[ann->actor].damage[bob->actor];
    EXPECT_GT(lost, 0);
    EXPECT_EQ(lost, clients[bob->actor].damage[bob->actor]);
    // The loss that the clients were told must equal what is missing from Bob's vitals on the
    // server.
    EXPECT_EQ(lost, bob->FullVitals().Total() - bob->life->vitals.Total());
    EXPECT_EQ(ann->conduct.Fouls(), 0) << ToText(ann->conduct.LastFoul());
    // Repeats the shot ten times with the same timestamp. A few may still pass as jitter, so the
    // limit is three times the first loss: 60 for a weapon that took 20. The last must be refused
    // as too early.
    for (int again = 0; again < 10; ++again) Send(*ann, shot);
    EXPECT_LE(clients[ann->actor].damage[bob->actor], 3 * lost) << "no gun is that fast";
    EXPECT_EQ(ann->conduct.LastFoul(), backend::Verdict::TooEarly);
  }
}

// Ends the launcher while its projectile is in the air. The killstreak is over at once, but the
// projectile stays, can still kill, and the kill is credited to the killstreak.
TEST_F(ServerUnitsTest, BombsAndArtilleryOutliveWhatHasFiredThem) {
  for (const Streak id : {kBomber, kArtillery}) {
    fight.reset();
    Meet(10);
    ASSERT_TRUE(UseKillstreak(*ann, id));
    const Unit& launcher = fight->GetUnits().All().front();
    if (id == kBomber) {
      // The bomber needs two seconds of flight before it can claim to be above the harbor. The
      // artillery stands where it was put.
      Pass(2000);
      Send(*ann, BattleUnitMoveRequest{clock.msec, launcher.ID(), kAboveHarbor});
    }
    // The bomber has flown on, but its last moves are lost.
    const Vec3 start = *launcher.record.Position + Vec3{id == kBomber ? 19.f : 0, 0, 0};
    const Vec3 target{0, 0, -18};
    Send(*ann, SpecialShotAt(target, start, 4000, launcher.ID()));
    ASSERT_EQ(fight->GetUnits().All().size(), 2u) << ToText(ann->conduct.LastFoul());
    // This reference is used after the launcher has been removed, so the container of units must
    // keep references to the others valid when one is added or erased. A vector would not.
    const Unit& bomb = fight->GetUnits().All().back();
    EXPECT_TRUE(bomb.record.MoveSpeed && bomb.record.BlowRadius && bomb.record.Position);
    EXPECT_EQ(Sent<BattleUnitSpecialShotEvent>().at(0).UnitWhoMadeShot, launcher.ID());
    fight->GetUnits().End(launcher.ID(), DestroyReason::Timeout);
    EXPECT_THAT(ann->killstreaks, IsEmpty());
    Pass(4000);
    places[bob->actor] = target;
    // A blow hurts a named fighter only where the server knows him to be, so Bob's history must
    // have him at the target before the blow arrives.
    bob->life->moveHistory.Begin(target, 5, fight->Now());
    Send(*ann, BattleUnitBlowRequest{
                   .BlowPoint = target, .UnitID = bomb.ID(), .BlowTargets = {{bob->actor, ShotTargetType::PLAYER}}});
    EXPECT_FALSE(bob->life);
    const KillPlayerEvent kill = Sent<KillPlayerEvent>().at(0);
    EXPECT_EQ(std::tuple(kill.KillerType, kill.KillerDamageSourceDataBaseID), std::tuple(KillerType::BattleUnit, id));
  }
}

// For two seconds nothing arrives from the owner's client. Then the server receives all shots of that time at once.
TEST_F(ServerUnitsTest, AnInterruptedConnectionCostsNoBombs) {
  for (const Streak id : {kBomber, kArtillery}) {
    SCOPED_TRACE(id);
    fight.reset();
    Meet(10);
    ASSERT_TRUE(UseKillstreak(*ann, id));
    const auto& units = fight->GetUnits().All();
    const int16_t launcher = units.front().ID();
    if (id == kBomber) {
      Pass(2000);
      Send(*ann, BattleUnitMoveRequest{clock.msec, launcher, kAboveHarbor});
    }
    const Vec3 start = *units.front().record.Position, target{0, 0, -18};
    std::vector<BattleUnitSpecialShotRequest> shots;
    // Only the clock advances here, nothing is sent. When all eight shots go out together, the
    // first is 2000 ms old and the last 250 ms.
    for (int shot = 0; shot < 8; ++shot) {
      shots.push_back(SpecialShotAt(target, start, 4000, launcher));
      Pass(250);
    }
    for (const BattleUnitSpecialShotRequest& shot : shots) Send(*ann, shot);
    // One launcher and eight projectiles: no shot may be dropped for being late or for arriving
    // along with the others.
    ASSERT_EQ(units.size(), 1 + shots.size()) << ToText(ann->conduct.LastFoul());

    // New units are added at the end, so the one after the launcher comes from the oldest shot.
    const Unit& first = *std::next(units.begin());
    // Reads the landing from the last point of the path in the server's record, and waits for what
    // is left of the flight. Blowing sooner would be a foul.
    const auto landing = backend::BattleTime::Of(first.record.MoveVector3TimeTrajectory.back().Timestamp);
    Pass(landing.SignedMSecSince(clock));
    Send(*ann, BattleUnitBlowRequest{.BlowPoint = target, .UnitID = first.ID()});
    EXPECT_TRUE(LastAnswer<BattleUnitBlowResponse>().IsSuccessful);
    EXPECT_EQ(ann->conduct.Fouls(), 0) << ToText(ann->conduct.LastFoul());
  }
}

// Fires both rockets of the launcher. The second ends the killstreak on the server and on the
// clients and puts the main weapon back into Ann's hands, while the rocket itself flies on.
TEST_F(ServerUnitsTest, ALaunchersRoundsEndItsKillstreak) {
  Meet(20);
  ASSERT_TRUE(UseKillstreak(*ann, kRocketLauncher));
  const uint8_t slot = 7;
  Send(*ann, SwitchWeaponRequest{slot, clock.msec, true});
  ASSERT_TRUE(LastAnswer<SwitchWeaponResponse>().IsSuccessful);
  Send(*ann, SwitchWeaponRequest{kMainSlot, clock.msec});
  EXPECT_FALSE(LastAnswer<SwitchWeaponResponse>().IsSuccessful) << "only its end puts it away";
  // Aims three metres to the side of Bob. The flight is counted at 25 ms per metre plus 200 ms, so
  // about 20.3 metres take roughly 0.7 seconds.
  const auto fire = [&] {
    const Vec3 muzzle = kSky + Vec3{0, 1.5f, 0}, point = bob->life->moveHistory.Place() + Vec3{3, 0, 0};
    const int flight = static_cast<int>(Distance(muzzle, point) * 25) + 200;
    Send(*ann, SpecialShotRequest{
                   .Rotation = PackedAngles(),
                   .Trajectory = std::vector<Vector3Time>{{muzzle, clock.msec}, {point, clock.After(flight).msec}},
                   .Normal = point - muzzle,
                   .WhenShotMadeTimestamp = clock.msec,
                   .WpnSlotIndex = slot,
                   .KillstreakID = kRocketLauncher});
  };
  for (int rocket = 0; rocket < 2; ++rocket) {
    // Leaves time for drawing the launcher and between two shots, so that neither rocket is too
    // early.
    Pass(1600);
    fire();
    ASSERT_EQ(Sent<SpecialShotEvent>().size(), rocket + 1u) << ToText(ann->conduct.LastFoul());
    const Unit& unit = fight->GetUnits().All().back();
    EXPECT_TRUE(unit.record.BlowNormal && unit.record.BlowRadius && unit.record.Position && unit.record.Rotation);
    // The minus sign says that the weapon belongs to a killstreak. After the second rocket nothing
    // is left to reload.
    if (rocket == 0) Send(*ann, ReloadWeaponRequest{-kRocketLauncher, clock.msec}), Pass(2000);
  }
  EXPECT_THAT(ann->killstreaks, IsEmpty());
  EXPECT_THAT(clients[bob->actor].killstreaks, IsEmpty());
  EXPECT_EQ(ann->life->arsenal.InHand().Slot(), kMainSlot);
  // The launcher is already gone at this point, so this request comes too late. It must not count
  // as a foul.
  fire();
  EXPECT_EQ(ann->conduct.Fouls(), 0) << "his client may not know yet that it is gone";
  // Longer than the flight of about 0.7 seconds, so the rocket has arrived when it blows.
  Pass(1000);
  Send(*ann, BlowAt(fight->GetUnits().All().back().ID(), *bob));
  EXPECT_GT(clients[bob->actor].damage[bob->actor], 0) << "the last rocket has flown on";
}

// The server accepts the explosion of a launched grenade as soon as it hits a fighter. It accepts the explosion of a
// homing rocket at any point of its path, even if the rocket's last moves are lost.
TEST_F(ServerUnitsTest, EveryLauncherFiresWhatIsItsOwn) {
  // The number of an ordinary weapon, and the same as kEnergyShield. Weapons and killstreaks are
  // numbered separately, which is why the sign of LauncherID matters below.
  constexpr int kToad = 220;
  // The first entry spells out the types of the tuple, and the others are converted to them.
  for (const auto& [id, slot, type] : {std::tuple<int, uint8_t, BattleUnitType>{kToad, 0, BattleUnitType::Grenade},
                                       {kSnowLauncher, 7, BattleUnitType::Grenade},
                                       {kFlameLauncher, 7, BattleUnitType::Grenade},
                                       {kCannon, 7, BattleUnitType::Grenade},
                                       {kParrot, 7, BattleUnitType::RocketHoming}}) {
    SCOPED_TRACE(id);
    fight.reset();
    Meet(6);
    // The ordinary weapon is handed over and sits in slot 0. The others are lent by their
    // killstreak in slot 7.
    if (id == kToad) {
      ASSERT_TRUE(fight->GetDroppedWeapons().Give(*ann, *GearBuilder::WeaponOf(id)));
    } else {
      ASSERT_TRUE(UseKillstreak(*ann, id));
    }
    Send(*ann, SwitchWeaponRequest{slot, clock.msec, true});
    Pass(1600);
    const Vec3 muzzle = kSky + Vec3{0, 1.5f, 0};
    SpecialShotRequest shot{.WhenShotMadeTimestamp = clock.msec, .WpnSlotIndex = slot};
    if (id != kToad) shot.KillstreakID = id;
    // A launched grenade is described by where and which way it was thrown, a homing rocket by its
    // origin and rotation.
    if (type == BattleUnitType::Grenade) {
      shot.ThrowOriginData = BattleUnitThrowOriginData{clock.msec, muzzle, Vec3::Forward()};
    } else {
      shot.ShotOrigin = muzzle;
      shot.Rotation = PackedAngles();
    }
    Send(*ann, shot);
    ASSERT_EQ(fight->GetUnits().All().size(), 1u) << ToText(ann->conduct.LastFoul());
    const Unit& unit = fight->GetUnits().All().back();
    EXPECT_EQ(unit.record.Type, type);
    Pass(400);
    if (type == BattleUnitType::RocketHoming) {
      // The rocket reports a single metre of its way, but then blows at Bob, six metres off.
      Send(*ann, BattleUnitMoveRequest{clock.msec, unit.ID(), muzzle + Vec3{0, 0, 1}});
    }
    // Copied before the blow, since the unit may not outlive it.
    const std::optional<int> grenade = unit.record.GrenadeID;
    bob->life->vitals = {1, 0};
    Send(*ann, BlowAt(unit.ID(), *bob));
    ASSERT_FALSE(bob->life);
    const KillPlayerEvent kill = Sent<KillPlayerEvent>().back();
    EXPECT_EQ(kill.KillerDamageSourceDataBaseID, grenade.value_or(id)) << "quests count the grenade";
    // The sign tells weapon from killstreak: 220 for the ordinary launcher, -320 for the snow
    // launcher. The parrot's rocket carries no grenade, so its kill names 240 as the source and no
    // launcher.
    EXPECT_EQ(kill.LauncherID, grenade ? std::optional(id == kToad ? id : -id) : std::nullopt);
    EXPECT_EQ(ann->conduct.Fouls(), 0) << ToText(ann->conduct.LastFoul());
  }
}

// With the rocket launcher in hand, an ordinary shot that claims a hit on Bob must do no damage.
TEST_F(ServerUnitsTest, ARocketIsNoBullet) {
  Meet(20);
  ASSERT_TRUE(UseKillstreak(*ann, kRocketLauncher));
  Send(*ann, SwitchWeaponRequest{7, clock.msec, true});
  Pass(1600);
  Send(*ann, HonestShot(*ann, *bob));
  EXPECT_EQ(clients[bob->actor].damage[bob->actor], 0);
}

// The suit brings a health of 400, and finishing the killstreak puts back the usual vitals of 100
// and 35.
TEST_F(ServerUnitsTest, AJuggernautHasHisOwnHealthAndLosesItWithTheSuit) {
  Meet(10);
  ASSERT_TRUE(UseKillstreak(*ann, kJuggernaut));
  Pass(50);
  const UpdatePlayerHealthEvent health = Sent<UpdatePlayerHealthEvent>().at(0);
  EXPECT_EQ(std::tuple(health.Health, health.MaxHealth, health.MaxEnergy), std::tuple(400, 400, 400));
  Send(*ann, FinishKillstreakRequest{kJuggernaut});
  EXPECT_TRUE(LastAnswer<FinishKillstreakResponse>().IsSuccessful);
  // The extra parentheses keep the macro from taking the comma between the braces as the start of
  // another argument.
  EXPECT_EQ(ann->life->vitals, (backend::Vitals{100, 35}));
  EXPECT_THAT(clients[bob->actor].killstreaks, IsEmpty());
}

// The limit is counted for each team: a third dog is refused to one side while the other still
// gets its first. A fighter who leaves frees his place.
TEST_F(ServerUnitsTest, ATeamHasOnlySoManyOfAKindAndAFighterOnlyWhatGoesTogether) {
  Meet(10);
  Fighter &cid = Join(BattleTeam::Swat, kSky + Vec3{5, 0, 0}), &dan = Join(BattleTeam::Swat, kSky + Vec3{8, 0, 0});
  // Newcomers must be alive before they can launch anything.
  Revive({&cid, &dan});
  EXPECT_TRUE(UseKillstreak(*ann, kDog));
  EXPECT_TRUE(UseKillstreak(cid, kDog));
  EXPECT_FALSE(UseKillstreak(dan, kDog)) << "two dogs a team";
  EXPECT_TRUE(UseKillstreak(*bob, kDog)) << "the others have theirs";
  fight->Retire(cid);
  EXPECT_TRUE(UseKillstreak(dan, kDog));

  EXPECT_TRUE(UseKillstreak(*ann, kRadar));
  EXPECT_FALSE(UseKillstreak(*ann, kRadar)) << "it cools down";
  EXPECT_TRUE(UseKillstreak(*ann, kJuggernaut));
  EXPECT_FALSE(UseKillstreak(*ann, kTurret)) << "his hands are full";
  // Done step by step instead of with UseKillstreak, because the points must be spent between the
  // gift and the launch.
  GiveKillstreak(*bob, kTurret);
  bob->ledger.killstreakPointsSpent = 1;
  Send(*bob, LaunchKillstreakRequest{0});
  EXPECT_FALSE(LastAnswer<LaunchKillstreakResponse>().IsSuccessful) << "he cannot pay for it";
}

// Builds the state for a client that joins now, and looks in it for units, active killstreaks,
// weapons on the ground and weapons that were picked up.
TEST_F(ServerUnitsTest, ALatecomerIsToldWhatThereIs) {
  Meet(10);
  ASSERT_TRUE(UseKillstreak(*ann, kTurret));
  Throw(*bob, kSmoke);
  ASSERT_TRUE(fight->GetDroppedWeapons().Give(*ann, *GearBuilder::WeaponOf(kBoar)));
  Send(*bob, DropWeaponRequest{.SlotIndex = kPistolSlot});
  EXPECT_TRUE(LastAnswer<DropWeaponResponse>().IsSuccessful);
  GameStateRequestEvent state;
  fight->FillState(state, nullptr);
  // The turret and the smoke grenade.
  EXPECT_EQ(state.BattleUnits.size(), 2u);
  const auto active = state.PlayersActivatedKillstreaksData.Get<std::map<int, Dictionary>>(ann->actor);
  // The end of the turret, 45 seconds from now, is expected on the server's clock and not in the
  // time of the fight.
  EXPECT_EQ(active.at(kTurret).Get<int>(20), fight->OnServersClock(fight->Now() + 45'000));
  const DroppedPickedWeaponsStateEvent weapons = fight->GetDroppedWeapons().State();
  // This is Bob's pistol. Giving Ann the other weapon leaves nothing of hers on the ground.
  EXPECT_EQ(weapons.DroppedWeaponsData.Size(), 1u);
  const auto picked = weapons.PickedWeaponsData.Get<Dictionary>(ann->actor).Get<Dictionary>(kMainSlot);
  EXPECT_EQ(LooseWeaponDC::From(picked).WeaponID, kBoar);
}

// One weapon goes from Ann to Bob with the rounds that were in it. One shot has left 29 of 30
// loaded, and the 120 in reserve move along.
TEST_F(ServerUnitsTest, WeaponsAreDroppedAndPickedUpWithTheirRounds) {
  Meet(3);
  Send(*ann, HonestShot(*ann, *bob));
  Send(*ann, DropWeaponRequest{.SlotIndex = kMainSlot});
  const auto drop = ReadRecord<DroppedWeaponDC>(LastAnswer<DropWeaponResponse>().DropData);
  EXPECT_EQ(std::tuple(drop.WpnID, ann->life->arsenal.InHand().Slot()), std::tuple(kBadger, kPistolSlot));
  Send(*ann, DropWeaponRequest{.SlotIndex = kBladeSlot});
  EXPECT_FALSE(LastAnswer<DropWeaponResponse>().IsSuccessful);

  // Bob must hold a different weapon. If he held the same kind, he would add the rounds to his own
  // and drop nothing.
  fight->GetDroppedWeapons().Give(*bob, *backend::GearBuilder::WeaponOf(kBoar));
  Send(*bob, PickDroppedWeaponRequest{.DropID = drop.DropID});
  const auto pick = LastAnswer<PickDroppedWeaponResponse>();
  EXPECT_EQ(std::tuple(pick.LoadedAmmo, pick.ReservedAmmo), std::tuple(29, 120));
  // The first event is Ann's drop, so the one at index 1 is what Bob gave up for it.
  EXPECT_TRUE(Sent<DropWeaponEvent>().at(1).IsDroppedDueToWeaponReplacing) << "his own lies there now";
  Send(*ann, PickDroppedWeaponRequest{.DropID = drop.DropID});
  EXPECT_FALSE(LastAnswer<PickDroppedWeaponResponse>().IsSuccessful) << "it is gone";

  fight->Kill(*ann, {});
  // Emptied so that the check below sees only what the next request brings.
  answers.clear();
  Send(*ann,
       PickDroppedWeaponRequest{.DropID = ReadRecord<DroppedWeaponDC>(Sent<DropWeaponEvent>().at(1).DropData).DropID});
  EXPECT_TRUE(answers.empty()) << "a refusal would take from his map what still lies there";
}

// A manipulated client can choose a kit with a single weapon. A fighter without any weapon would crash the server.
TEST_F(ServerUnitsTest, TheOnlyWeaponIsKeptWhileAKillstreakLendsAnother) {
  Meet(3);
  // Leaves just the main weapon. The launcher that the killstreak lends does not count as a second
  // one, so dropping the main weapon is refused.
  for (const uint8_t slot : {kPistolSlot, kBladeSlot}) ann->life->arsenal.Remove(slot, fight->Now());
  ASSERT_TRUE(UseKillstreak(*ann, kRocketLauncher));
  Send(*ann, DropWeaponRequest{.SlotIndex = kMainSlot});
  EXPECT_FALSE(LastAnswer<DropWeaponResponse>().IsSuccessful);
  Send(*ann, FinishKillstreakRequest{kRocketLauncher});
  EXPECT_EQ(ann->life->arsenal.Weapons().size(), 1u);
}

// The dropped weapon brings 4 + 20 = 24 rounds, and 60 in reserve become 84. The limit includes
// what is loaded: with 7 loaded and 10 below the limit in reserve there is room for 3 more, which
// leaves the reserve 7 below it.
TEST_F(ServerUnitsTest, AWeaponLikeTheHeldOneAddsItsRoundsUpToTheLimit) {
  Meet(3);
  const int most = bob->life->arsenal.InHand().stats.sent.MaxReservedAmmo;
  for (const auto& [before, after] : {std::pair(60, 84), std::pair(most - 10, most - 7)}) {
    bob->life->arsenal.SetRounds(kBadger, 7, before);
    ann->life->arsenal.SetRounds(kBadger, 4, 20);
    Send(*ann, DropWeaponRequest{.SlotIndex = kMainSlot});
    const auto drop = ReadRecord<DroppedWeaponDC>(LastAnswer<DropWeaponResponse>().DropData);
    Send(*bob, PickDroppedWeaponRequest{.DropID = drop.DropID});
    const auto pick = LastAnswer<PickDroppedWeaponResponse>();
    EXPECT_EQ(std::tuple(pick.LoadedAmmo, pick.ReservedAmmo), std::tuple(7, after));
    EXPECT_EQ(bob->life->arsenal.InHand().reserve, after);
    // Nothing stays on the ground, even if some of the rounds did not fit.
    EXPECT_TRUE(fight->GetDroppedWeapons().ToDictionary().Empty());
    // Ann needs a weapon of this kind again for the second pair, since both pairs are played in
    // the same fight.
    fight->GetDroppedWeapons().Give(*ann, bob->life->arsenal.InHand().stats);
  }
}

TEST_F(ServerUnitsTest, SuppliesAreForWhoeverComesFirst) {
  using backend::Supplies;
  Meet(3);
  auto& supplies = fight->GetSupplies();
  // Wounds Ann, so that her full vitals further down can only come from the medicine.
  ann->life->vitals.health = 10;
  const int16_t medicine = supplies.AddProvision(Supplies::Provision::HealthAndArmor, kSky);
  Send(*ann, PickProvisionBattleUnitRequest{{.UnitID = medicine}});
  Send(*bob, PickProvisionBattleUnitRequest{{.UnitID = medicine}});
  EXPECT_FALSE(LastAnswer<PickProvisionBattleUnitResponse>().IsSuccessful);
  EXPECT_EQ(ann->life->vitals, ann->FullVitals());

  Send(*ann, HonestShot(*ann, *bob));
  Send(*ann, PickProvisionBattleUnitRequest{{.UnitID = supplies.AddProvision(Supplies::Provision::Ammo, kSky)}});
  // One round has been fired and one comes back, but into the reserve: 29 and 121 make the same
  // 150 as 30 and 120 did.
  EXPECT_EQ(ann->life->arsenal.InHand().reserve, 121);

  const int16_t turret = supplies.AddCase(Supplies::Content::Killstreak, kTurret, kSky);
  Send(*ann, TakeSupplyCaseBattleUnitDropRequest{{.UnitID = turret}});
  EXPECT_EQ(Sent<SetTempKillstreakEvent>().at(0).ActorID, ann->actor);
  // 255 is the slot of killstreaks that were gifts, and it goes into both the launch and the
  // activation.
  Send(*ann, LaunchKillstreakRequest{255});
  Send(*ann, ActivateKillstreakRequest{255});
  EXPECT_EQ(fight->GetUnits().All().back().record.Type, BattleUnitType::Turret);
  // A weapon that does not exist gets no case, and 0 comes back instead of a unit's number.
  EXPECT_EQ(supplies.AddCase(Supplies::Content::Weapon, 9999, kSky), 0);
  const int16_t boar = supplies.AddCase(Supplies::Content::Weapon, kBoar, kSky);
  Send(*ann, TakeSupplyCaseBattleUnitDropRequest{{.UnitID = boar}});
  EXPECT_EQ(ann->life->arsenal.InSlot(kMainSlot)->stats.sent.WeaponID, kBoar);
  EXPECT_THAT(clients[ann->actor].units, testing::SizeIs(1)) << "the turret";
}

// The second killstreak must wait, because all killstreaks that are gifts use the same slot.
TEST_F(ServerUnitsTest, ASecondGiftWaitsWhileTheFirstIsLaunched) {
  Meet(3);
  // Counts afresh at each call, so the same expression shows the state before and after the
  // activation.
  const auto given = [this] { return Sent<SetTempKillstreakEvent>().size(); };
  fight->GetKillstreaks().Give(*ann, kTurret);
  Send(*ann, LaunchKillstreakRequest{255});
  fight->GetKillstreaks().Give(*ann, kShield);
  EXPECT_EQ(given(), 1u);
  // Activating the first gift frees the slot, and the second is announced then, without another
  // call to Give.
  Send(*ann, ActivateKillstreakRequest{255});
  EXPECT_EQ(fight->GetUnits().All().back().record.Type, BattleUnitType::Turret);
  EXPECT_EQ(given(), 2u);
}

// Being handed a weapon breaks off the stroke that was under way. The next one, 400 ms after the
// first, must not be judged as if that were still going on.
TEST_F(ServerUnitsTest, WhoIsHandedAWeaponInTheMidstOfAStrokeMayBeginAnother) {
  Meet(3);
  Send(*ann, LaunchColdWeaponRequest{.IsQuickShot = true});
  Pass(200);
  fight->GetDroppedWeapons().Give(*ann, backend::GearBuilder::WeaponOf(kBoar).value());
  Pass(200);
  Send(*ann, LaunchColdWeaponRequest{.IsQuickShot = true});
  EXPECT_EQ(ann->conduct.Fouls(), 0);
}

// The grenade is drawn while Ann lives, and her throw arrives after her death. It is accepted all
// the same, and nothing is charged to her account.
TEST_F(ServerUnitsTest, AGrenadeThatHeHasFoundCostsNothingEvenAsHeFalls) {
  Meet(3);
  fight->GetProjectiles().GiveGrenade(*ann, kFrag);
  Send(*ann, LaunchGrenadeBattleUnitRequest{0});
  // Must be read before the kill, because a dead fighter has no life to ask for a place.
  const Vec3 hand = ann->life->moveHistory.Place() + Vec3{0, 1.5f, 0};
  fight->Kill(*ann, {.attacker = bob->actor, .type = KillerType::Weapon});
  Send(*ann, ThrowGrenadeBattleUnitThrowTrajectoryRequest{kFrag, 0, {clock.msec, hand, Vec3::Forward()}});
  EXPECT_TRUE(LastAnswer<ThrowGrenadeBattleUnitThrowTrajectoryResponse>().IsSuccessful);
  EXPECT_THAT(ann->ledger.used.grenades, testing::IsEmpty());
}

// Runs the console's commands by their text. Each serves both fighters, so three provisions for
// each make six units.
TEST_F(ServerUnitsTest, TestersGetWhatTheyWishFor) {
  Meet(6);
  const auto& units = fight->GetUnits().All();
  for (const auto& [wish, count] :
       {std::pair("Place provisions", 3), std::pair("Drop supply cases", 2), std::pair("Place death area", 1)}) {
    // Clears the field, so that each wish is counted by itself.
    fight->GetUnits().RemoveAll();
    backend::BattleServerConsole::Run(wish, *fight);
    EXPECT_EQ(std::ssize(units), 2 * count) << wish << " for each player";
  }
  backend::BattleServerConsole::Run("Give killstreak points", *fight);
  EXPECT_TRUE(ann->ledger.KillstreakPoints() >= 1000);
  backend::BattleServerConsole::Run("Killstreak = Dog", *fight);
  EXPECT_EQ(ann->gift.value().sent.ID, kDog);
  backend::BattleServerConsole::Run("Grenade = Smoke", *fight);
  EXPECT_EQ(Sent<PickGrenadeEvent>().size(), 2u);
}

// The area belongs to Bob's team and leaves Ann alone. A request to enter it is checked against
// where the server knows the fighter to be, and clearing the units does not remove the area.
TEST_F(ServerUnitsTest, ADeathAreaKillsItsTeamAndOutlastsARound) {
  Meet(3);
  const int16_t area = fight->GetUnits().AddDeathArea({kSky, Vec3::One()}, BattleTeam::Terror);
  fight->GetUnits().RemoveAll();
  Send(*ann, EnterDeathAreaRequest{{.UnitID = area}});
  EXPECT_TRUE(ann->life) << "it is for the others";
  Send(*bob, EnterDeathAreaRequest{{.UnitID = area}});
  EXPECT_TRUE(bob->life) << "he stands outside";
  // Puts Bob inside for the server, after which the same request as before kills him.
  bob->life->moveHistory.Begin(kSky, 5, fight->Now());
  Send(*bob, EnterDeathAreaRequest{{.UnitID = area}});
  EXPECT_FALSE(bob->life);
  // Brings Bob back to life inside the area. This time he dies without any request from his
  // client, so silence does not protect him.
  places[bob->actor] = kSky;
  Revive({bob});
  EXPECT_FALSE(bob->life) << "his client says nothing, and he stays";

  Open();
  const Unit& sea = fight->GetUnits().All().front();
  EXPECT_EQ(sea.record.Type, BattleUnitType::DeathArea);
  EXPECT_TRUE(sea.record.Bounds->Contains({0, -2.5f, -29}));
}

// A bot's units are run by the client that the bot is handed to. When it passes from Ann to Bob,
// the turret ends, the dog goes along, and Ann may no longer move the dog.
TEST_F(ServerUnitsTest, ABotsUnitsGoWithItOrEndWhenItChangesHands) {
  Meet(10);
  Fighter& bot = fight->Add(9, backend::Bots::Make({.actor = 9}), BattleTeam::Swat);
  fight->HandOver(bot, ann->actor);
  Revive({&bot});
  ASSERT_TRUE(UseKillstreak(bot, kTurret));
  EXPECT_EQ(LastAnswer<ActivateKillstreakResponse>().BotActorID, 9);
  ASSERT_TRUE(UseKillstreak(bot, kDog));
  fight->HandOver(bot, bob->actor);
  ASSERT_EQ(fight->GetUnits().All().size(), 1u);
  EXPECT_EQ(fight->GetUnits().All().front().record.Type, BattleUnitType::Dog);
  Send(*ann, BattleUnitMoveRequest{.UnitID = fight->GetUnits().All().front().ID(), .Position = kSky});
  EXPECT_EQ(ann->conduct.LastFoul(), backend::Verdict::NotHis);
}

// Cheating with units does no damage. Each attempt counts as one foul, and is refused if the client waits for a
// response.
TEST_F(ServerUnitsTest, CheatsWithUnitsAreRefused) {
  using backend::Verdict;
  // Captured by reference in one of the entries below, which works because all of them run before
  // this function returns.
  const Vec3 nowhere(std::numeric_limits<float>::quiet_NaN(), 0, 0);
  const struct {
    const char* name;
    Verdict foul;
    // Gets the test as an argument and asks it for Ann and Bob when it runs, since each round has
    // a new fight. All steps before the forbidden one must be honest, because exactly one foul is
    // expected.
    std::function<void(ServerUnitsTest&)> act;
  } kCheats[] = {
      {"throws what he has not drawn", Verdict::NotInHand,
       [](ServerUnitsTest& test) {
         test.Send(*test.ann,
                   ThrowGrenadeBattleUnitThrowTrajectoryRequest{kFrag, 0, {test.clock.msec, kSky, Vec3::Up()}});
       }},
      {"throws from afar", Verdict::WrongOrigin,
       [](ServerUnitsTest& test) {
         test.fight->GetProjectiles().GiveGrenade(*test.ann, kFrag);
         test.Send(*test.ann, LaunchGrenadeBattleUnitRequest{0});
         // The grenade is properly drawn, so the only thing wrong is the origin: Bob's place, 20
         // metres from Ann's hand.
         const Vec3 far = test.bob->life->moveHistory.Place();
         test.Send(*test.ann,
                   ThrowGrenadeBattleUnitThrowTrajectoryRequest{kFrag, 0, {test.clock.msec, far, Vec3::Up()}});
       }},
      {"draws a grenade that he lacks", Verdict::NotInHand,
       [](ServerUnitsTest& test) { test.Send(*test.ann, LaunchGrenadeBattleUnitRequest{5}); }},
      {"blows at once", Verdict::TooEarly,
       [](ServerUnitsTest& test) {
         // Blows without waiting, where the honest case lets 2500 ms pass.
         const int16_t frag = test.Throw(*test.ann, kFrag)->ID();
         test.Send(*test.ann, test.BlowAt(frag, *test.bob));
       }},
      {"blows a mine that nobody has triggered", Verdict::TooEarly,
       [](ServerUnitsTest& test) {
         const int16_t mine = test.Throw(*test.ann, kMine)->ID();
         // Twice the honest waiting time, so what is lacking is the activation and not the time.
         test.Pass(3000);
         test.Send(*test.ann, test.BlowAt(mine, *test.bob));
       }},
      {"blows another's grenade", Verdict::NotHis,
       [](ServerUnitsTest& test) {
         const int16_t frag = test.Throw(*test.bob, kFrag)->ID();
         test.Pass(2500);
         test.Send(*test.ann, test.BlowAt(frag, *test.bob));
       }},
      {"blows far from the throw", Verdict::OutOfReach,
       [](ServerUnitsTest& test) {
         const int16_t charge = test.Throw(*test.ann, kCharge)->ID();
         // Moves Bob 90 metres away before BlowAt reads his place, so the blow lands far beyond
         // any throw.
         test.bob->life->moveHistory.Begin(kSky + Vec3{90, 0, 0}, 5, test.fight->Now());
         test.Send(*test.ann, test.BlowAt(charge, *test.bob));
       }},
      {"names somebody far from the blast", Verdict::NobodyThere,
       [](ServerUnitsTest& test) {
         const int16_t charge = test.Throw(*test.ann, kCharge)->ID();
         test.Pass(1000);
         BattleUnitBlowRequest blow = test.BlowAt(charge, *test.bob);
         // The blow is right in front of Ann, but the request still names Bob, 20 metres away.
         blow.BlowPoint = kSky + Vec3{0, 1, 1};
         test.Send(*test.ann, blow);
       }},
      {"throws one way and blows the other", Verdict::OutOfReach,
       [](ServerUnitsTest& test) {
         // Bob stands the other way along the z axis. The wait is long enough, so the direction
         // alone is at fault.
         const int16_t frag = test.Throw(*test.ann, kFrag, {0, 0, -1})->ID();
         test.Pass(2500);
         test.Send(*test.ann, test.BlowAt(frag, *test.bob));
       }},
      {"blows where it has not come yet", Verdict::OutOfReach,
       [](ServerUnitsTest& test) {
         const int16_t charge = test.Throw(*test.ann, kCharge)->ID();
         // The point would be reachable with time, but no time has passed since the throw.
         test.Send(*test.ann, test.BlowAt(charge, *test.bob));
       }},
      {"moves a fire to where somebody is", Verdict::OutOfReach,
       [](ServerUnitsTest& test) {
         const int16_t fire = test.Throw(*test.ann, kFire)->ID();
         test.Pass(2000);
         // An honest first burn, nine metres ahead, which settles where the fire is. The next one
         // claims to be at Bob, eleven metres farther.
         test.Send(*test.ann, BattleUnitBlowRequest{.BlowPoint = kSky + Vec3{0, 0, 9}, .UnitID = fire});
         test.Pass(500);
         test.Send(*test.ann, test.BlowAt(fire, *test.bob));
       }},
      {"blows up a turret that nobody has broken", Verdict::TooEarly,
       [](ServerUnitsTest& test) {
         test.UseKillstreak(*test.ann, kTurret);
         test.Send(*test.ann, test.BlowAt(test.fight->GetUnits().All().front().ID(), *test.bob));
       }},
      {"drives his turret", Verdict::TooFast,
       [](ServerUnitsTest& test) {
         test.UseKillstreak(*test.ann, kTurret);
         const Unit& turret = test.fight->GetUnits().All().front();
         // Even half a metre is too much for a turret that does not move.
         const Vec3 there = *turret.record.Position + Vec3{0.5f, 0, 0};
         test.Send(*test.ann, BattleUnitMoveRequest{test.clock.msec, turret.ID(), there});
       }},
      {"blows nowhere", Verdict::NotFinite,
       [&](ServerUnitsTest& test) {
         const int16_t charge = test.Throw(*test.ann, kCharge)->ID();
         test.Send(*test.ann, BattleUnitBlowRequest{.BlowPoint = nowhere, .UnitID = charge});
       }},
      {"shoots with a wall", Verdict::NotInHand,
       [](ServerUnitsTest& test) {
         test.UseKillstreak(*test.ann, kWall);
         const int16_t wall = test.fight->GetUnits().All().front().ID();
         // Leaves out the origin and the hit, because a wall has no gun whatever the points are.
         test.Send(*test.ann, BattleUnitShotRequest{.ShotTarget = {test.bob->actor, ShotTargetType::PLAYER},
                                                    .Timestamp = test.clock.msec,
                                                    .UnitID = wall});
       }},
      {"shoots from where his turret is not", Verdict::WrongOrigin,
       [](ServerUnitsTest& test) {
         test.UseKillstreak(*test.ann, kTurret);
         const int16_t turret = test.fight->GetUnits().All().front().ID();
         const Vec3 there = test.bob->life->moveHistory.Place() + Vec3{0, 1, 0};
         test.Send(*test.ann, BattleUnitShotRequest{.ShotOrigin = there,
                                                    .HitPoint = there,
                                                    .ShotTarget = {test.bob->actor, ShotTargetType::PLAYER},
                                                    .Timestamp = test.clock.msec,
                                                    .UnitID = turret});
       }},
      {"drives his car too fast", Verdict::TooFast,
       [](ServerUnitsTest& test) {
         test.UseKillstreak(*test.ann, kCar);
         const Unit& car = test.fight->GetUnits().All().front();
         const Vec3 start = *car.record.Position;
         test.Pass(100);
         // Half a metre in 100 ms is allowed. The next move has the same timestamp and claims 40
         // metres, so the car must stay where the first one put it.
         test.Send(*test.ann, BattleUnitMoveRequest{test.clock.msec, car.ID(), start + Vec3{0.5f, 0, 0}});
         test.Send(*test.ann, BattleUnitMoveRequest{test.clock.msec, car.ID(), start + Vec3{0, 0, 40}});
         EXPECT_LT(Distance(*car.record.Position, start), 1);
       }},
      {"lets a mine creep", Verdict::OutOfReach,
       [](ServerUnitsTest& test) {
         const int16_t mine = test.Throw(*test.ann, kMine)->ID();
         // Eight seconds and a proper activation do not let a mine reach a Bob who is 88 metres
         // away.
         test.Pass(8000);
         test.Send(*test.ann, BattleUnitActivateRequest{mine});
         test.bob->life->moveHistory.Begin(kSky + Vec3{88, 0, 0}, 5, test.fight->Now());
         test.Send(*test.ann, test.BlowAt(mine, *test.bob));
       }},
      {"flies his plane to where somebody is", Verdict::OutOfReach,
       [](ServerUnitsTest& test) {
         test.UseKillstreak(*test.ann, kPlane);
         const Unit& plane = test.fight->GetUnits().All().front();
         test.Pass(2000);
         test.Send(*test.ann, BattleUnitMoveRequest{test.clock.msec, plane.ID(), Vec3{0, 12, 30}});
         // The refused move must not have changed the record, and the plane is still more than 100
         // metres from there.
         EXPECT_GT(Distance(*plane.record.Position, {0, 12, 30}), 100);
       }},
      {"drops bombs that fly aside", Verdict::OutOfReach,
       [](ServerUnitsTest& test) {
         test.UseKillstreak(*test.ann, kBomber);
         const int16_t bomber = test.fight->GetUnits().All().front().ID();
         test.Pass(2000);
         test.Send(*test.ann, BattleUnitMoveRequest{test.clock.msec, bomber, kAboveHarbor});
         // The bomber is rightly above the harbor, but the target lies 40 metres off in x and 28
         // in z, almost 49 metres to the side.
         test.Send(*test.ann, test.SpecialShotAt({40, 0, 10}, kAboveHarbor, 4000, bomber));
       }},
      {"fires his artillery at a base", Verdict::OutOfReach,
       [](ServerUnitsTest& test) {
         test.UseKillstreak(*test.ann, kArtillery);
         const Unit& battery = test.fight->GetUnits().All().front();
         test.Send(*test.ann, test.SpecialShotAt({44, 0, 3}, *battery.record.Position, 8000, battery.ID()));
       }},
      {"fires rockets that are there at once", Verdict::TooEarly,
       [](ServerUnitsTest& test) {
         test.UseKillstreak(*test.ann, kArtillery);
         const Unit& battery = test.fight->GetUnits().All().front();
         // A flight of 0 ms, from the right place and to an allowed distance, so only the time is
         // wrong.
         test.Send(*test.ann, test.SpecialShotAt({0, 0, 0}, *battery.record.Position, 0, battery.ID()));
       }},
      {"activates what he has not launched", Verdict::NotInHand,
       [](ServerUnitsTest& test) { test.Send(*test.ann, ActivateKillstreakRequest{0}); }},
      {"picks up what lies elsewhere", Verdict::OutOfReach, [](ServerUnitsTest& test) {
         const int16_t there = test.fight->GetSupplies().AddProvision(backend::Supplies::Provision::Ammo, kSky * 0.5f);
         test.Send(*test.ann, PickProvisionBattleUnitRequest{{.UnitID = there}});
       }}};
  for (const auto& cheat : kCheats) {
    SCOPED_TRACE(cheat.name);
    fight.reset();
    Meet(20);
    cheat.act(*this);
    // One foul and no more: a single attempt must not be counted twice, and the steps that prepare
    // it must not count at all.
    EXPECT_EQ(std::tuple(ann->conduct.Fouls(), ann->conduct.LastFoul()), std::tuple(1, cheat.foul));
    ASSERT_TRUE(bob->life);
    EXPECT_EQ(bob->life->vitals, bob->FullVitals());
  }
}

// At 60 metres the pellets do not reach the turret. The shot is still counted as fired, is judged
// fair and hurts no fighter.
TEST_F(ServerUnitsTest, PelletsThatFallShortOfATurretAreNoFoul) {
  Meet(60);
  fight->GetDroppedWeapons().Give(*ann, backend::GearBuilder::WeaponOf(kBoar).value());
  ASSERT_TRUE(UseKillstreak(*bob, kTurret));
  Pass(3000);
  const Unit& turret = fight->GetUnits().All().front();
  Send(*ann, ShotAt(*ann, turret, *turret.record.Position + Vec3{0, 0.5f, 0}));
  EXPECT_EQ(ann->ledger.weapons[kBoar].shots, 1);
  EXPECT_EQ(ann->conduct.LastFoul(), backend::Verdict::Fair);
  // The parentheses are needed because of the comma between the template arguments, at which the
  // macro would split.
  EXPECT_EQ(clients[bob->actor].damage, (std::map<int, int>()));
}

// Sends each request with one value that is missing, of a wrong type or out of range.
TEST_F(ServerUnitsTest, NonsenseLeavesTheFightSound) {
  // Turns a typed request into the raw form with its table of parameters, where a value can be
  // replaced by one of another type.
  const auto sent = [](const auto& request) {
    return OperationRequest{static_cast<uint8_t>(request.Code), Encode(request)};
  };
  const float nan = std::numeric_limits<float>::quiet_NaN();
  // Nine values. The vector with 1e30 is finite, but its square is too large for a float, so it
  // gets past a plain check for finite numbers and turns infinite when a length is computed.
  const Value kNonsense[] = {nullptr,           "text",       std::numeric_limits<int64_t>::max(),
                             uint8_t{255},      int16_t{-1},  Vec3(nan, nan, nan),
                             Vec3(1e30f, 0, 0), Dictionary(), std::vector<int>(5000, 7)};
  const BattleUnitThrowOriginData origin{0, kSky, Vec3::Up()};
  const std::vector<Vector3Time> path{{kSky, 0}, {{}, 900}};
  // The first three create a unit, which then has the number used below. The parrot creates none,
  // so at first its requests name a unit that does not exist.
  for (const Streak id : {kCar, kTurret, kBomber, kParrot}) {
    const int16_t unit = 1;  // the first id of each fight
    const OperationRequest requests[] = {
        sent(BattleUnitMoveRequest{0, unit, kSky, PackedAngles()}),
        sent(BattleUnitShotRequest{.ShotOrigin = kSky, .ShotTarget = {2, ShotTargetType::PLAYER}, .UnitID = unit}),
        sent(BattleUnitSpecialShotRequest{.ShotOrigin = kSky, .MoveTrajectory = path, .UnitID = unit}),
        sent(BattleUnitBlowRequest{kSky, unit, {{2, ShotTargetType::PLAYER}}, origin}),
        sent(BattleUnitActivateRequest{unit}),
        sent(LaunchGrenadeBattleUnitRequest{0}),
        sent(ThrowGrenadeBattleUnitThrowTrajectoryRequest{kFrag, 0, origin}),
        sent(SpecialShotRequest{.ShotOrigin = kSky,
                                .Rotation = PackedAngles(),
                                .Trajectory = path,
                                .Normal = kSky,
                                .WpnSlotIndex = 7,
                                .ThrowOriginData = origin,
                                .KillstreakID = id}),
        sent(LaunchKillstreakRequest{0}),
        sent(ActivateKillstreakRequest{0, kSky, PackedAngles(), 1})};
    fight.reset();
    Meet(20);
    ASSERT_TRUE(UseKillstreak(*ann, id));
    for (const OperationRequest& honest : requests) {
      for (const auto& [key, value] : honest.parameters) {
        for (const Value& nonsense : kNonsense) {
          // Starts again from the honest request, so that each message has just one wrong value
          // and the others cannot hide its effect.
          OperationRequest request = honest;
          request.parameters.Set(key, nonsense);
          try {
            // Passes the raw request straight to the fight. Only WireError is caught, so any other
            // exception fails the test.
            fight->Serve(ann->clientActor, request);
          } catch (const WireError&) {  // the server ignores the message
          }
        }
      }
      // Lets the fight run on after each kind of request, so that a bad value which was stored
      // gets used.
      Pass(100);
    }
    EXPECT_EQ(clients[ann->actor].units, clients[bob->actor].units);
    // A position that is not a number or lies out of bounds must not have got into the history of
    // any unit.
    for (const Unit& left : fight->GetUnits().All())
      EXPECT_TRUE(backend::Referee::IsValidPosition(left.moveHistory.Place()));
    // value() throws if Bob is dead, which fails the test instead of reading an empty optional.
    EXPECT_EQ(bob->life.value().vitals, bob->FullVitals());
  }
}
