#include "backend/battle/fight/Fight.h"
#include "backend/battle/kits/GearBuilder.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/hands/grenades/GrenadesBattleUnitControllers.h"
#include "game/battle/players/remote/ThirdLookBattlePlayerHandsContainer.h"
#include "game/battle/units/grenades/BaseThrowableBU.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/views/items/GrenadeViewController.h"
#include "game/net/battle/operations/UnitOperations.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/Weapon.h"
#include "tests/game/battle/ClientBattleTest.h"

using namespace engine;
using namespace battle;
using testing::IsEmpty;

namespace {

class Grenades : public ClientBattleTest {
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
    ASSERT_TRUE(ServersFight().GetProjectiles().GiveGrenade(Truth(player), ItemOf(type).ItemID));
    Run(0.1f);
  }
  // Checks that the client shows the player's state on the server: dead or alive, and the health.
  void ExpectServerState(const IBattlePlayer& player) const {
    const backend::Fighter& truth = Truth(player);
    EXPECT_EQ(player.IsDead(), !truth.life);
    if (truth.life) EXPECT_EQ(player.Health() + player.Armor(), truth.life->vitals.Total());
  }
  static BattleGrenade& MyGrenade(GrenadeType type) { return *Me().GrenadesCtrl()->GrenadeIn(ItemOf(type).Slot); }
  static const char* KeyOf(GrenadeType type) { return ItemOf(type).Slot == GrenadeSlotType::Explosive ? "g" : "h"; }
  static bool IsWeaponUp() { return MyWeapon().WeaponView()->Owner().IsActive(); }
  static size_t CountObjects() {
    size_t count = 0;
    for (const SceneObject* root : Scenes::Active().RootObjects())
      count += root->GetComponentsInChildren<Component>(true).size();
    return count + PoolWrapper::Instance().Owner().GetComponentsInChildren<Component>(true).size();
  }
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

// Follows each grenade from the key press to the end of its last effect.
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
    ExpectServerState(Me());
    ExpectServerState(BodyOf(Enemy()));
    EXPECT_EQ(Truth(Me()).conduct.Fouls(), 0);
    EXPECT_THAT(Errors(), IsEmpty());
  }
}

// The hands of other fighters leave their grenades in the pool as inactive objects.
TEST_F(Grenades, AModelFromThePoolIsVisibleInFlight) {
  Begin();
  SpawnMe();
  const std::string& name = ItemOf(GrenadeType::Explosive).SystemName;
  SceneObject* const pooled = PersonModelLoader::LoadGrenade(name, nullptr, 0).object.Get();
  ASSERT_TRUE(pooled);
  pooled->SetActive(false);
  PoolWrapper::Instance().AddObjectToPool(GroupKey::ThirdLookGrenade, pooled, name, true);
  LookAt(kHome + Vec3{10, 4, 0});
  Press("g");
  ASSERT_TRUE(Await([] { return Flying(); }, 2));
  const auto* const view = Flying()->BattleUnitView()->Owner().GetComponentInChildren<BaseGrenadeViewController>(true);
  ASSERT_TRUE(view);
  EXPECT_TRUE(view->Owner().IsChildOf(*pooled));
  EXPECT_TRUE(view->Owner().IsActive());
}

// Bomblets that started at ground level could fall through it.
TEST_F(Grenades, TheBombletsOfAClusterStartAboveTheGround) {
  Begin();
  SpawnMe();
  Give(Me(), GrenadeType::ClusterExplosive);
  LookAt(kHome + Vec3{10, 0, 0});
  Press(KeyOf(GrenadeType::ClusterExplosive));
  ASSERT_TRUE(Await([] { return Battle().BattleUnits().size() > 2; }, 6));
  const float ground = Flying()->GetLastTrajectoryPos().y;
  for (const auto& unit : Battle().BattleUnits()) {
    const auto& thrown = dynamic_cast<BaseThrowableBU&>(*unit.Get());
    EXPECT_GT(thrown.Trajectory().PointsData.front().Position.y, ground + 0.03f);
  }
}

TEST_F(Grenades, WhoIsHitByOnesOwnBleeds) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  Give(Me(), GrenadeType::Explosive);
  LookAt(BodyOf(Enemy()).WorldPosition());
  Press("g");
  ASSERT_TRUE(Await([] { return Flying(); }, 2));
  ASSERT_TRUE(Await([] { return Flying()->IsBlown(); }, 4));
  bool bleeds = false;
  for (const SceneObject& child : BodyOf(Enemy()).Body().Children()) {
    bleeds |= child.IsActive() && child.Name().starts_with("HealthHit");
  }
  EXPECT_TRUE(bleeds);
}

