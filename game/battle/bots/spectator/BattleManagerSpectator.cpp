/*
 * Runs a battle that is only watched. The server's state is completed with an invented local
 * player and given to the normal start of a battle, during which the camera body is created. The
 * move controller then decides which fighter is followed, and its changes are passed on to this
 * class's listeners. While the battle is played, speeds and fire rates of the other players are
 * estimated from their positions and shots.
 */
#include "game/battle/bots/spectator/BattleManagerSpectator.h"

#include <limits>

#include "engine/render/Camera.h"
#include "game/battle/contracts/BattleLifecycle.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/contracts/Shot.h"
#include "game/battle/control/cameras/BattleCameraManager.h"
#include "game/battle/control/spectator/MoveControllerForSpectator.h"
#include "game/battle/modes/BaseGameMode.h"
#include "game/battle/players/FighterManager.h"
#include "game/battle/players/local/FirstLookBattlePlayerForSpectating.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/input/battle/BattleInputControllerForSpectator.h"
#include "game/net/battle/state/GameState.h"

using namespace engine;
using namespace battle;

namespace {

// Adds a local player to the game state. The server has no fighter for a spectator, but BattleManager needs one. The
// added player cannot be hurt.
GameStateRequestDataContract WithSpectatorAsPlayer(const GameStateForSpectatorRequestDataContract& seen) {
  // The largest int serves as both health and energy.
  constexpr int kEndlessHealth = std::numeric_limits<int>::max();
  constexpr float kWalkSpeed = 4.1f, kCrouchSpeed = 3, kRunSpeed = 5.2f;
  // Everything that the server did send is taken over first, then the local player's data and the
  // shot assist settings are filled in.
  GameStateRequestDataContract state{seen};
  state.ActorData = {.ActorInfo =
                         PlayerInfoDataContract{
                             .Health = kEndlessHealth,
                             .Energy = kEndlessHealth,
                             .Team = BattleTeam::Swat,
                             .CurrentKit = {.Speed = kWalkSpeed, .CrouchSpeed = kCrouchSpeed, .RunSpeed = kRunSpeed},
                             .MotorSettingDC = {.Speed = kWalkSpeed,
                                                .CrouchSpeed = kCrouchSpeed,
                                                .RunSpeed = kRunSpeed,
                                                .SprintSpeed = kRunSpeed,
                                                .JumpSpread = 6}},
                     .UserName = "LocalPlayer"};
  state.ShotAssistConfig = {
      .MaxPower = 11, .MinAngle = 10, .MaxAngle = 50, .MinDistance = 30, .LowAngle = 0.2f, .ZoomPower = 11};
  return state;
}

}  // namespace

void BattleManagerSpectator::SetGameStateForSpectator(const GameStateForSpectatorRequestDataContract& state,
                                                      const MapWaypointsDataContract& waypoints) {
  // This must come first: `_spectator` is set by GetFirstLookPlayer and is used from the next
  // lines on.
  SetGameState(WithSpectatorAsPlayer(state), waypoints);
  // The free camera starts where the active camera is, with the same view.
  const SceneObject& area = BattleCameraController()->activeCamera()->Owner();
  _spectator->Body().SetPosition(area.Position());
  _spectator->Body().SetRotation(area.Rotation());
  // The mover reports a pointer to a remote player, while listeners here get a reference to any
  // kind of player. SpectatingPlayer supplies it, so they also get a valid player when nobody is
  // followed.
  MoveControllerForSpectator& mover = _spectator->MoveController();
  mover.OnSpectatingPlayerChangedEvent.Add(
      this, [this](IThirdLookBattlePlayer*) { OnSpectatingPlayerChangedEvent(SpectatingPlayer()); });
  // Init comes after the subscription, so that a change raised during Init would reach the
  // listeners too.
  mover.Init(*this);
  LogLifecycle("Game state request for spectator data processed");
}

// Creates the body under the game root and remembers its component, on which the other methods
// here depend.
IFirstLookBattlePlayer& BattleManagerSpectator::GetFirstLookPlayer() {
  const Ref<SceneObject> body = FighterManager::GetLocalPlayerForSpectating(&GameRoot());
  _spectator = body->GetComponent<FirstLookBattlePlayerForSpectating>();
  return *_spectator;
}

// The move controller is asked each time, so there is no second record of the followed player that
// could become outdated.
IBattlePlayer& BattleManagerSpectator::SpectatingPlayer() const {
  if (IBattlePlayer* const followed = _spectator->MoveController().PlayerToFollow()) return *followed;
  return *_spectator;
}

// Needs `_spectator`, so GetFirstLookPlayer must have run before.
IBattleInputController& BattleManagerSpectator::CreateInputController() {
  auto& input =
      BattleInputControllerForSpectator::CreateControllerForSpectator(_spectator->ControlledSpectator(), *this);
  input.SkipEnterBattlePopup();
  return input;
}

// Nothing is spawned here: the battle camera is switched off, and the game mode catches up with
// the battle that is already running.
void BattleManagerSpectator::StartPlay() {
  LogLifecycle("BATTLE IS READY TO SPECTATE NOW!");
  BattleCameraController()->Deactivate();
  GameMode().CatchUp();
}

void BattleManagerSpectator::CustomUpdate() {
  BattleManagerAI::CustomUpdate();
  if (!IsPlayed()) return;
  // Speed is estimated from the position in each update, after the base class has done its own.
  // Entries in the list can be empty.
  for (const Ref<ThirdLookBattlePlayer>& player : ThirdLookPlayers()) {
    if (player) player->ApproximateSpeed.Calculate(player->WorldPosition());
  }
}

void BattleManagerSpectator::PlayerShot(ActorId actorID, const Shot& shot) {
  BattleManagerAI::PlayerShot(actorID, shot);
  // The shooter is null if the id belongs to no remote player, and the weapon can be null too. In
  // both cases the shot is still handled by the base class, but no fire rate is estimated.
  ThirdLookBattlePlayer* const shooter = FindThirdLookPlayer(actorID);
  if (const BattleWeapon* weapon = shooter ? shooter->WeaponController()->Item(shot.WpnSlotIndex) : nullptr) {
    shooter->ApproximateFirerate.Calculate(*weapon);
  }
}
