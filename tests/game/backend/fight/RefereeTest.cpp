/*
 * Plays requests against a server fight and checks what comes of them: the damage, the fouls
 * counted in `conduct` and the events sent back. One loop runs a table of cheats, while other
 * tests send late, bunched or held-back requests that must not count as fouls. Most tests start
 * with `Duel`, may place the fighters by restarting their `moveHistory`, then send requests and
 * let the clock pass, because a shot can be delayed and take effect in a later tick. The
 * `MapCollision` tests need no fight: they compare the server's map with the client's physics and
 * throw path.
 */
#include <ctime>

#include "backend/battle/kits/GearBuilder.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scenes.h"
#include "game/battle/weapons/TrajectoryUtils.h"
#include "tests/game/backend/fight/ServerFightTest.h"

using namespace engine;
using namespace battle;
using backend::Verdict;

namespace {

// A way to cheat: Ann fires at Bob, who stands ten metres before her. `shot` is valid until `prepare` changes the
// request or the scene.
struct Cheat {
  // Holds references to the fixture, the fighters and the test's local request. Passing it by
  // value still reaches those same objects, so what `prepare` changes is what the test sends
  // afterwards.
  struct Scene {
    ServerFightTest& test;
    backend::Fighter &ann, &bob;
    ShotRequest& shot;
  };
  const char* name;
  Verdict foul;  // Fair: the server ignores the request, but does not count a foul
  // Whether the final shot leads to a `ShotEvent`. This is independent of `foul`: a shot at an
  // ally is echoed without a foul, and one from an empty slot is a foul without an echo.
  bool isEchoed;
  // A plain function pointer, so the lambdas in the table cannot capture anything and must reach
  // the fight through the scene.
  void (*prepare)(Scene);
  int weapon = ServerFightTest::kBadger;
};

// Moves Bob to a lower level of the map, so that the ground under Ann is between them.
void PutGroundBetween(Cheat::Scene s) {
  // Ann's eye is at height 1.6 and the point aimed at on Bob is at -2.5 + 1.2 = -1.3, so the line
  // between them crosses the ground at height 0.
  s.ann.life->moveHistory.Begin({-41.4f, 0, -2.2f}, 6, 0);
  s.bob.life->moveHistory.Begin({-41.4f, -2.5f, -1.5f}, 6, 0);
  // The old shot was built for the places in the sky. It must be built again from the new ones, or
  // its origin and target would be wrong before any wall came into question.
  s.shot = s.test.HonestShot(s.ann, s.bob);
}

// Launches the blade first, because a stroke without a launch is a foul of its own (`NoStrike`),
// and then turns the prepared shot into the stroke.
void Strike(Cheat::Scene s) {
  s.test.Send(s.ann, LaunchColdWeaponRequest{});
  s.shot.WeaponSlotIndex = ServerFightTest::kBladeSlot;
  s.shot.ShotOrigin.reset();
}

// Sends a copy without targets, stamped with the present time. The prepared shot stays as it was
// and is sent later by the test itself.
void FireInTheAir(Cheat::Scene s) {
  ShotRequest miss = s.shot;
  miss.Targets.clear();
  miss.Timestamp = s.test.clock.msec;
  s.test.Send(s.ann, miss);
}

using enum Verdict;
using Stage = Cheat::Scene;
// Bob must be unhurt after each of these. Entries that are both `Fair` and echoed are shots that
// the others may see but that do no damage, such as a spray that ends before it reaches him.
const Cheat kCheats[] = {
    {"for another player", Fair, false, [](Stage s) { s.shot.BotActorID = s.bob.actor; }},
    {"as his own bot", Fair, false, [](Stage s) { s.shot.BotActorID = s.ann.actor; }},
    {"while dead", Fair, false, [](Stage s) { s.test.fight->Retire(s.ann); }},
    {"at an ally", Fair, true, [](Stage s) { s.bob.team = s.ann.team; }},
    {"at no number", NotFinite, false, [](Stage s) { s.shot.Position.x = NAN; }},
    {"with the holstered pistol", NotInHand, false,
     [](Stage s) { s.shot.WeaponSlotIndex = ServerFightTest::kPistolSlot; }},
    {"with an empty slot", NotInHand, false, [](Stage s) { s.shot.WeaponSlotIndex = 6; }},
    {"before it is drawn", Fair, false,
     [](Stage s) {
       // No time passes between the switch and the shot, so the pistol is already selected but not
       // yet ready.
       s.test.Send(s.ann, SwitchWeaponRequest{ServerFightTest::kPistolSlot, s.test.clock.msec});
       s.shot.WeaponSlotIndex = ServerFightTest::kPistolSlot;
     }},
    {"too fast", TooEarly, false, [](Stage s) { FireInTheAir(s), FireInTheAir(s); }},
    {"too fast, with what he had before his client heard of the new one", Fair, false,
     [](Stage s) {
       // Ann is given a gun with the same stats, so the three shots at one instant are the same
       // burst as in "too fast". Here the exchange 1500 ms earlier keeps it from counting as a
       // foul.
       s.test.fight->GetDroppedWeapons().Give(s.ann, s.ann.life->arsenal.InHand().stats);
       s.test.Pass(1500);
       FireInTheAir(s), FireInTheAir(s);
       // The shot was built before the clock moved on, so it needs a new stamp to belong to the
       // burst.
       s.shot.Timestamp = s.test.clock.msec;
     }},
    {"too fast, stamped ahead", TooEarly, false,
     [](Stage s) {
       FireInTheAir(s);
       // The clock itself stands still. A stamp five seconds ahead must not make up for the
       // interval that the gun needs between two shots.
       s.shot.Timestamp = s.test.clock.After(5000).msec;
     },
     ServerFightTest::kOsprey},
    {"while reloading", Fair, false,
     [](Stage s) {
       // One round is spent first, so that the magazine is not full when the reload is requested.
       FireInTheAir(s);
       s.test.Send(s.ann, ReloadWeaponRequest{ServerFightTest::kBadger, s.test.clock.msec});
       s.test.Pass(2000);
       s.shot.Timestamp = s.test.clock.msec;
     }},
    {"past the magazine", Fair, false,
     [](Stage s) {
       // Thirty rounds are fired 100 ms apart, which makes the test's own shot the thirty-first.
       for (int round = 0; round < 30; ++round, s.test.Pass(100)) FireInTheAir(s);
       s.shot.Timestamp = s.test.clock.msec;
     }},
    {"two hits of one bullet", TooManyTargets, true, [](Stage s) { s.shot.Targets.push_back(s.shot.Targets[0]); }},
    {"nine pellets", TooManyTargets, true, [](Stage s) { s.shot.Targets.push_back(s.shot.Targets[0]); },
     ServerFightTest::kBoar},
    {"one fighter twice in a spray", TooManyTargets, true, [](Stage s) { s.shot.Targets.push_back(s.shot.Targets[0]); },
     ServerFightTest::kSalamander},
    {"from elsewhere", WrongOrigin, true, [](Stage s) { s.shot.ShotOrigin->x += 2; }},
    {"from beside a corner behind which he stands", WrongOrigin, true, [](Stage s) { s.shot.ShotOrigin->x += 1.2f; }},
    {"beside him", NobodyThere, true, [](Stage s) { s.shot.Position.x += 1; }},
    {"where he was a second ago", NobodyThere, true,
     [](Stage s) {
       // Twenty steps of 50 ms make one second, in which Bob moves 20 * 0.25 = 5 metres aside. The
       // shot still aims at x = 0 but gets the present time.
       for (int step = 1; step <= 20; ++step, s.test.Pass(50)) {
         s.test.MoveTo(s.bob, ServerFightTest::kSky + Vec3{0.25f * step, 0, 10});
       }
       s.shot.Timestamp = s.test.clock.msec;
     }},
    {"pellets to the side", NobodyThere, true, [](Stage s) { s.shot.Position.x += 20; }, ServerFightTest::kBoar},
    {"a spray beyond its reach", Fair, true,
     [](Stage s) {
       // Bob is put one metre further away after the shot was built, so he stands at 11 metres
       // while the request still names the point at 10.
       s.bob.life->moveHistory.Begin(ServerFightTest::kSky + Vec3{0, 0, 11}, 6, 0);
     },
     ServerFightTest::kSalamander},
    {"through a wall", BehindWall, true, &PutGroundBetween},
    {"through a wall, without an origin", BehindWall, true,
     [](Stage s) { PutGroundBetween(s), s.shot.ShotOrigin.reset(); }},
    {"a spray through a wall", Fair, true, &PutGroundBetween, ServerFightTest::kSalamander},
    {"pellets through a wall", BehindWall, true, &PutGroundBetween, ServerFightTest::kBoar},
    {"a stroke without a launch", NoStrike, false,
     [](Stage s) { s.shot.WeaponSlotIndex = ServerFightTest::kBladeSlot; }},
    {"a stroke from afar", OutOfReach, true, &Strike},
    {"a stroke backwards", NobodyThere, true,
     [](Stage s) {
       // Bob is 1.8 metres behind Ann while the stroke still points forward. He is so close that
       // the direction decides and not the distance, hence `NobodyThere` instead of `OutOfReach`.
       s.bob.life->moveHistory.Begin(ServerFightTest::kSky - Vec3{0, 0, 1.8f}, 6, 0);
       Strike(s);
     }},
};

}  // namespace

