#include <cstdio>

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "engine/navigation/Navigation.h"
#include "engine/render/Camera.h"
#include "engine/scene/FrameLoop.h"
#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/BattleManagerAI.h"
#include "game/battle/bots/brain/BattlePlayerAIController.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/modes/BaseGameMode.h"
#include "game/battle/modes/bomb/BombGameMode.h"
#include "game/battle/modes/coins/CoinView.h"
#include "game/battle/modes/coins/MoneyBagGameMode.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/core/config/OptionsManager.h"
#include "tools/Sight.h"
#include "tools/tour/Tour.h"

// Walking and shooting for the interactive tour.

using namespace engine;

namespace tour {

namespace {

constexpr float kFrame = 1.0f / 60;

BattleManager* Battle() {
  BattleManager* const battle =
      BattleServerConnectionController::HasInstance() ? BattleServerConnectionController::Instance().Battle() : nullptr;
  return battle && battle->IsPlayed() && battle->LocalPlayer() ? battle : nullptr;
}

const IFirstLookBattlePlayer* Me() {
  BattleManager* const battle = Battle();
  return battle && !Ref(battle->LocalPlayer())->IsDead() ? battle->LocalPlayer() : nullptr;
}

const SceneObject& Eyes() {
  return Camera::Main()->Owner();
}

void Go(bool isGoing) {
  if (Devices::HasGamepad()) return Devices::SimulateGamepadAxis("lefty", isGoing ? -1.0f : 0.0f);
  Devices::SimulateKey("w", isGoing);
}

// Returns the nearest visible enemy, or null.
IBattlePlayer* EnemyInSight() {
  constexpr float kHalfViewDegrees = 45;
  const IFirstLookBattlePlayer* const me = Me();
  if (!me) return nullptr;
  const Vec3 eye = Eyes().Position();
  IBattlePlayer* nearest = nullptr;
  for (const Ref<IBattlePlayer>& player : Battle()->BattlePlayers()) {
    if (!player || player->IsDead() || !Battle()->GameMode().ArePlayersEnemies(*me, *player)) continue;
    if (!IsInSight(*player, Eyes(), kHalfViewDegrees)) continue;
    if (!nearest || Distance(eye, ChestOf(*player)) < Distance(eye, ChestOf(*nearest))) nearest = player.Get();
  }
  return nearest;
}

// Returns what a bot of this client is doing, or an empty text.
std::string ActionOf(const IBattlePlayer& player) {
  const auto* const battle = dynamic_cast<BattleManagerAI*>(Battle());
  if (!battle || !battle->AI()) return "";
  for (const auto& bot : battle->AI()->Bots()) {
    if (bot->BotPlayer().ActorID() == player.ActorID()) return Format(", {0}", bot->ActiveBranch());
  }
  return "";
}

}  // namespace

void PrintBattle() {
  const IFirstLookBattlePlayer* const me = Me();
  if (!me) return void(std::printf("dead, or in no battle\n"));
  const Vec3 here = me->WorldPosition();
  std::printf("at %.1f %.1f (height %.1f), %s, health %d\n", here.x, here.z, here.y, EnumText(me->Team()).c_str(),
              static_cast<int>(me->Health()));
  if (auto* const mode = dynamic_cast<BombRoundsGameMode*>(&Battle()->GameMode())) {
    const Vec3 bomb = mode->Bomb().BombPosition().value_or(Vec3());
    const IBattlePlayer* const bearer = mode->Bomb().BombBearer();
    std::printf("  the bomb: %s %.1f %.1f %s\n", EnumText(mode->Bomb().BombCurrentState()).c_str(), bomb.x, bomb.z,
                bearer ? bearer->UserName().c_str() : "");
  }
  if (auto* const mode = dynamic_cast<MoneyBagGameMode*>(&Battle()->GameMode())) {
    for (const auto& [id, coin] : mode->FreeCoins()) {
      std::printf("  a coin %.1f %.1f\n", coin->Owner().Position().x, coin->Owner().Position().z);
    }
  }
  for (const Ref<IBattlePlayer>& player : Battle()->BattlePlayers()) {
    if (!player || player.Get() == static_cast<const IBattlePlayer*>(me)) continue;
    const Vec3 place = player->WorldPosition();
    std::printf("  %s %s %s%.1f %.1f%s\n", player->UserName().c_str(), EnumText(player->Team()).c_str(),
                player->IsDead() ? "dead " : "", place.x, place.z, ActionOf(*player).c_str());
  }
}

void WalkTo(Vec2 goal) {
  constexpr float kArrivalMetres = 0.5f, kWalkTimeoutSeconds = 25;
  const IFirstLookBattlePlayer* me = Me();
  if (!me) return void(std::printf("dead, or in no battle\n"));
  const NavFilter onFoot{.areaMask = 1 << Navigation::AreaIndex("Walkable")};
  const auto from = Navigation::Sample(me->WorldPosition(), 2, onFoot);
  const auto to = Navigation::Sample({goal.x, me->WorldPosition().y, goal.y}, 6, onFoot);
  NavPath path;
  if (!from || !to || !Navigation::CalculatePath(*from, *to, path, onFoot)) return void(std::printf("no way there\n"));
  const float begun = Time::Now(), health = static_cast<float>(me->Health());
  const char* end = nullptr;
  // Index of the next corner to walk to. Begins with the path's start, because the player may stand outside the
  // navigation mesh, for example beside a crate.
  size_t corner = 0;
  Go(true);
  for (;;) {
    me = Me();
    if (!me) {
      end = "dead";
      break;
    }
    const Vec3 here = me->WorldPosition();
    while (corner < path.corners.size() &&
           Vec2{path.corners[corner].x - here.x, path.corners[corner].z - here.z}.Length() < kArrivalMetres)
      ++corner;
    if (corner >= path.corners.size()) break;
    const char* const stopReason = EnemyInSight()                              ? "an enemy in sight"
                                   : static_cast<float>(me->Health()) < health ? "hurt"
                                   : Time::Now() - begun > kWalkTimeoutSeconds ? "no further"
                                                                               : nullptr;
    if (stopReason) {
      end = stopReason;
      break;
    }
    const Vec2 way = DegreesTo(path.corners[corner] + Vec3{0, 1.6f, 0}, Eyes());
    Turn({Clamp(way.x, -6.0f, 6.0f), Clamp(way.y, -2.0f, 2.0f)});
  }
  Go(false);
  StopTurning();
  FrameLoop::Step(kFrame);
  std::printf("%s\n", end ? end : "arrived");
}

void Fight(float seconds) {
  constexpr float kBurstSeconds = 0.6f, kPauseSeconds = 0.3f, kFireAngleDegrees = 3, kMaxTurnDegrees = 4;
  const float begun = Time::Now();
  bool isFiring = false;
  const auto fire = [&](bool isDown) {
    if (OptionsManager::EnableAutoshot()) return;  // weapons fire automatically
    if (std::exchange(isFiring, isDown) == isDown) return;
    if (Devices::HasGamepad()) return Devices::SimulateGamepadAxis("righttrigger", isDown ? 1.0f : 0.0f);
    Devices::SimulateMouseButton(MouseButton::Left, isDown);
  };
  while (Time::Now() - begun < seconds) {
    const IBattlePlayer* const enemy = EnemyInSight();
    if (!enemy) {
      fire(false);
      if (!Me()) break;
      FrameLoop::Step(kFrame);
      continue;
    }
    const Vec2 way = DegreesTo(ChestOf(*enemy), Eyes());
    Turn({Clamp(way.x, -kMaxTurnDegrees, kMaxTurnDegrees), Clamp(way.y, -kMaxTurnDegrees, kMaxTurnDegrees)});
    fire(way.Length() < kFireAngleDegrees && std::fmod(Time::Now(), kBurstSeconds + kPauseSeconds) < kBurstSeconds);
  }
  fire(false);
  StopTurning();
  FrameLoop::Step(kFrame);
  std::printf("%s\n", !Me() ? "dead" : EnemyInSight() ? "he still stands" : "nobody in sight");
}

}  // namespace tour
