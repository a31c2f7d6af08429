#include <random>
#include <set>

#include "backend/battle/BattleServerConsole.h"
#include "backend/battle/fight/Fight.h"
#include "backend/battle/kits/GearBuilder.h"
#include "backend/battle/modes/RoundsFlow.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/Visual.h"
#include "engine/ui/Widgets.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/units/killstreaks/BattleKillstreaksController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/net/battle/operations/UnitOperations.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/widgets/IHUDManager.h"
#include "tests/game/battle/EachView.h"

using namespace engine;
using testing::IsEmpty;

namespace {

// Interrupts every action of the player in several ways. Afterwards the view, the sounds, the HUD and the controls must
// be as before.
class Moments : public WithEachView<ClientBattleTest> {
 protected:
  // An action of the player that the tests interrupt between `begin` and `end`.
  struct Moment {
    std::string name;
    std::function<void()> begin, end;
  };

  void BeginMoments() {
    Settings().battleKills = 1000;
    Settings().battleSeconds = 3600;
    Begin(1, GameModeType::DEATHMATCH);
    Server().Server().Faults().delay = 0.05;
    Live();
  }
  void Live() {
    SpawnMe();
    Spawn(Enemy(), kHome + Vec3{0, 0, 6});
    Run(1);
  }

  // Starts a round that does not end. The player carries the bomb and stands at a bomb site.
  void BeginAtSite() {
    Settings().battleSeconds = 36'000;
    constexpr Vec3 kSite{-13.4f, 0.05f, -18.7f};
    EnterMenu();
    Join(GameModeType::BOMB);  // the first player joins Swat
    Run(1);
    RoomConnectorsFactory::FastJoinRoom(GameModeType::BOMB, "Harbor");
    AwaitBattle();
    AwaitBattles();
    Server().Server().Faults().delay = 0.05;
    Place(Me().UserID(), kSite, 90);
    Place(Enemy().UserID(), kSite + Vec3{0, 0, 6}, 270);
    ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round; }, 15));
    Enemy().Spawn();
    ASSERT_TRUE(Await([] { return !Me().IsDead(); }));
    dynamic_cast<backend::RoundsFlow&>(ServersFight().Rules()).EndStateAt(ServersFight().Now() + 3'600'000);
    Run(3);
    Errors();
  }

  backend::Fight& ServersFight() const { return Rooms().All().begin()->second->GetFight(); }
  backend::Fighter& MySelf() const { return *ServersFight().Find(Me().ActorID()); }

  static Moment HeldKey(const char* key) {
    return {Format("holds {0}", key), [=] { Devices::SimulateKey(key, true); },
            [=] { Devices::SimulateKey(key, false); }};
  }
  // Opens a popup with `key`, and closes it with `back` unless the player's death has already closed it.
  static Moment Popup(const char* key, const char* back) {
    return {Format("has opened what {0} opens", key), [=] { Press(key); },
            [=] {
              if (PopupManagerV2::Instance().HaveAnyOpenedPopup()) Press(back);
            }};
  }
  Moment Killstreak(const std::string& name) const {
    const auto grant = [=, this] {
      backend::BattleServerConsole::Run("Killstreak = " + name, ServersFight());
      EXPECT_TRUE(Await([] { return Me().BattleKillstreakCtrl()->LastLaunchedKillstreak() != nullptr; }, 3));
    };
    const auto finish = [this] {
      const auto& active = Me().BattleKillstreakCtrl()->GetActiveKillstreaks();
      const bool isLaunching = Me().BattleKillstreakCtrl()->LastLaunchedKillstreak() != nullptr;
      for (int tries = 0; tries < 10 && !Me().IsDead() && active.empty(); ++tries) {
        Run(0.3f);
        Press("t");
      }
      EXPECT_EQ(!active.empty(), isLaunching);
      Run(0.5f);
      for (const auto& [id, killstreak] : std::map(active))
        ServersFight().GetKillstreaks().Finish(MySelf(), {.ID = id});
    };
    return {name, grant, finish};
  }
  // Actions that occupy the hands.
  std::vector<Moment> AllActions() const {
    const auto nothing = [] {};
    const auto hurtAndHeal = [this] {
      Enemy().Shoot(Me().ActorID());
      Run(0.3f);
      Press("b");
    };
    std::vector<Moment> actions{
        {"heals", hurtAndHeal, nothing}, HeldKey("g"), HeldKey("h"), {"strikes", [] { Press("q"); }, nothing}};
    for (const char* name : {"Radar", "Turret", "Wall", "MGPlane", "Spy", "EnergyShield", "RocketLauncher", "Shield",
                             "Juggernaut", "Flamer", "Cannon", "Samurai"}) {
      actions.push_back(Killstreak(name));
    }
    return actions;
  }
  std::vector<Moment> All() const {
    const auto mouse = [](MouseButton button, bool isDown) {
      return [=] { Devices::SimulateMouseButton(button, isDown); };
    };
    const auto letGo = [] {
      Devices::SimulateKey("w", false);
      Hold("s", 0.6f);
    };
    const auto standUp = [] {
      if (Me().MotionState().Crouch) Press("left ctrl");
    };
    std::vector<Moment> moments = AllActions();
    const Moment others[] = {{"aims", mouse(MouseButton::Right, true), mouse(MouseButton::Right, false)},
                             {"fires", mouse(MouseButton::Left, true), mouse(MouseButton::Left, false)},
                             {"walks", [] { Devices::SimulateKey("w", true); }, letGo},
                             {"reloads", [] { Press("r"); }, [] {}},
                             {"draws his pistol", [] { Press("2"); }, [] { Press("1"); }},
                             {"draws his knife", [] { Press("3"); }, [] { Press("1"); }},
                             {"crouches", [] { Press("left ctrl"); }, standUp},
                             HeldKey("space"),
                             Popup("tab", "tab"),
                             Popup("return", "escape"),
                             Popup("escape", "escape")};
    moments.insert(moments.end(), std::begin(others), std::end(others));
    return moments;
  }

  // Returns everything visible and audible of the player's body and HUD.
  static std::set<std::string> VisibleState() {
    std::set<std::string> parts;
    const SceneObject& body = Me().Body();
    for (const Visual* visual : body.GetComponentsInChildren<Visual>()) {
      const SceneObject* const above = visual->Owner().Parent();
      if (visual->IsEnabled()) parts.insert("seen: " + above->Name() + "/" + visual->Owner().Name());
    }
    for (const AudioSource* source : body.GetComponentsInChildren<AudioSource>()) {
      if (source->isLooping && source->IsPlaying()) parts.insert("heard: " + source->Owner().Name());
    }
    const HUDViewV2& display = IBattleUI::Current()->HUD()->HUDViewComp();
    if (!display.Owner().IsActive()) parts.insert("no display");
    for (const Button* button : display.Owner().GetComponentsInChildren<Button>()) {
      parts.insert("shown: " + button->Owner().Name());
    }
    parts.insert(Format("view: {0} degrees", RoundToInt(Me().Camera()->fieldOfView)));
    parts.insert("in hand: " + MyWeapon().SystemName);
    return parts;
  }
  void ExpectFreeHands(const std::set<std::string>& before) {
    const std::set<std::string> after = VisibleState();
    std::vector<std::string> lost, left;
    std::ranges::set_difference(before, after, std::back_inserter(lost));
    std::ranges::set_difference(after, before, std::back_inserter(left));
    EXPECT_THAT(lost, IsEmpty());
    EXPECT_THAT(left, IsEmpty());
    EXPECT_FALSE(Me().ShotController()->IsBusyWithAnything());
    EXPECT_EQ(MySelf().life->arsenal.InHand().Slot(), MyWeapon().SlotIndex);

    const Vec3 start = Me().WorldPosition();
    const float heading = Me().Camera()->Owner().EulerAngles().y;
    Hold("d", 0.4f);
    EXPECT_GT(Distance(Me().WorldPosition(), start), 0.5f);
    Hold("a", 0.4f);
    Devices::SimulateMouse(Devices::MousePosition() + Vec2{40, 0});
    Run(0.1f);
    EXPECT_NE(Me().Camera()->Owner().EulerAngles().y, heading);
    Devices::SimulateMouse(Devices::MousePosition() - Vec2{40, 0});
    Run(0.1f);
    const int rounds = MyWeapon().LoadedAmmo;
    FireOnce();
    EXPECT_EQ(MyWeapon().LoadedAmmo, rounds - 1);
    EXPECT_EQ(MySelf().conduct.Fouls(), 0);
    EXPECT_THAT(Errors(), IsEmpty());
  }

  // Calls `end`, which ends the player's life, during each action. Checks that his hands are free after he has
  // respawned.
  void ExpectAllEndWith(const std::function<void()>& end) {
    BeginMoments();
    const std::set<std::string> before = VisibleState();
    for (const Moment& moment : All()) {
      SCOPED_TRACE(moment.name);
      moment.begin();
      Run(0.3f);
      end();
      Live();
      moment.end();
      Run(1);
      ExpectFreeHands(before);
    }
  }
};
INSTANTIATE_TEST_SUITE_P(Seen, Moments, kEachView, &NameOfView);

}  // namespace

