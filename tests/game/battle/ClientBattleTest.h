#pragma once

#include "engine/debug/Console.h"
#include "engine/input/Devices.h"
#include "engine/render/Camera.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/contracts/IBattleRequests.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/ILookController.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/players/topdown/TopDownLocalPlayerLookController.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/maps/settings/MapList.h"
#include "game/net/battle/state/PlayerRecords.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/uikit/GameErrorPopupV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "tests/game/Support.h"
#include "tests/game/rooms/MultiplayerTest.h"
#include "tests/game/rooms/SkipResults.h"

// Runs the real client in a battle on Harbor, with the servers in the same process and a manual clock. The other
// players have no screen, and act only when the test calls their functions. The client has a desktop's controls.
//
//   TEST_F(ClientBattleTest, AHitIsFelt) {
//     Begin();          // starts the game and a team deathmatch, in which no player has spawned yet
//     SpawnMe();        // on the square, facing kAhead
//     Spawn(Enemy());   // at kAhead, facing the client's player
//     Enemy().Shoot(Me().ActorID());
//     Run(0.2f);
//     EXPECT_LT(Me().Health(), Me().MaxHealth());
//     EXPECT_THAT(Errors(), IsEmpty());
//   }
class ClientBattleTest : public MultiplayerTest {
 protected:
  // Two positions on the open square, in sight of each other.
  static constexpr engine::Vec3 kHome{-3, 0, -7}, kAhead{3, 0, -7};
  static constexpr float kHomeHeading = 90;

  ClientBattleTest() {
    Settings().spawnPlace = [this](int userID) {
      const auto place = _places.find(userID);
      return place != _places.end() ? std::optional(place->second) : std::nullopt;
    };
    Settings().checksLevels = false;
    // Delays the other servers, so that the first one is chosen as the fastest.
    for (int index = 1; index < 3; ++index) Server(index).Server().Faults().delay = 0.5;
  }

  // --- Into a battle, and out of it

  // Starts a battle from the menu, with `otherPlayers` besides the client. In modes with teams, every second one is an
  // enemy.
  void Begin(int otherPlayers = 1, GameModeType mode = kTeams) {
    EnterMenu();
    RoomConnectorsFactory::FastJoinRoom(mode, "Harbor");
    for (int i = 0; i < otherPlayers; ++i) Join(mode);
    AwaitBattle();
    AwaitBattles();
    if (otherPlayers > 0) RemoveSea();
    Errors();
  }
  // Removes the map's own battle units, so that a test has only those that it creates.
  void RemoveSea() {
    backend::Units& units = RoomOf(*others.back()).GetFight().GetUnits();
    while (!units.All().empty()) units.Remove(units.All().front().ID());
  }
  // Goes to the menu. Starts the game first if necessary.
  void EnterMenu() {
    if (!account) account = &StartGame();
    ASSERT_TRUE(AwaitMenu());
  }
  // Adds another player, who searches for a battle.
  Other& Join(GameModeType mode = kTeams) {
    Other& other = NewPlayer();
    other.isScripted = true;
    other.Search(mode, 0, MapList::GetMap("Harbor")->MapID);
    return other;
  }
  static void AwaitBattle() {
    ASSERT_TRUE(Await([] { return IsInBattle(); }, 20));
  }
  // Waits for the menu, and closes the screens with the battle's results. Returns false if `seconds` were not enough.
  static bool AwaitMenu(float seconds = 10) {
    return Await(
        [] {
          SkipResults();
          return CustomSceneManager::IsCurrentSceneIsMenu() && !Connection().IsConnected();
        },
        seconds);
  }

  // Breaks the client's connection and goes to the menu. Return() leads back into the battle.
  void LoseConnection() {
    MyClient().Disconnect();
    const auto popup = [] { return PopupManagerV2::Instance().GetCurrentPopup(PopupPriority::Critical); };
    ASSERT_TRUE(Await([&] { return popup() != nullptr; }));
    dynamic_cast<GameErrorPopupV2&>(*popup()).OnOkBtnClicked();
    ASSERT_TRUE(AwaitMenu());
    _lost = BattleServerConnectionController::TryGetLastDisconnectedRoomData();
    ASSERT_TRUE(_lost);
  }
  void Return() {
    RoomConnectorsFactory::ReconnectToRoom(_lost->BattleServerID, _lost->RoomID);
    AwaitBattle();
  }

  // --- The players

  static BattleServerConnectionController& Connection() { return BattleServerConnectionController::Instance(); }
  static bool IsInBattle() { return Connection().Battle() && Connection().Battle()->IsInit(); }
  static BattleManager& Battle() { return *engine::Ref(Connection().Battle()); }
  static IFirstLookBattlePlayer& Me() { return *engine::Ref(Battle().LocalPlayer()); }
  static BattleWeapon& MyWeapon() { return *engine::Ref(Me().WeaponController()->CurrentWeapon()); }
  // The client's body for this player.
  static ThirdLookBattlePlayer& BodyOf(const Other& other) {
    return *engine::Ref(Battle().FindThirdLookPlayer(other.Room().actor));
  }
  static const ScorePlayer& ScoreOf(const IBattlePlayer& player) {
    const ScorePlayer* const score = Battle().GameMode().GameScore().GetPlayer(player.UserID());
    if (!score) throw std::logic_error(player.UserName() + " is not on the scoreboard");
    return *score;
  }
  Other& Enemy(int index = 0) const { return FindOther(true, index); }
  Other& Ally(int index = 0) const { return FindOther(false, index); }