TEST_F(Grenades, ASecondOneLeavesNothingMoreBehind) {
  Begin();
  SpawnMe();
  std::vector<size_t> counts;
  for (int round = 0; round < 3; ++round) {
    for (const GrenadeType type : {GrenadeType::Explosive, GrenadeType::Toxic, GrenadeType::ClusterExplosive}) {
      Give(Me(), type);
      LookAt(kHome + Vec3{10, 4, 0});
      Press(KeyOf(type));
      ASSERT_TRUE(Await([] { return Flying(); }, 2));
      ASSERT_TRUE(Await([] { return Battle().BattleUnits().empty(); }, 12));
      Run(8);
    }
    counts.push_back(CountObjects());
  }
  EXPECT_EQ(counts[1], counts[2]);
}

// A mine lies still until an enemy approaches. Then it jumps up and explodes.
TEST_F(Grenades, AMineWaitsForAnEnemy) {
  Begin();
  SpawnMe();
  Give(Me(), GrenadeType::Mine);
  LookAt(kHome + Vec3{2.5f, 0, 0});
  Press("g");
  ASSERT_TRUE(Await([] { return Flying(); }, 2));
  Run(5);
  ASSERT_TRUE(Flying());
  EXPECT_FALSE(Flying()->IsBlown());
  const Vec3 place = Flying()->CurrentPosition();
  EXPECT_GT(Flying()->BattleUnitView()->Owner().Up().y, 0.99f);

  Spawn(Enemy(), place + Vec3{8, 0, 0});
  Enemy().WalkTo(place);
  EXPECT_TRUE(Await([] { return Battle().BattleUnits().empty(); }, 6));
  EXPECT_LT(Truth(BodyOf(Enemy())).life ? Truth(BodyOf(Enemy())).life->vitals.Total() : 0, 100);
  EXPECT_TRUE(Await([] { return Battle().BattleUnits().empty(); }, 3));
  EXPECT_EQ(Truth(Me()).conduct.Fouls(), 0);
  EXPECT_THAT(Errors(), IsEmpty());
}

// The key that has thrown the charge also detonates it.
TEST_F(Grenades, AChargeWaitsForItsOwnersThumb) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  Give(Me(), GrenadeType::RemoteExplosive);
  LookAt(BodyOf(Enemy()).WorldPosition());
  Press("g");
  ASSERT_TRUE(Await([] { return Flying(); }, 2));
  Run(4);
  ASSERT_TRUE(Flying());
  Press("g");
  Run(0.3f);
  EXPECT_FALSE(IsWeaponUp());
  EXPECT_TRUE(Await([] { return Battle().BattleUnits().empty(); }, 2));
  ExpectServerState(BodyOf(Enemy()));
  EXPECT_LT(Truth(BodyOf(Enemy())).life ? Truth(BodyOf(Enemy())).life->vitals.Total() : 0, 100);
  Run(0.5f);
  EXPECT_TRUE(IsWeaponUp());
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(Grenades, ADeadMansChargeGoesOffWithHim) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  Give(Me(), GrenadeType::RemoteExplosive);
  LookAt(kHome + Vec3{2, 0, 4});
  Press("g");
  ASSERT_TRUE(Await([] { return Flying(); }, 2));
  Run(4);
  LetKill(Enemy(), Me());
  EXPECT_TRUE(Await([] { return Battle().BattleUnits().empty(); }, 2));
  EXPECT_THAT(Errors(), IsEmpty());
}

// After any interruption, the player's hands are free again.
TEST_F(Grenades, NoThrowLeavesHisHandsStuck) {
  using enum BattleGrenade::State;
  Begin();
  Spawn(Enemy());
  for (const BattleGrenade::State phase : {WaitingForLaunchSwingResponse, WaitingForStartSwingAnimationFinish,
                                           WaitingForThrowingSwingInputReleased, ThrowingSwing}) {
    for (const bool dies : {true, false}) {
      SCOPED_TRACE(Format("{0}, {1}", phase, dies ? "he dies" : "the server refuses"));
      if (Me().IsDead()) SpawnMe();
      Run(1.2f);
      Give(Me(), GrenadeType::Explosive);
      BattleGrenade& grenade = MyGrenade(GrenadeType::Explosive);
      const bool throws = phase == ThrowingSwing;
      Devices::SimulateKey("g", true);
      ASSERT_TRUE(
          Await([&] { return grenade.CurrentState() == (throws ? WaitingForThrowingSwingInputReleased : phase); }, 2));
      if (throws) Devices::SimulateKey("g", false);
      if (throws) ASSERT_TRUE(Await([&] { return grenade.CurrentState() == phase; }, 1));
      if (dies) {
        ServersFight().Kill(Truth(Me()), {});
      } else {
        Truth(Me()).drawnGrenade.reset();
      }
      Run(0.3f);
      Devices::SimulateKey("g", false);
      Run(1.5f);
      EXPECT_EQ(Me().IsDead(), dies);
      if (dies) SpawnMe();
      EXPECT_FALSE(Me().GrenadesCtrl()->IsAnyGrenadeInAction());
      EXPECT_TRUE(IsWeaponUp());
      const int loaded = MyWeapon().LoadedAmmo;
      FireOnce();
      EXPECT_LT(MyWeapon().LoadedAmmo, loaded);
      Await([] { return Battle().BattleUnits().empty(); }, 6);
    }
  }
}