TEST_P(Moments, EndByThemselves) {
  BeginMoments();
  const std::set<std::string> before = VisibleState();
  for (const Moment& moment : All()) {
    SCOPED_TRACE(moment.name);
    moment.begin();
    Run(0.6f);
    moment.end();
    Run(4);
    ExpectFreeHands(before);
    ServersFight().KillAll();
    Run(0.5f);
    Live();
  }
}

TEST_P(Moments, EndWithHisDeath) {
  ExpectAllEndWith([this] {
    ServersFight().Kill(MySelf(), {.attacker = Enemy().Room().actor, .type = battle::KillerType::Weapon});
    Run(0.5f);
  });
}

TEST_P(Moments, EndWithTheRound) {
  ExpectAllEndWith([this] {
    ServersFight().KillAll();
    Run(0.5f);
  });
}

TEST_P(Moments, EndWithTheConnection) {
  Settings().returnMSec = 600'000;
  ExpectAllEndWith([this] {
    LoseConnection();
    Return();
    Errors();
  });
}

// If the server gives the player a weapon during an action, he raises it as soon as his hands are free. Then it is also
// the selected weapon on the server.
TEST_P(Moments, LetNoWeaponFromTheServerComeBetween) {
  BeginMoments();
  const auto handOver = [this] {
    ServersFight().GetDroppedWeapons().Give(MySelf(), backend::GearBuilder::WeaponOf(130).value());
  };
  handOver();
  Run(2);
  const std::set<std::string> before = VisibleState();
  for (const Moment& moment : All()) {
    for (const float delay : {0.0f, 0.12f, 0.4f}) {
      SCOPED_TRACE(Format("{0}, {1} s later", moment.name, delay));
      ServersFight().KillAll();
      Run(0.5f);
      Live();
      moment.begin();
      Run(delay);
      handOver();
      Run(0.3f);
      moment.end();
      Run(4);
      ExpectFreeHands(before);
    }
  }
}