TEST_F(ServerFightTest, NoCheatHurts) {
  for (const Cheat& cheat : kCheats) {
    SCOPED_TRACE(cheat.name);
    // `Join` opens a new fight when there is none, so every entry gets new fighters without
    // earlier fouls. The clock is not reset: it starts 5000 ms before its overflow, `Duel` takes
    // 4000 and the wait below 1500, so the first entry already crosses it.
    fight.reset();
    auto [ann, bob] = Duel(10, cheat.weapon);
    ShotRequest shot = HonestShot(ann, bob);
    cheat.prepare({*this, ann, bob, shot});
    // If the preparation were a foul itself, `LastFoul` below could not be put down to the shot
    // under test.
    ASSERT_EQ(ann.conduct.Fouls(), 0);
    // Drops the echoes of shots fired during the preparation, so that the count below concerns the
    // final one.
    sent.clear();
    Send(ann, shot);
    Pass(1500);  // shots that arrive too early are delayed
    EXPECT_EQ(bob.life->vitals, bob.FullVitals());
    EXPECT_EQ(EnumName(ann.conduct.LastFoul()), EnumName(cheat.foul));
    // The bool is compared as a number: exactly one event if the shot is echoed, otherwise none.
    EXPECT_EQ(Sent<ShotEvent>().size(), cheat.isEchoed);
  }
}

