// The real client before the real referee: whatever a player does with his keys, on a line that is slow and loses
// messages, none of it is taken for a cheat, and both sides count the same.

#include "tests/game/battle/Fight.h"

using namespace engine;

namespace {

class BadLine : public Fight, public testing::WithParamInterface<int> {
 protected:
  backend::Fighter& Truth(uint8_t actor) const { return *RoomOf(*others[0]).GetFight().Find(actor); }

  // Runs, sprints, jumps and crouches about the square, firing at him, for a quarter of a second.
  void Brawl(Other& enemy) {
    for (const char* key : {"w", "a", "s", "d", "left shift", "space", "left ctrl"}) {
      if (Random::Value() < 0.3f) Devices::SimulateKey(key, Random::Value() < 0.4f);
    }
    if (Random::Value() < 0.12f) Press(std::array{"r", "1", "1", "1", "2", "3", "v"}[Random::Range(0, 7)]);
    HoldTrigger(Random::Value() < 0.7f);
    for (int look = 0; look < 5 && !Me().IsDead(); ++look) LookAt(ChestOf(BodyOf(enemy)));
  }
};

}  // namespace

TEST_P(BadLine, NothingHonestIsAFoul) {
  Random::Seed(GetParam());
  EnterMenu();
  account->Give(CCItemType::WEAPON, GetParam());
  account->kits.at(1).weapons[0] = GetParam();
  Settings().battleKills = 500;
  Begin(1, GameModeType::DEATHMATCH);
  Other& enemy = Enemy();
  SpawnMe();
  Spawn(enemy);
  Server().Server().Faults() = {.delay = 0.075, .loss = 0.05};

  for (int round = 0; round < 240; ++round) {
    if (round % 4 == 0) enemy.WalkTo(Lerp(kHome, kAhead, Random::Value()));
    if (round % 8 == 0 && BodyOf(enemy).IsDead()) enemy.Spawn();
    if (round % 6 == 0 && !BodyOf(enemy).IsDead() && round < 200) enemy.Shoot(Me().ActorID());
    if (Me().IsDead()) SpawnMe();
    Brawl(enemy);
  }
  HoldTrigger(false);
  Run(7);

  const backend::Fighter& me = Truth(Me().ActorID());
  EXPECT_EQ(me.conduct.Fouls(), 0) << EnumName(me.conduct.LastFoul());
  EXPECT_THAT(Errors(), testing::IsEmpty());
  EXPECT_GT(me.ledger.deeds.kills, 0);
  EXPECT_EQ(ScoreOf(Me()).Points, me.ScoreRow().Point);
  ASSERT_TRUE(me.life);
  EXPECT_EQ(Me().Health(), me.life->vitals.health);
  const backend::Arsenal::Weapon& held = me.life->arsenal.InHand();
  EXPECT_EQ(std::tuple(MyWeapon().SlotIndex, MyWeapon().LoadedAmmo, MyWeapon().AmmoReserve),
            std::tuple(held.Slot(), held.loaded, held.reserve));
}

// A rifle, both shotguns, a bolt rifle, the gatling and the flamer.
INSTANTIATE_TEST_SUITE_P(WithEachKindOfWeapon, BadLine, testing::Values(110, 160, 170, 180, 200, 210));