TEST_F(Grenades, HisLastIsNotDrawnAgainBeforeTheServerHasCountedIt) {
  Begin(0);
  SpawnMe();
  const BattleGrenade& grenade = MyGrenade(GrenadeType::Explosive);
  ASSERT_EQ(grenade.LoadedGrenadesCount, 2);
  Press("g");
  Run(2);
  Hold("g", 1);
  Server().Server().Faults().delay = 3.5;
  Run(3.3f);
  Press("g");
  Run(8);
  EXPECT_EQ(grenade.LoadedGrenadesCount, 0);
  EXPECT_THAT(Errors(), testing::IsEmpty());
}

TEST_F(Grenades, AFlashBlindsBothWhoSeeItAndSmokeHidesThem) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  const auto throwAhead = [this](GrenadeType type, float metres) {
    Give(Me(), type);
    LookAt(kHome + Vec3{metres, 0, 0});
    Press(KeyOf(type));
    ASSERT_TRUE(Await([] { return Flying() && Flying()->IsBlown(); }, 5));
  };
  std::map<UserId, int> blinded;
  Subscriptions heard;
  for (IBattlePlayer* const player :
       {static_cast<IBattlePlayer*>(&Me()), static_cast<IBattlePlayer*>(&BodyOf(Enemy()))}) {
    player->OnEffectStart.Add(heard, [&, player](Combatant&, ImpactType type, uint8_t) {
      if (type == ImpactType::Blindness) ++blinded[player->UserID()];
    });
  }
  throwAhead(GrenadeType::Flashbang, 0.5f);  // the flashbang continues to roll
  Run(0.3f);
  EXPECT_EQ(blinded[Me().UserID()], 1);
  EXPECT_EQ(blinded[BodyOf(Enemy()).UserID()], 1);

  LookAt(ChestOf(BodyOf(Enemy())));
  Run(4);
  EXPECT_TRUE(BodyOf(Enemy()).VisibilityInfo.IsVisible);
  throwAhead(GrenadeType::Smoke, 2.2f);
  LookAt(ChestOf(BodyOf(Enemy())));
  Run(4);
  EXPECT_FALSE(BodyOf(Enemy()).VisibilityInfo.IsVisible);
  EXPECT_TRUE(Await([] { return Battle().BattleUnits().empty(); }, 14));
  EXPECT_TRUE(Await([this] { return BodyOf(Enemy()).VisibilityInfo.IsVisible; }, 8));
  EXPECT_THAT(Errors(), IsEmpty());
}

// A launcher's grenade explodes next to the first fighter that it reaches.
TEST_F(Grenades, ALauncherHitsOnContact) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  const auto& weapons = ShopManager::Instance().Weapons;
  const auto launcher =
      std::ranges::find(weapons, WeaponType::GRENADE_LAUNCHER, [](const auto& weapon) { return weapon->WeaponType; });
  ASSERT_NE(launcher, weapons.end());
  ServersFight().GetDroppedWeapons().Give(Truth(Me()), *backend::GearBuilder::WeaponOf((*launcher)->ItemID));
  ASSERT_TRUE(Await([] { return MyWeapon().Type == WeaponType::GRENADE_LAUNCHER && !MyWeapon().IsChanging(); }, 4));
  LookAt(ChestOf(BodyOf(Enemy())));
  const int loaded = MyWeapon().LoadedAmmo;
  HoldTrigger(true);
  ASSERT_TRUE(Await([] { return Flying(); }, 1));
  HoldTrigger(false);
  const int start = BattleTimeMSec();
  EXPECT_TRUE(Await([] { return Battle().BattleUnits().empty(); }, 3));
  EXPECT_LT(BattleTimeMSec() - start, 1500);
  EXPECT_EQ(MyWeapon().LoadedAmmo, loaded - 1);
  EXPECT_LT(BodyOf(Enemy()).Health() + BodyOf(Enemy()).Armor(),
            BodyOf(Enemy()).MaxHealth() + BodyOf(Enemy()).MaxArmor());
  ExpectServerState(BodyOf(Enemy()));

  Run(1);
  FireOnce();
  Run(1);
  ASSERT_EQ(MyWeapon().LoadedAmmo, loaded - 2);
  Press("r");
  EXPECT_TRUE(Await([&] { return MyWeapon().LoadedAmmo == loaded && !MyWeapon().IsNotReady(); }, 5));
  EXPECT_EQ(Truth(Me()).conduct.Fouls(), 0);
  EXPECT_THAT(Errors(), IsEmpty());
}