TEST_F(ServerFightTest, WhatLooksRoundACornerCanBeHit) {
  const backend::MapCollision& collision = backend::MapCollision::Of("Harbor");
  // Finds the edge of a container on the quay.
  const auto isFreeAt = [&](float z) { return collision.IsLineFree({5.5f, 1.6f, z}, {13, 1.6f, z}); };
  // The search needs one end with a free view and one without. The assertion checks this, since
  // the halving would otherwise end at a place that is no edge.
  float free = -17, hidden = -14.6f;
  ASSERT_TRUE(isFreeAt(free) && !isFreeAt(hidden));
  // Moves whichever bound the midpoint agrees with, so `free` stays visible and `hidden` stays
  // covered. Sixteen halvings shrink the 2.4 metres to about 0.04 mm, far less than the 2 mm that
  // the first case depends on.
  for (int halving = 0; halving < 16; ++halving) (isFreeAt((free + hidden) / 2) ? free : hidden) = (free + hidden) / 2;

  struct Case {
    int weapon;
    float line, body;  // metres from the container's edge to Ann and to Bob; positive: on the covered side
    bool hurts;
    bool areOfOneClient = false;  // the shooter's client also controls the target, and knows its latest position first
  };
  // A bullet may pass 2 mm behind the edge but not 5 cm. With pellets, Bob is hit if his middle is
  // 0.4 metres from the line; at 1.3 metres the hit counts only if one client controls both
  // fighters.
  for (const Case& one : {Case{kBadger, 0.002f, 0.3f, true},
                          {kBadger, 0.05f, 0.3f, false},
                          {kBoar, -0.1f, 0.3f, true},
                          {kBoar, -0.1f, 1.2f, false},
                          {kBoar, -0.1f, 1.2f, true, true}}) {
    fight.reset();
    auto [ann, bob] = Duel(10, one.weapon);
    ann.life->moveHistory.Begin({5.5f, 0, free + one.line}, 6, 0);
    bob.life->moveHistory.Begin({13, 0, free + one.body}, 6, 0);
    if (one.areOfOneClient) bob.clientActor = ann.clientActor;
    ShotRequest shot = HonestShot(ann, bob);
    // Turns the line parallel to the container's side, at Ann's own distance from the edge.
    // `HonestShot` would aim at Bob's middle, which is covered.
    shot.Position.z = free + one.line;
    Send(ann, shot);
    EXPECT_EQ(bob.life->vitals != bob.FullVitals(), one.hurts) << one.weapon << " " << one.line << " " << one.body;
    // A hit must come without a foul, and a refused shot must count as exactly one.
    EXPECT_EQ(ann.conduct.Fouls(), !one.hurts);
  }
}

