/*
 * Moves the spectator's object in each frame, by free flight or by easing it towards a place
 * relative to the followed fighter. Init can choose a fighter at the start, and later steps
 * through the actor numbers can replace him. Choosing a fighter also looks up his head, which the
 * first-person view needs; without it the view from behind is used. Listeners are told after the
 * new state is stored, so they can read it back.
 */
#include "game/battle/control/spectator/MoveControllerForSpectator.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IThirdLookBattlePlayer.h"
#include "game/battle/weapons/PlayerBodyPart.h"
#include "game/input/battle/BattleInputControllerForSpectator.h"
#include "game/maps/settings/RoomSettings.h"

using namespace engine;

ENGINE_DESCRIBE(MoveControllerForSpectator) {
  using M = MoveControllerForSpectator;
  is.Fields<&M::_moveSpeed, &M::_firstLookCamPos, &M::_firstLookCamRot>();
}

void MoveControllerForSpectator::Init(IBattle& battle) {
  // The flag is static and outlives this object, so a value from an earlier battle has to be
  // cleared here.
  IsFirstLookViewSimulationEnabled = false;
  _battle = &battle;
  if (UsersIDToFollowFromStart <= 0) return;
  _playerToFollow = dynamic_cast<IThirdLookBattlePlayer*>(battle.GetPlayerByUserID(UsersIDToFollowFromStart));
  if (!_playerToFollow) return;
  FindPlayerToFollowHead();
  OnSpectatingPlayerChangedEvent(_playerToFollow.Get());
}

// Tries to follow the player with the next or previous actor number. Numbers start at 1. A player who replaces another
// may have a number above the room's size.
void MoveControllerForSpectator::StepActorNumber(int step) {
  if (!_battle) return;
  int last = _battle->RoomSettings().MaxPlayers;
  for (const Ref<IBattlePlayer>& player : _battle->BattlePlayers()) {
    if (player) last = std::max<int>(last, player->ActorID());
  }
  // Adding the count before the remainder keeps a step back from going negative. With a last
  // number of 10, the count is 11: from 0 a step back gives (0 - 1 + 11) % 11 = 10, and from 10 a
  // step forward gives 0.
  const int numbers = last + 1;
  _currentPlayerToFollowIndex = (_currentPlayerToFollowIndex + step + numbers) % numbers;
  Log::Info("Try spectate actor id '{0}'", _currentPlayerToFollowIndex);
  TryToFindPlayerToFollow();
  // This also fires when the step found nobody new, with the fighter who is still followed, so
  // listeners must accept repeats.
  if (_playerToFollow) OnSpectatingPlayerChangedEvent(_playerToFollow.Get());
}

// The tried number is kept even if this fails. The next step therefore goes past an unused number
// instead of trying it again.
void MoveControllerForSpectator::TryToFindPlayerToFollow() {
  IBattlePlayer* const player = _battle->GetPlayer(_currentPlayerToFollowIndex);
  if (!player) {
    return Log::Error("[MoveControllerForSpectator.TryToFindPlayerToFollow] Can't find player with actor id '{0}'!",
                      _currentPlayerToFollowIndex);
  }
  if (auto* const fighter = dynamic_cast<IThirdLookBattlePlayer*>(player)) {
    _playerToFollow = fighter;
    FindPlayerToFollowHead();
  }
}

void MoveControllerForSpectator::FindPlayerToFollowHead() {
  // Cleared first, so that a failed search cannot leave the head of the previous fighter in place.
  _playerToFollowHEAD = nullptr;
  for (const auto* const part : _playerToFollow->Body().GetComponentsInChildren<ThirdLookPlayerBodyPart>(true)) {
    if (part->HitZone() != PlayerHitZone::HEAD) continue;
    // The hit zone sits on a child object; its parent is what the camera follows.
    _playerToFollowHEAD = part->Owner().Parent();
    return;
  }
  Log::Error("[MoveControllerForSpectator.FindPlayerToFollowHead] Can't find the head of {0}!",
             _playerToFollow->ToIDsAndNameString());
}

void MoveControllerForSpectator::UnfollowPlayer() {
  _playerToFollow = nullptr;
  _playerToFollowHEAD = nullptr;
  IsFirstLookViewSimulationEnabled = false;
  OnSpectatingPlayerChangedEvent(nullptr);
}

void MoveControllerForSpectator::ToggleViewType() {
  // Without a followed fighter the result is false, whatever the flag was before.
  IsFirstLookViewSimulationEnabled = _playerToFollow && !IsFirstLookViewSimulationEnabled;
}

void MoveControllerForSpectator::OnFrame() {
  const auto* const input = _battle ? dynamic_cast<BattleInputControllerForSpectator*>(_battle->InputCtrl()) : nullptr;
  if (!input) return;
  // Stop following a player who has left, because his body returns to the pool.
  if (_playerToFollow && _battle->GetPlayer(_playerToFollow->ActorID()) != _playerToFollow.Get()) UnfollowPlayer();
  if (_playerToFollow) return Follow(*input);
  Fly(*input);
}

void MoveControllerForSpectator::Fly(const BattleInputControllerForSpectator& input) {
  const Vec2 stick = input.MoveInputVector();
  const Vec3 way = Owner().TransformDirection({stick.x, input.MoveUpDownInput(), stick.y});
  // The cap of 1 limits the move in a long frame to the length of the input vector. At a speed of
  // 10, a frame of 0.5 s uses 1 instead of 5.
  Owner().SetPosition(Owner().Position() + way * Clamp01(_moveSpeed * Time::Delta()));
}

void MoveControllerForSpectator::Follow(const BattleInputControllerForSpectator& input) {
  constexpr float kMinDistance = 1, kMaxDistance = 50;  // metres
  constexpr float kShoulderHeight = 1.5f;
  // A notch of the wheel arrives in a single frame, so the zoom must not depend on the frame's duration.
  constexpr float kMetresANotch = 0.5f;
  // The distance also changes during the view from the head, where it shows only after the return
  // to the view from behind. An input of 1 brings 3 down to 2.5.
  _playerToFollowDistance =
      Clamp(_playerToFollowDistance - input.ZoomDeltaInput() * kMetresANotch, kMinDistance, kMaxDistance);

  // At a speed of 1 and a frame of 0.02 s the share is 0.02. The head view then covers 6 % of the
  // remaining way and 2 % of the turn, and the view from behind covers 20 % of the way.
  const float followShare = _moveSpeed * Time::Delta();
  if (IsFirstLookViewSimulationEnabled && _playerToFollowHEAD) {
    const SceneObject& head = *_playerToFollowHEAD;
    return Owner().SetPositionAndRotation(
        Lerp(Owner().Position(), head.TransformPoint(_firstLookCamPos), followShare * 3),
        Lerp(Owner().Rotation(), head.Rotation() * Quat::Euler(_firstLookCamRot), followShare));
  }
  // The direction is the spectator's own, which the look input turns, so looking around swings the
  // camera around the fighter at the chosen distance.
  const Vec3 behind =
      _playerToFollow->WorldPosition() + Vec3::Up() * kShoulderHeight - Owner().Forward() * _playerToFollowDistance;
  Owner().SetPosition(Lerp(Owner().Position(), behind, followShare * 10));
}