// The player starts to plant the bomb right after another action has begun, and cancels it.
TEST_P(Moments, LetNoBombComeBetween) {
  BeginAtSite();
  const std::set<std::string> before = VisibleState();
  for (const Moment& moment : AllActions()) {
    for (const float delay : {0.0f, 0.12f, 0.4f}) {
      SCOPED_TRACE(Format("{0}, {1} s later", moment.name, delay));
      moment.begin();
      Run(delay);
      Hold("v", 0.5f);
      moment.end();
      Run(4);
      ExpectFreeHands(before);
      if (MyWeapon().LoadedAmmo > 5) continue;
      Press("r");
      Run(3);
    }
  }
}

TEST_P(Moments, LeaveHimOnHisPlaceWhileHeSitsInTheGunPlane) {
  BeginAtSite();
  const std::set<std::string> before = VisibleState();
  const Moment plane = Killstreak("MGPlane");
  plane.begin();
  Hold("v", 0.5f);
  ASSERT_TRUE(Await([] { return !Me().BattleKillstreakCtrl()->GetActiveKillstreaks().empty(); }, 5));
  Run(1);
  const Vec3 start = Me().WorldPosition();
  Hold("w", 0.7f);
  EXPECT_LT(Distance(Me().WorldPosition(), start), 0.05f);
  plane.end();
  Run(4);
  ExpectFreeHands(before);
}