TEST_F(ServerFightTest, ClaimedDamageIsIgnoredAndAHeadAtTheAnklesIsABody) {
  auto [ann, bob] = Duel(10);
  ShotRequest shot = HonestShot(ann, bob, PlayerHitZone::HEAD);
  // The request claims a head, but the point is only 0.3 metres above Bob's feet.
  shot.Position.y = kSky.y + 0.3f;
  shot.Targets[0].HealthDamage = 999;
  Send(ann, shot);
  // 88 + 23 = 111, which is the full 135 less the 24 of one body hit, so neither the claimed zone
  // nor the claimed 999 has counted.
  EXPECT_EQ(bob.life->vitals, (backend::Vitals{88, 23}));
}

TEST_F(ServerFightTest, LateAndBunchedShotsAtWhereHeWasSeenAllCount) {
  auto [ann, bob] = Duel(10);
  std::vector<ShotRequest> shots;
  for (int step = 1; step <= 10; ++step, Pass(50)) {
    // Picks steps 1, 3 and 5. At step 5 the clock is at 200 ms and Bob at x = 1.28; the shot is
    // stamped 400 ms, which has passed when the loop ends at 500 ms.
    if (step % 2 == 1 && step < 7) {
      shots.push_back(HonestShot(ann, bob));
      shots.back().Timestamp = clock.After(200).msec;  // her client shows Bob 200 ms late
    }
    MoveTo(bob, kSky + Vec3{0.32f * step, 0, 10});
  }
  for (const ShotRequest& shot : shots) Send(ann, shot);
  Pass(300);
  // All three shots arrive at one moment, yet each must take its 24 points.
  EXPECT_EQ(std::tuple(bob.life->vitals.Total(), ann.conduct.Fouls()), std::tuple(135 - 3 * 24, 0));
}

TEST_F(ServerFightTest, ShotsThatWereSavedUpComeOneAfterTheOther) {
  auto [ann, bob] = Duel(10);
  const backend::BattleTime now = clock;
  // Counts down so that the stamps rise from 900 ms ago to now, in steps of 100 ms, although all
  // ten requests are sent at the same moment.
  for (int shot = 9; shot >= 0; --shot) {
    ShotRequest saved = HonestShot(ann, bob);
    saved.Timestamp = now.After(-100 * shot).msec;
    Send(ann, saved);
  }
  // Two hits at most may land at once. Bob dies of the sixth, since five take 120 of his 135
  // points; after 200 ms he must still live, and after 800 ms he must be dead.
  EXPECT_GE(bob.life->vitals.Total(), 135 - 2 * 24);
  Pass(200);
  EXPECT_TRUE(bob.life);
  Pass(600);
  EXPECT_FALSE(bob.life) << "none of them is lost";
  EXPECT_EQ(ann.conduct.Fouls(), 0);
}

TEST_F(ServerFightTest, TheNextShotCountsHoweverLongTheLastHasHung) {
  auto [ann, bob] = Duel(10, kBoar);
  const int interval = ann.life->arsenal.InHand().stats.sent.ShotInterval;
  Pass(2000);
  ShotRequest hung = HonestShot(ann, bob);
  Pass(interval);
  const ShotRequest next = HonestShot(ann, bob);
  // Both shots are sent 1500 ms after the first was fired. Their stamps are one interval apart but
  // their arrivals are not, and the server has to go by the former.
  Pass(1500 - interval);
  Send(ann, hung);
  Send(ann, next);
  Pass(interval);
  EXPECT_EQ(Sent<ShotEvent>().size(), 2u);
  EXPECT_EQ(ann.conduct.Fouls(), 0);
}

