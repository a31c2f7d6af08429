#include "backend/battle/fight/Fight.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/hands/grenades/GrenadesBattleUnitControllers.h"
#include "game/battle/units/grenades/BaseThrowableBU.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Grenade.h"
#include "tests/game/battle/Fight.h"

using namespace engine;
using namespace battle;
using testing::IsEmpty;

namespace {

class Grenades : public Fight {
 protected:
  static const Grenade& ItemOf(GrenadeType type) {
    for (const auto& item : ShopManager::Instance().Grenades) {
      if (item->GrenadeType == type) return *item;
    }
    throw std::logic_error("The catalogue lacks a grenade");
  }
  backend::Fight& ServersFight() const { return RoomOf(*others[0]).GetFight(); }
  backend::Fighter& Truth(const IBattlePlayer& player) const { return *ServersFight().Find(player.ActorID()); }
  void Give(const IBattlePlayer& player, GrenadeType type) const {
    ASSERT_TRUE(ServersFight().GetThrows().GiveGrenade(Truth(player), ItemOf(type).ItemID));
    Run(0.1f);
  }
  // The client has counted what the server has.
  void ExpectAsTold(const IBattlePlayer& player) const {
    const backend::Fighter& truth = Truth(player);
    EXPECT_EQ(player.IsDead(), !truth.life);
    if (truth.life) EXPECT_EQ(player.Health() + player.Armor(), truth.life->vitals.Total());
  }
  static BattleGrenade& MyGrenade(GrenadeType type) { return *Me().GrenadesCtrl()->GrenadeIn(ItemOf(type).Slot); }
  static const char* KeyOf(GrenadeType type) { return ItemOf(type).Slot == GrenadeSlotType::Explosive ? "g" : "h"; }
  static bool IsWeaponUp() { return MyWeapon().WeaponView()->Owner().IsActive(); }
  static BaseThrowableBU* Flying() {
    const auto& units = Battle().BattleUnits();
    return units.empty() ? nullptr : dynamic_cast<BaseThrowableBU*>(units.front().Get());
  }
};

struct Case {
  GrenadeType type;
  bool hurts;
  float blowsWithin, endsWithin;  // seconds from the throw
};

// From the key to the last smoke.
TEST_F(Grenades, EachKindFliesBlowsAndEnds) {
  using enum GrenadeType;
  Begin();
  SpawnMe();
  Spawn(Enemy());
  for (const Case& kind : {Case{Explosive, true, 4, 5}, Case{Flashbang, false, 4, 5}, Case{Smoke, false, 4, 18},
                           Case{Fire, true, 4, 12}, Case{Toxic, true, 4, 12}, Case{ClusterExplosive, true, 4, 8}}) {
    SCOPED_TRACE(ToText(kind.type));
    if (Me().IsDead()) SpawnMe();
    if (BodyOf(Enemy()).IsDead()) Spawn(Enemy());
    Give(Me(), kind.type);
    const float health = BodyOf(Enemy()).Health() + BodyOf(Enemy()).Armor();
    const int had = MyGrenade(kind.type).LoadedGrenadesCount;
    ASSERT_GT(had, 0);
    LookAt(BodyOf(Enemy()).WorldPosition());
    Devices::SimulateKey(KeyOf(kind.type), true);
    Run(0.6f);
    EXPECT_EQ(MyGrenade(kind.type).CurrentState(), BattleGrenade::State::WaitingForThrowingSwingInputReleased);
    EXPECT_FALSE(IsWeaponUp());
    Devices::SimulateKey(KeyOf(kind.type), false);
    ASSERT_TRUE(Await([] { return Flying(); }, 1));
    EXPECT_EQ(MyGrenade(kind.type).LoadedGrenadesCount, had - 1);
    const Vec3 start = Flying()->CurrentPosition();
    EXPECT_TRUE(Await([] { return !Flying() || Flying()->IsBlown(); }, kind.blowsWithin));
    ASSERT_TRUE(Flying());
    EXPECT_GT(Distance(start, Flying()->CurrentPosition()), 2);
    EXPECT_TRUE(IsWeaponUp() || Me().IsDead());
    EXPECT_TRUE(Await([] { return Battle().BattleUnits().empty(); }, kind.endsWithin));
    EXPECT_EQ(BodyOf(Enemy()).Health() + BodyOf(Enemy()).Armor() < health, kind.hurts);
    ExpectAsTold(Me());
    ExpectAsTold(BodyOf(Enemy()));
    EXPECT_EQ(Truth(Me()).conduct.Fouls(), 0);
    EXPECT_THAT(Errors(), IsEmpty());
  }
}

}  // namespace