// Random input with delay and packet loss.
TEST_P(Moments, OfRestlessFingersLeaveHimFree) {
  BeginAtSite();
  Server().Server().Faults() = {.delay = 0.075, .loss = 0.03};
  std::minstd_rand dice(1);
  const char* const keys[] = {"1", "2", "3", "r", "q",     "b",         "g",   "h",
                              "v", "v", "y", "e", "space", "left ctrl", "tab", "t"};
  const char* const gifts[] = {"Radar",          "Turret", "Wall",       "MGPlane",
                               "RocketLauncher", "Shield", "Juggernaut", "Flamer"};
  std::string pressed;
  for (int round = 0; round < 6; ++round) {
    pressed.clear();
    for (int move = 0; move < 25; ++move) {
      if (MySelf().life) MySelf().life->vitals.health = 30'000;  // survives the player's own grenades
      const char* const key = keys[dice() % std::size(keys)];
      const BattleKillstreaksController& killstreaks = *Me().BattleKillstreakCtrl();
      const bool isFree = !killstreaks.LastLaunchedKillstreak() && killstreaks.GetActiveKillstreaks().empty();
      if (dice() % 8 == 0 && isFree) {
        const char* const gift = gifts[dice() % std::size(gifts)];
        backend::BattleServerConsole::Run(Format("Killstreak = {0}", gift), ServersFight());
        pressed += Format(" [{0}]", gift);
      }
      HoldTrigger(dice() % 3 == 0);
      const float seconds = static_cast<float>(dice() % 700) * 0.001f;
      pressed += Format(" {0}:{1}", key, RoundToInt(seconds * 100));
      Hold(key, seconds);
      Run(static_cast<float>(dice() % 300) * 0.001f);
    }
    HoldTrigger(false);
    for (int tries = 0; tries < 8 && PopupManagerV2::Instance().HaveAnyOpenedPopup(); ++tries) {
      Press("escape");
      Run(1);
    }
    for (int tries = 0; tries < 10; ++tries) {
      Run(1.5f);
      Press("t");
      for (const auto& [id, killstreak] : std::map(Me().BattleKillstreakCtrl()->GetActiveKillstreaks())) {
        ServersFight().GetKillstreaks().Finish(MySelf(), {.ID = id});
      }
    }
    Run(6);
    SCOPED_TRACE(Format("round {0}:{1}", round, pressed));
    ASSERT_FALSE(Me().IsDead());
    EXPECT_FALSE(Me().ShotController()->IsBusyWithAnything());
    EXPECT_EQ(MySelf().life->arsenal.InHand().Slot(), MyWeapon().SlotIndex);
    EXPECT_TRUE(MyWeapon().WeaponView()->VisualState());
    const Vec3 start = Me().WorldPosition();
    float furthest = 0;
    for (const char* way : {"w", "d", "s", "a"}) {
      Hold(way, 0.3f);
      furthest = std::max(furthest, Distance(Me().WorldPosition(), start));
    }
    EXPECT_GT(furthest, 0.4f);
    EXPECT_EQ(MySelf().conduct.Fouls(), 0);
    EXPECT_THAT(Errors(), IsEmpty());
    if (HasFailure()) break;
  }
}