// A shot that the client fires before it knows of its new, slower gun is delayed until that gun is ready.
TEST_F(ServerFightTest, ShotsOfAQuickGunAreNoFoulBeforeItsOwnerHearsOfTheSlowOneInItsPlace) {
  auto [ann, bob] = Duel(10, kOsprey);
  fight->GetDroppedWeapons().Give(ann, ann.life->arsenal.InHand().stats);
  Pass(1900);
  Send(ann, HonestShot(ann, bob));
  Pass(50);
  // Follows the first shot by 50 ms, 1950 ms after the gun was handed over.
  Send(ann, HonestShot(ann, bob));
  Pass(2000);
  EXPECT_EQ(ann.conduct.Fouls(), 0);
}

TEST_F(ServerFightTest, AWeaponThatComesIntoTheHandIsDrawnFirst) {
  auto [ann, bob] = Duel(10, kOsprey);
  const backend::WeaponStats rifle = ann.life->arsenal.InHand().stats;
  Send(ann, HonestShot(ann, bob));
  // Bob's state after the first hit. The shot that follows the exchange must leave it unchanged
  // for 100 ms, while the new gun is being drawn.
  const backend::Vitals left = bob.life->vitals;
  fight->GetDroppedWeapons().Give(ann, rifle);
  Send(ann, HonestShot(ann, bob));
  Pass(100);
  EXPECT_EQ(bob.life->vitals, left);
  Pass(2000);
  Send(ann, HonestShot(ann, bob));
  Pass(100);
  // Bob may have died of the second hit, in which case `life` is empty. Both outcomes show that
  // the gun works again.
  ASSERT_FALSE(bob.life && bob.life->vitals == left);

  // Selecting the same weapon again does not shorten the time that its bolt needs after a shot.
  Revive({&bob});
  Send(ann, HonestShot(ann, bob));
  const int shots = static_cast<int>(Sent<ShotEvent>().size());
  Send(ann, SwitchWeaponRequest{ann.life->arsenal.InHand().Slot(), clock.msec});
  Pass(700);
  Send(ann, HonestShot(ann, bob));
  // The count was taken right after the first shot, so an echo of the second one would raise it.
  EXPECT_EQ(Sent<ShotEvent>().size(), shots);
}

TEST_F(ServerFightTest, NobodyFiresFromBehindTheWallBesideWhichHeStands) {
  const backend::MapCollision& collision = backend::MapCollision::Of("Harbor");
  int places = 0;
  for (int cell = 0; cell < 80 * 40; ++cell) {
    // Walks a grid of one-metre cells, with x from -40 to 39 and z from -20 to 19. Cell 85, for
    // example, gives x = 5 - 40 = -35 and z = 1 - 20 = -19.
    const Vec3 feet{cell % 80 - 40.f, 0, cell / 80 - 20.f}, eye = feet + Vec3{0, 1.6f, 0};
    for (const Vec3& way : {Vec3{1, 0, 0}, Vec3{-1, 0, 0}, Vec3{0, 0, 1}, Vec3{0, 0, -1}}) {
      // `aside` swaps x and z, which makes it perpendicular to `way` for these four directions.
      // Together with the middle line, the probes at 1.5 metres to both sides cover a width of 3
      // metres.
      const Vec3 behind = eye + way * 1.3f, aside{way.z * 1.5f, 0, way.x * 1.5f};
      // Whether there is a wall in this direction that is at least 3 metres wide and has open space behind it.
      const bool isWall = !collision.IsLineFree(eye, behind) && !collision.IsLineFree(eye + aside, behind + aside) &&
                          !collision.IsLineFree(eye - aside, behind - aside) &&
                          collision.IsLineFree(behind + way * 5, behind);
      if (!isWall || places == 5) continue;
      ++places;
      fight.reset();
      auto [ann, bob] = Duel(10);
      ann.life->moveHistory.Begin(feet, 6, 0);
      bob.life->moveHistory.Begin(feet + way * 6, 6, 0);
      ShotRequest shot = HonestShot(ann, bob);
      // Claims an origin beyond the wall, from which the way to Bob is free. The hit can therefore
      // be refused only because Ann cannot have fired from there.
      shot.ShotOrigin = behind;
      Send(ann, shot);
      EXPECT_EQ(bob.life->vitals, bob.FullVitals()) << feet.ToString();
    }
  }
  // Without this check the test would pass if the search found no wall at all.
  EXPECT_GT(places, 0);
}

