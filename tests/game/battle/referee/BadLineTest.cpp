// Tests the real client with the real server's checks. On a slow, uneven connection that loses messages, nothing that a
// player does may count as cheating, and client and server must agree on all scores.

#include "tests/game/battle/bots/ClientBotBattleTest.h"

using namespace engine;

namespace {

// Shared by the three tests that need a bad line, so their results refer to the same conditions. A
// loss of 0.05 is one message in twenty.
constexpr NetworkFaults kBadLine{.delay = 0.075, .jitter = 0.025, .loss = 0.05};

// The parameter is the ID of the weapon that the local player carries, and also the random seed.
class BadLine : public ClientBattleTest, public testing::WithParamInterface<int> {
 protected:
  // Finds the room through the first other player, so somebody must have joined before the call.
  // The actor must be in the fight, because the result of the search is dereferenced unchecked.
  backend::Fighter& ServerFighterOf(uint8_t actor) const { return *RoomOf(*others[0]).GetFight().Find(actor); }

  // Presses random movement keys and fires at the enemy for a quarter of a second.
  void Brawl(Other& enemy) {
    // A key changes in 30% of the calls and is then pressed with a chance of 40%: 12% press it,
    // 18% release it, and otherwise it stays as it was. Movement therefore carries over from one
    // call to the next.
    for (const char* key : {"w", "a", "s", "d", "left shift", "space", "left ctrl"}) {
      if (Random::Value() < 0.3f) Devices::SimulateKey(key, Random::Value() < 0.4f);
    }
    // Relies on the upper bound of Range being exclusive, since the array has seven entries. "1"
    // fills three of them, so it is drawn in about 5% of the calls (0.12 * 3 / 7).
    if (Random::Value() < 0.12f) Press(std::array{"r", "1", "1", "1", "2", "3", "v"}[Random::Range(0, 7)]);
    HoldTrigger(Random::Value() < 0.7f);
    // The chest is looked up again for each look, so that the aim follows an enemy who walks. Ends
    // early if the local player dies.
    for (int look = 0; look < 5 && !Me().IsDead(); ++look) LookAt(ChestOf(BodyOf(enemy)));
  }
};

// Here the parameter is nothing but the random seed.
class MinuteOfBots : public ClientBotBattleTest, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(ClientBotBattleTest, MinuteOfBots, testing::Values(1, 2));

}  // namespace

TEST_P(BadLine, NothingHonestIsAFoul) {
  Random::Seed(GetParam());
  EnterMenu();
  account->Give(CCItemType::WEAPON, GetParam());
  account->kits.at(1).weapons[0] = GetParam();
  // High enough that kills don't end the battle before the scores are compared.
  Settings().battleKills = 500;
  Begin(1, GameModeType::DEATHMATCH);
  Other& enemy = Enemy();
  SpawnMe();
  Spawn(enemy);
  // Set only after both have spawned, so the preparations run on a good line.
  Server().Server().Faults() = kBadLine;

  // At a quarter of a second each, 240 rounds make one minute. The enemy gets a new goal about
  // every second, may respawn every two seconds and shoots every one and a half.
  for (int round = 0; round < 240; ++round) {
    if (round % 4 == 0) enemy.WalkTo(Lerp(kHome, kAhead, Random::Value()));
    if (round % 8 == 0 && BodyOf(enemy).IsDead()) enemy.Spawn();
    // The shots stop at round 200, about ten seconds before the end. The local player can thus
    // respawn and stay alive, which the comparison of health and ammo below requires.
    if (round % 6 == 0 && !BodyOf(enemy).IsDead() && round < 200) enemy.Shoot(Me().ActorID());
    if (Me().IsDead()) SpawnMe();
    Brawl(enemy);
  }
  HoldTrigger(false);
  // Gives late messages time to arrive. Compared at once, the two sides could differ merely
  // because of the delay.
  Run(7);

  const backend::Fighter& me = ServerFighterOf(Me().ActorID());
  EXPECT_EQ(me.conduct.Fouls(), 0) << EnumName(me.conduct.LastFoul());
  EXPECT_THAT(Errors(), testing::IsEmpty());
  // Without a kill the checks of fouls and points would prove little.
  EXPECT_GT(me.ledger.stats.Kills, 0);
  EXPECT_EQ(ScoreOf(Me()).Points, me.ScoreRow().Points);
  // Must stop the test on failure, because the lines below dereference the life.
  ASSERT_TRUE(me.life);
  EXPECT_EQ(Me().Health(), me.life->vitals.health);
  const backend::Arsenal::Weapon& held = me.life->arsenal.InHand();
  EXPECT_EQ(std::tuple(MyWeapon().SlotIndex, MyWeapon().LoadedAmmo, MyWeapon().AmmoReserve),
            std::tuple(held.Slot(), held.loaded, held.reserve));
}

