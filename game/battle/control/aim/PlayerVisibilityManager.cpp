/*
 * Refreshes the VisibilityInfo of the listed targets and raises events when visibility or
 * closeness changes. Update does nothing until Init has supplied the player, the relationships and
 * the players list. It walks the target list shared through ShotAssistant and stores each distance
 * before it calls CalculateVisibility, which needs it.
 * ShotAssistant::FindAutoCorrectionPartViewportProject picks its target from the stored
 * projections, so a skipped update leaves it with older data.
 */
#include "game/battle/control/aim/PlayerVisibilityManager.h"

#include "engine/input/Devices.h"
#include "engine/render/Camera.h"
#include "game/battle/config/MoveSendTimer.h"
#include "game/battle/contracts/BattleUnitViewBase.h"
#include "game/battle/contracts/IBattlePlayersList.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IPlayersRelationshipsController.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/control/aim/ShotAssistant.h"
#include "game/battle/weapons/ColdWeapon.h"
#include "game/core/config/OptionsManager.h"
#include "game/input/battle/IBattleInputController.h"

using namespace engine;

void PlayerVisibilityManager::Init(IFirstLookBattlePlayer& localPlayer,
                                   const IPlayersRelationshipsController& relationships,
                                   const IBattlePlayersList& players) {
  _localPlayer = &localPlayer;
  _playersRelationshipsCtrl = &relationships;
  _playersList = &players;
}

// The option, a touch screen and a gamepad in use each count as aim assistance. Without a soldier
// or an input controller, no gamepad is assumed.
bool PlayerVisibilityManager::IsDue() const {
  if (MoveSendTimer::IsDue() || OptionsManager::EnableAutoaim() || Devices::HasTouchScreen()) return true;
  const ISoldierController* const soldier = _localPlayer->SoldierController();
  return soldier && soldier->InputCtrl() && soldier->InputCtrl()->IsGamepadInUse();
}

void PlayerVisibilityManager::Update() {
  if (!_localPlayer || !_playersRelationshipsCtrl || !_playersList) return;
  if (!IsDue()) return;
  const bool isDead = _localPlayer->IsDead();
  const Camera* const eye = Camera::Main();
  if (!eye) return;

  const Vec3 from = isDead ? eye->Owner().Position() : _localPlayer->WorldPosition();
  // The empty list of units matters only if no target list exists yet; otherwise GetTargets
  // ignores it.
  const ShotAssistant::Targets& targets = ShotAssistant::GetTargets(*_playersList, {}, *_playersRelationshipsCtrl);
  for (size_t i = 0; i < targets.size(); ++i) {  // an event handler may change the list
    BaseThirdLookCombatUnit* const target = targets[i].Get();
    if (!target) continue;
    target->VisibilityInfo.DistanceToLocalPlayer = Distance(from, target->WorldPosition());
    if (!isDead) CalculateVisibility(*target, *eye);
  }
}

void PlayerVisibilityManager::ForgetAll() {
  if (!_playersRelationshipsCtrl || !_playersList) return;
  for (const auto& target : ShotAssistant::GetTargets(*_playersList, {}, *_playersRelationshipsCtrl)) {
    // No event is raised for this. The next check starts from false, so a target in view is
    // announced again.
    if (target) target->VisibilityInfo = {};
  }
}

void PlayerVisibilityManager::CalculateVisibility(BaseThirdLookCombatUnit& target, const Camera& eyes) {
  constexpr float kMaxBladeAngle = 50;  // degrees
  VisibilityInfo& info = target.VisibilityInfo;
  const bool wasVisible = info.IsVisible, wasClose = info.IsClose;
  info.AngleComparableProjection = AngleComparableProjection(target, target.Owner(), eyes, std::nullopt, LAYER_MASK);
  info.IsVisible = info.AngleComparableProjection.IsContainerVisibleByObject;
  info.AngleToCamera = info.AngleComparableProjection.Angle;

  const IWeaponController* const weapons = _localPlayer->WeaponController();
  const ColdWeapon* const knife = weapons ? weapons->CurrentKnife() : nullptr;
  // Comparing the cameras rules out closeness while the view does not come from the player's own
  // camera.
  info.IsClose = knife && &eyes == _localPlayer->Camera() && info.IsVisible &&
                 info.DistanceToLocalPlayer < knife->ShortRange && info.AngleToCamera < kMaxBladeAngle &&
                 _playersRelationshipsCtrl->IsEnemyForLocalPlayer(target);

  const auto* const unit = dynamic_cast<const BattleUnitViewBase*>(&target);
  // The events come after the fields are written, so handlers see a complete result.
  if (info.IsVisible != wasVisible) OnPlayerVisibilityStateChangeEvent(target);
  // Among the battle units only dogs raise this event; a target that is not a BattleUnitViewBase
  // counts as a fighter.
  if (info.IsClose != wasClose && (!unit || unit->UnitType == BattleUnitType::Dog)) OnPlayerIsCloseEvent(target);
}