// The middle of the machine is behind a corner, but a part of the machine is visible.
TEST_F(ServerFightTest, PelletsMeetWhateverIsSeenOfAMachine) {
  const backend::MapCollision& collision = backend::MapCollision::Of("Baths");
  backend::MoveHistory shooter, machine;
  shooter.Begin({10.05f, 0.05f, 4.35f}, 6, 0);
  machine.Begin({-1.78f, 2.45f, 15.46f}, 6, 0);
  const backend::WeaponStats boar = backend::GearBuilder::WeaponOf(kBoar).value();
  const backend::Referee::Shot shot{boar, shooter, collision, 0, 0, Vec3{9.92f, 1.65f, 4.42f}, {-6.60f, 3.22f, 19.19f}};
  // The two calls differ only in the last number: at 1.5 enough of the target shows beside the
  // corner, at 0.2 it is wholly hidden.
  EXPECT_EQ(backend::Referee::JudgeHit(shot, machine, 1.5f).verdict, Verdict::Fair);
  EXPECT_EQ(backend::Referee::JudgeHit(shot, machine, 0.2f).verdict, Verdict::BehindWall);
}

TEST_F(ServerFightTest, ABlastThroughAWallTakesTheServersNoTime) {
  const auto [ann, bob] = Duel(10, kBoar);
  ann.life->moveHistory.Begin({30, 0, -8}, 7, fight->Now());
  bob.life->moveHistory.Begin({36, 0, -8}, 7, fight->Now());
  // Moves both at 0.3 metres per 50 ms, or 6 m/s, so that their histories hold a trail of places
  // and not just the one from `Begin`.
  for (int step = 1; step <= 12; ++step, Pass(50)) {
    for (const Fighter* fighter : {&ann, &bob}) MoveTo(*fighter, fighter->life->moveHistory.Place() + Vec3{0, 0, 0.3f});
  }
  // If the request lacks the shot's origin, the server must test every recorded position of the shooter against every
  // one of the target. Even this must not take long.
  ShotRequest shot = HonestShot(ann, bob);
  shot.ShotOrigin.reset();
  const std::clock_t start = std::clock();
  Send(ann, shot);
  // A fifth of a second, taken with `std::clock` and thus meant as processor time, not as time in
  // the fight, whose clock stands still during `Send`.
  EXPECT_LT(std::clock() - start, CLOCKS_PER_SEC / 5);
  EXPECT_EQ(bob.life->vitals, bob.FullVitals());
}

TEST_F(ServerFightTest, NobodyWalksThroughAWallOrSinksIntoTheFloor) {
  auto [ann, bob] = Duel(10);
  // Reports a straight walk in equal steps of 50 ms and returns where the server has put Ann. The
  // step count sets the speed: 3.5 metres in 21 steps are about 3.3 m/s, one metre in 50 steps is
  // 0.4 m/s. The init capture makes `ann` an ordinary reference, as not all compilers let a lambda
  // capture a structured binding.
  const auto walk = [&, &ann = ann](const Vec3& from, const Vec3& to, int steps = 21) {
    ann.life->moveHistory.Begin(from, 7, fight->Now());
    for (int step = 1; step <= steps; ++step, Pass(50)) {
      MoveTo(ann, Lerp(from, to, static_cast<float>(step) / static_cast<float>(steps)));
    }
    return ann.life->moveHistory.Place();
  };
  // Nobody can run into the container on the quay, not even with a target beyond its end.
  EXPECT_LT(walk({5.5f, 0, -14.6f}, {9, 0, -14.6f}).x, 8);
  EXPECT_GT(ann.conduct.Fouls(), 0);
  // Slow steps do not lead into the container either, nor does running along its side.
  EXPECT_LT(walk({5.5f, 0, -14.6f}, {6.5f, 0, -14.6f}, 50).x, 6);
  EXPECT_LT(walk({5.5f, 0, -13.5f}, {6.2f, 0, -15.3f}, 60).x, 6);
  // The attempts on the container have earned fouls. They are wiped here, so that the run past it,
  // 7.5 metres at about 7 m/s, is judged alone.
  ann.conduct = {};
  const int fouls = ann.conduct.Fouls();
  EXPECT_NEAR(walk({5.5f, 0, -18.5f}, {13, 0, -18.5f}).x, 13, 0.1f);
  EXPECT_EQ(ann.conduct.Fouls(), fouls);
  // The client reports a descent to -1.95 on the spot, but the floor must hold Ann above -1.
  EXPECT_GT(walk({-41.4f, 0, -2.2f}, {-41.4f, -1.95f, -2.2f}).y, -1);
}