  // --- Spawning. SpawnMe() and Spawn() return when the weapon is ready and the spawn protection has ended.

  // Sets the position of the user's next spawns.
  void Place(int userID, const engine::Vec3& at, float heading) {
    _places[userID] = {.X = at.x, .Y = at.y, .Z = at.z, .RotationY = heading};
  }
  void SpawnMe(const engine::Vec3& at = kHome, float heading = kHomeHeading) {
    Place(Me().UserID(), at, heading);
    Battle().GameMode().SendSpawnRequest();
    AwaitReady(Me());
  }
  void Spawn(Other& other, const engine::Vec3& at = kAhead, float heading = kHomeHeading + 180) {
    Place(other.UserID(), at, heading);
    other.Spawn();
    AwaitReady(BodyOf(other));
  }

  // --- The client's mouse and keys

  static void Hold(std::string_view key, float seconds) {
    engine::Devices::SimulateKey(key, true);
    Run(seconds);
    engine::Devices::SimulateKey(key, false);
    engine::FrameLoop::Step(1.0f / 60);
  }
  static void Press(std::string_view key) { Hold(key, 0.05f); }
  static void HoldTrigger(bool isDown) { engine::Devices::SimulateMouseButton(engine::MouseButton::Left, isDown); }
  // Pulls the trigger once, and waits for the server's reply.
  static void FireOnce() {
    HoldTrigger(true);
    Run(0.03f);
    HoldTrigger(false);
    Run(0.3f);
  }
  static void LookAt(const engine::Vec3& point) {
    const auto wanted = [&] { return engine::Quat::Look(point - Me().Camera()->Owner().Position()).EulerAngles(); };
    ILookController& eyes = *Me().SoldierController()->LookController();
    auto* const overShoulder = dynamic_cast<TopDownLocalPlayerLookController*>(&eyes);
    if (!overShoulder) eyes.Spawn(wanted());
    // The camera over the shoulder moves when it turns, so approach the direction in steps.
    for (int turn = 0; overShoulder && turn < 6; ++turn) {
      const engine::Vec3 now = Me().Camera()->Owner().EulerAngles(), then = wanted();
      overShoulder->ResetRotation(eyes.X() + engine::DeltaAngle(now.y, then.y),
                                  eyes.Y() + engine::DeltaAngle(now.x, then.x));
      engine::FrameLoop::Step(1.0f / 60);
    }
    Run(0.05f);
  }
  static engine::Vec3 ChestOf(const IBattlePlayer& player) {
    return player.WorldPosition() + engine::Vec3{0, 1.25f, 0};
  }
  // Fires single shots at the chest until `victim` is dead.
  static void ShootDown(const IBattlePlayer& victim) {
    for (int shots = 0; shots < 25 && IsInBattle() && Battle().IsPlayed() && !victim.IsDead(); ++shots) {
      LookAt(ChestOf(victim));
      FireOnce();
    }
  }

  // --- The other players and the server

  // `shooter` fires until `victim` is dead.
  static void LetKill(Other& shooter, const IBattlePlayer& victim) {
    for (int shots = 0; shots < 25 && IsInBattle() && Battle().IsPlayed() && !victim.IsDead(); ++shots) {
      shooter.Shoot(victim.ActorID());
      Run(0.3f);
    }
  }
  // The client's connection, at the server's end.
  engine::ServerClient& MyClient() const {
    for (engine::ServerClient* client : Server().Server().Clients("BATTTLE")) {
      if (client->Authentication()->Get<int>(241) == account->Id()) return *client;
    }
    throw std::logic_error("The client is not connected");
  }
  // Sends an event only to the client, without changing the server's state. Returns when it has arrived.
  template <class Record>
  void SendToClient(const Record& event) const {
    MyClient().Send(battle::MessageOf(event));
    Run(0.1f);
  }

  // --- Time, and the log

  static void Run(float seconds) { engine::FrameLoop::Run(seconds); }
  static bool Await(const std::function<bool()>& condition, float seconds = 10) {
    return engine::FrameLoop::RunUntil(condition, seconds);
  }
  // The errors that were logged since the battle began, or since the last call.
  std::vector<std::string> Errors() {
    std::vector<std::string> errors = _lines.Take(engine::LogLevel::Error);
    std::ranges::move(_lines.Take(engine::LogLevel::Exception), std::back_inserter(errors));
    return errors;
  }

  backend::Account* account = nullptr;  // the player's account on the servers

 private:
  Other& FindOther(bool isEnemy, int index) const {
    for (const auto& other : others) {
      if (other->GetState() != Other::State::InBattle) continue;
      if (Battle().GameMode().IsPlayerEnemyForLocalPlayer(BodyOf(*other)) == isEnemy && index-- == 0) return *other;
    }
    throw std::logic_error("There is no such player in the battle");
  }
  static void AwaitReady(const IBattlePlayer& player) {
    ASSERT_TRUE(Await([&] { return !player.IsDead(); })) << player.UserName() << " has not spawned";
    ASSERT_TRUE(Await([&] { return !player.IsInvulnerable(); }));
    Run(0.5f);
  }

  std::map<int, battle::SpawnTransform> _places;  // by user id: where the player spawns
  std::optional<BattleServerConnectionController::LastDisconnectedRoom> _lost;
  LoggedLines _lines;
};