// A rifle, both shotguns, a bolt rifle, the gatling and the flamer.
INSTANTIATE_TEST_SUITE_P(WithEachKindOfWeapon, BadLine, testing::Values(110, 160, 170, 180, 200, 210));

TEST_P(MinuteOfBots, OnABadLineNobodyFoulsAndAllScoresAgree) {
  Random::Seed(GetParam());
  Settings().battleKills = 500;
  Begin(0);
  Server().Server().Faults() = kBadLine;
  Run(60);
  // The bots stop before the last two seconds, so that the scores no longer change while the last
  // messages arrive.
  BattleWithBots().BotUpdateEnabled = false;
  Run(2);

  int kills = 0;
  for (const backend::Fighter& truth : ServersFight().Fighters()) {
    // The cast makes the trace show a number, as a uint8_t would be printed as a character.
    SCOPED_TRACE(int{truth.actor});
    const IBattlePlayer& seen = *Battle().GetPlayer(truth.actor);
    EXPECT_EQ(truth.conduct.Fouls(), 0) << EnumName(truth.conduct.LastFoul());
    EXPECT_EQ(std::pair(ScoreOf(seen).Points, ScoreOf(seen).Kills),
              std::pair(truth.ScoreRow().Points, truth.ledger.stats.Kills));
    // The dead count as 0 on both sides, since the server keeps no life for them from which to
    // read health.
    EXPECT_EQ(seen.IsDead() ? 0 : seen.Health(), truth.life ? truth.life->vitals.health : 0);
    kills += truth.ledger.stats.Kills;
  }
  EXPECT_GT(kills, 2);
  EXPECT_THAT(Errors(), testing::IsEmpty());
}

// The other player's connection is as bad as the local player's.
TEST_F(ClientBattleTest, OnABadLineAnotherWalksSmoothly) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  Server().Server().Faults() = kBadLine;
  Run(3);
  constexpr float kFrame = 1.f / 60;
  std::vector<float> speeds;
  // The goals alternate: even legs lead to the point 12 units to the side of kAhead, odd legs back
  // to it. 300 frames give each leg five seconds.
  for (int leg = 0; leg < 20; ++leg) {
    const Vec3 from = BodyOf(Enemy()).WorldPosition(), goal = kAhead + Vec3{leg % 2 ? 0 : -12.f, 0, 0};
    Enemy().WalkTo(goal);
    for (int frame = 0; frame < 300; ++frame) {
      const Vec3 last = BodyOf(Enemy()).WorldPosition();
      FrameLoop::Step(kFrame);
      const Vec3 now = BodyOf(Enemy()).WorldPosition();
      // The speed is measured along the direction of the leg, so a step backwards is negative.
      const float speed = Dot(now - last, (goal - from).Normalized()) / kFrame;
      // Leaves out the first and last 1.5 units of a leg, where he starts and stops and his speed
      // changes for good reason.
      if (Distance(now, from) > 1.5f && Distance(now, goal) > 1.5f) speeds.push_back(speed);
    }
  }
  ASSERT_GT(speeds.size(), 1000u);
  std::ranges::sort(speeds);
  // Speeds are relative to the median, so the limits hold whatever the walking speed is. Needs
  // sorted speeds: with 1001 of them, part 0.05 reads index 50, part 0 the slowest and part 1 the
  // fastest.
  const auto percentile = [&](float part) { return speeds[part * (speeds.size() - 1)] / speeds[speeds.size() / 2]; };
  EXPECT_GE(percentile(0), 0) << "he never steps back";
  EXPECT_GT(percentile(0.05f), 0.7f);
  EXPECT_LT(percentile(0.95f), 1.3f);
  EXPECT_LT(percentile(1), 2);
}

TEST_F(ClientBattleTest, WhoFallsSilentIsNoTargetAndComesBackIfHeCan) {
  Begin();
  SpawnMe();
  const backend::Fighter& me = *RoomOf(Enemy()).GetFight().Find(Me().ActorID());
  Run(20);
  EXPECT_TRUE(me.life) << "standing still is no silence";
  Server().Server().Faults().isCut = true;
  Run(5.5f);
  EXPECT_FALSE(me.life);
  // The server takes his life without counting a death, so a lost connection costs no score.
  EXPECT_EQ(me.ledger.stats.Deaths, 0);
  Server().Server().Faults().isCut = false;
  // The client can learn of this only once the line is back. After that it has to spawn again
  // without any key being pressed here.
  EXPECT_TRUE(Await([] { return Me().IsDead(); }, 1));
  EXPECT_TRUE(Await([] { return !Me().IsDead(); }, 12));
}