TEST_F(ServerFightTest, ALineThatHangsForSecondsCostsHitsButNeverThePlayer) {
  auto [ann, bob] = Duel(10, 200);
  std::vector<ShotRequest> shots;
  std::vector<Vec3> steps;
  for (int step = 1; step <= 80; ++step, Pass(53)) {
    steps.push_back(kSky + Vec3{-0.33f * step, 0, 0});
    shots.push_back(HonestShot(ann, bob));
    // Ann's moves have not reached the server yet, so `HonestShot` would take the eye from her old
    // place. The origin has to come from where her own client has her.
    shots.back().ShotOrigin = steps.back() + Vec3{0, 1.6f, 0};
    if (step > 70) shots.back().Targets.clear();
    MoveTo(bob, kSky + Vec3{0.3f * step, 0, 10});
  }
  // The clock stands still here: about 4.2 seconds of moves and shots arrive at once, while Bob's
  // moves came in time.
  for (size_t step = 0; step < steps.size(); ++step) {
    MoveTo(ann, steps[step]);
    Send(ann, shots[step]);
  }
  EXPECT_EQ(ann.conduct.Fouls(), 0);
  EXPECT_NEAR(ann.life->moveHistory.Place().x, steps.back().x, 0.01f);
}

TEST_F(ServerFightTest, NobodyMovesFasterThanHeCanButAnyoneComesBackAfterSilence) {
  auto [ann, bob] = Duel(10);
  // Reports places on a line from where the server has Ann now, 50 ms apart, whether or not it
  // accepts them.
  const auto run = [&, &ann = ann](Vec3 speed, int steps) {
    const Vec3 from = ann.life->moveHistory.Place();
    for (int step = 1; step <= steps; ++step) {
      Pass(50);
      MoveTo(ann, from + speed * (0.05f * step));
    }
  };
  run({7.4f, 0, 0}, 200);  // sprinting with the blade
  run({0, -29, 0}, 20);
  EXPECT_EQ(ann.conduct.Fouls(), 0);

  const Vec3 stood = ann.life->moveHistory.Place();
  Pass(5000);
  // Thirty metres in one move are accepted after five seconds of silence.
  MoveTo(ann, stood + Vec3{0, 0, 30});
  EXPECT_NEAR(ann.life->moveHistory.Place().z, 30, 0.01f);
  // Carries the number before that of the last move, so the server must treat it as older and not
  // pull Ann back to 29.
  Send(ann, MoveNewRequest{static_cast<uint8_t>(sequence - 1), MoveData::FromPose(stood + Vec3{0, 0, 29}, {}, 0, 100)});
  EXPECT_NEAR(ann.life->moveHistory.Place().z, 30, 0.01f) << "an overtaken move";

  // Ten moves on the spot end the silence, so that it no longer explains the jump that follows.
  run({}, 10);
  MoveTo(ann, ann.life->moveHistory.Place() + Vec3{0, 15, 0});
  EXPECT_EQ(std::tuple(ann.conduct.Fouls(), ann.conduct.IsCheating()), std::tuple(1, false));
  run({-15, 0, 0}, 100);
  // The client claims 15 m/s for five seconds, or 75 metres. The server must grant less than 60.
  EXPECT_LT(stood.x - ann.life->moveHistory.Place().x, 60);
  EXPECT_TRUE(ann.conduct.IsCheating());

  // Moves of Bob's previous life may still be in transit.
  fight->Kill(bob, {});
  Send(bob, SpawnRequest{});
  MoveTo(bob, kSky + Vec3{20, 0, 0});
  // z = 10 is where Bob spawned. The late move would have put him at z = 0, and it must be neither
  // followed nor counted against him.
  EXPECT_EQ(std::tuple(bob.life->moveHistory.Place().z, bob.conduct.Fouls()), std::tuple(10, 0));
}