// Another player's grenade is visible in the hand, flies, and causes damage.
TEST_F(Grenades, AnothersIsSeenFromHisHandToItsBlow) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  ThirdLookBattlePlayer& thrower = BodyOf(Enemy());
  Give(thrower, GrenadeType::Explosive);
  const Grenade& item = ItemOf(GrenadeType::Explosive);
  const auto slot = BaseGrenadesBattleUnitController::ConvertClientGrenadeSlotToServerIndex(item.Slot);
  Enemy().Send(LaunchGrenadeBattleUnitRequest{.GrenadeSlotIndex = slot});
  Run(1);
  const auto& hand = *thrower.GetComponent<ThirdLookBattlePlayerHandsContainer>()->RightHandContainer();
  const auto* const held = hand.GetComponentInChildren<BaseGrenadeViewController>();
  ASSERT_TRUE(held);
  EXPECT_EQ(thrower.WeaponController()->CurrentWeapon()->WeaponView()->VisualState(), false);

  const Vec3 shoulder = thrower.WorldPosition() + Vec3{0, 1.5f, 0};
  Enemy().Send(ThrowGrenadeBattleUnitThrowTrajectoryRequest{
      .GrenadeID = static_cast<int16_t>(item.ItemID),
      .GrenadeSlotIndex = slot,
      .ThrowingOriginData = {Enemy().ServerTime(), shoulder, (Me().WorldPosition() - shoulder).Normalized()}});
  ASSERT_TRUE(Await([] { return Flying(); }, 1));
  EXPECT_FALSE(Flying()->Control());
  Run(0.8f);
  EXPECT_TRUE(thrower.WeaponController()->CurrentWeapon()->WeaponView()->VisualState());
  Run(2);
  const UnitId id = Flying()->UnitID();
  Enemy().Send(BattleUnitBlowRequest{.BlowPoint = Flying()->GetLastTrajectoryPos(),
                                     .UnitID = id,
                                     .BlowTargets = {{Me().ActorID(), ShotTargetType::PLAYER}}});
  Run(0.2f);
  Enemy().Send(BattleUnitUtilizeRequest{.UnitID = id});
  EXPECT_TRUE(Await([] { return Battle().BattleUnits().empty(); }, 1));
  EXPECT_LT(Me().Health() + Me().Armor(), Me().MaxHealth() + Me().MaxArmor());
  ExpectServerState(Me());
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(Grenades, WhoeverComesLateFindsTheSmokeThatIsThere) {
  EnterMenu();
  Other& thrower = Join();
  Join();
  AwaitBattles();
  RemoveSea();
  Place(thrower.UserID(), kHome, kHomeHeading);
  thrower.Spawn();
  Run(1);
  backend::Fight& fight = RoomOf(thrower).GetFight();
  backend::Fighter& truth = *fight.Find(thrower.Room().actor);
  const Grenade& item = ItemOf(GrenadeType::Smoke);
  ASSERT_TRUE(fight.GetProjectiles().GiveGrenade(truth, item.ItemID));
  const auto slot = BaseGrenadesBattleUnitController::ConvertClientGrenadeSlotToServerIndex(item.Slot);
  thrower.Send(LaunchGrenadeBattleUnitRequest{.GrenadeSlotIndex = slot});
  thrower.Send(ThrowGrenadeBattleUnitThrowTrajectoryRequest{
      .GrenadeID = static_cast<int16_t>(item.ItemID),
      .GrenadeSlotIndex = slot,
      .ThrowingOriginData = {thrower.ServerTime(), kHome + Vec3{0, 1.5f, 0}, Vec3::Right()}});
  Run(1);
  ASSERT_FALSE(fight.GetUnits().All().empty());
  const BattleUnitBlowRequest smokes{.BlowPoint = kHome + Vec3{0, 1.5f, 0},
                                     .UnitID = fight.GetUnits().All().front().ID()};
  RoomConnectorsFactory::FastJoinRoom(kTeams);
  const auto smokeUntil = [&](const std::function<bool()>& condition) {
    for (int blows = 0; blows < 20 && !condition(); ++blows) {
      thrower.Send(smokes);
      Run(0.55f);
    }
    return condition();
  };
  ASSERT_TRUE(smokeUntil([] { return IsInBattle(); }));
  ASSERT_TRUE(Flying());
  EXPECT_TRUE(smokeUntil([] { return !Flying() || Flying()->IsBlown(); }));
  EXPECT_TRUE(Flying());
  EXPECT_TRUE(Await([] { return Battle().BattleUnits().empty(); }, 8));
  EXPECT_THAT(Errors(), IsEmpty());
}

}  // namespace