TEST_F(ServerFightTest, AFloodOfMovesDoesNotHideWhereHeWasSeen) {
  auto [ann, bob] = Duel(10);
  ShotRequest seen = HonestShot(ann, bob);
  for (int millisecond = 1; millisecond <= 300; ++millisecond) {
    Pass(1);
    // Makes 1200 moves in 300 ms, at a true speed of 6 m/s. The shot below aims at where Bob was
    // before them, so a history cut to the latest few moves would have lost that place.
    for (int move = 0; move < 4; ++move) MoveTo(bob, kSky + Vec3{0.006f * millisecond, 0, 10});
  }
  seen.Timestamp = clock.msec;
  seen.Targets[0].HitZone = PlayerHitZone{0xf0};
  Send(ann, seen);
  EXPECT_EQ(ann.conduct.Fouls(), 0);
  EXPECT_EQ(Sent<ShotEvent>().at(0).Targets.at(0).HitZone, PlayerHitZone::BASE) << "nobody hears of a made-up zone";
}

TEST(MapCollision, StopWhatTheClientsRaysStop) {
  Scenes::Load("Harbor");
  const backend::MapCollision& collision = backend::MapCollision::Of("Harbor");
  const std::vector<AIPointDataContract>& points = MapPlaces::Of("Harbor")->BotPoints;
  Random::Seed(1);
  const auto anyEye = [&] {
    return points[Random::Range(0, static_cast<int>(points.size()))].Position + Vec3{0, Random::Range(0.3f, 1.8f), 0};
  };
  // `stricter` counts the lines that are free for the client but blocked on the server, which
  // would cost honest players their hits, so none is allowed. `kinder` counts the reverse, of
  // which a few are tolerated.
  int free = 0, stricter = 0, kinder = 0;
  for (int ray = 0; ray < 5000; ++ray) {
    const Vec3 from = anyEye(), to = anyEye();
    const bool isFreeThere = !Physics::Linecast(from, to, 1 | 1 << 6);
    free += isFreeThere;
    stricter += isFreeThere && !collision.IsLineFree(from, to);
    kinder += !isFreeThere && collision.IsLineFree(from, to);
  }
  // Makes sure that the sample holds plenty of both free and blocked lines, as the comparison
  // would otherwise prove little.
  EXPECT_THAT(free, testing::AllOf(testing::Gt(300), testing::Lt(4000)));
  EXPECT_EQ(stricter, 0);
  EXPECT_LT(kinder, 10);
}

// Server and client calculate the same path of a throw from the quay at the freighter's hull.
TEST(MapCollision, StopsWhatIsThrownAtAShip) {
  Scenes::Load("Harbor");
  const ThrowTrajectoryConfig config{
      .SimulationDurationMSec = 1500, .Velocity = 1.5f, .MoveSpeedScale = 1, .ReflectVectorGravityPercent = 0.5f};
  const Vec3 hand{-20, 1.5f, -24};
  const backend::MapCollision& collision = backend::MapCollision::Of("Harbor");
  const auto cast = [&](const Vec3& from, const Vec3& step) {
    return collision.FindBounce(from, step, ThrowFlight::kBallRadius);
  };
  const std::vector<Vec3> server = ThrowFlight::Simulate(hand, {0, 0, -1}, config, cast).places;
  const auto client = TrajectoryUtils::CalculateLikeOldGrenades({0, hand, {0, 0, -1}}, config).PointsData;
  // Must stop the test on failure, because the loop below uses the server's indices for the
  // client's points.
  ASSERT_EQ(client.size(), server.size());
  for (size_t i = 0; i < server.size(); ++i) EXPECT_LT(Distance(client[i].Position, server[i]), 0.01f) << i;
  // The throw starts at z = -24 and flies towards smaller z, so staying above -27.5 means that the
  // hull stopped it within 3.5 metres.
  EXPECT_GT(std::ranges::min(server, {}, &Vec3::z).z, -27.5f);
}
