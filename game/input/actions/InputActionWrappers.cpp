/*
 * Connects the actions of an input map to the code that answers them. Player and spectator
 * wrappers walk through the actions of their map and bind each one found in a constant table to a
 * handler method; the wrapper of the respawn popup forwards its actions to events instead.
 * Subscriptions are registered under the wrapper itself, which is how Unsubscribe finds them again
 * without a list. Handlers are checked at the time of the call, not when they are bound.
 */
#include "game/input/actions/InputActionWrappers.h"

#include "engine/input/InputActionAsset.h"

using namespace engine;

namespace {

// Pointers to members, so that a row of a table can name the phase without having an action yet.
constexpr auto kStarted = &InputAction::Started, kPerformed = &InputAction::Performed,
               kCanceled = &InputAction::Canceled;

template <class Handler>
struct Operation {
  std::string_view action;
  Event<> InputAction::*phase;
  // A call through this pointer is virtual, so it reaches the override of the actual handler.
  void (Handler::*answer)();
};

using H = IInputActionsHandler;
// An action may have several rows, one for each phase that matters: ExplosionGrenade has three.
// The order of the rows does not matter for finding them. An action that has no row here gets no
// receiver from this table.
constexpr Operation<H> kOperations[] = {
    {"ExplosionGrenade", kStarted, &H::OnExplosionGrenadeStarted},
    {"TacticalGrenade", kStarted, &H::OnTacticalGrenadeStarted},
    {"ExplosionGrenade", kCanceled, &H::OnExplosionGrenadeCanceled},
    {"TacticalGrenade", kCanceled, &H::OnTacticalGrenadeCanceled},
    {"ExplosionGrenade", kPerformed, &H::OnExplosionGrenadePerformed},
    {"TacticalGrenade", kPerformed, &H::OnTacticalGrenadePerformed},
    {"Killstreak_1", kPerformed, &H::OnKillstreak_1_Performed},
    {"Killstreak_2", kPerformed, &H::OnKillstreak_2_Performed},
    {"InterruptKillstreak_1", kPerformed, &H::OnKillstreak_1_InterruptionPerformed},
    {"InterruptKillstreak_2", kPerformed, &H::OnKillstreak_2_InterruptionPerformed},
    {"PlaceBattleUnit", kPerformed, &H::OnPlaceBattleUnitPerformed},
    {"Crouch", kPerformed, &H::OnCrouchPerformed},
    {"Jump", kStarted, &H::OnJumpPressed},
    {"Jump", kCanceled, &H::OnJumpReleased},
    {"DropBomb", kPerformed, &H::OnDropBombPerformed},
    {"PlaceBomb", kStarted, &H::OnPlaceBombPressed},
    {"PlaceBomb", kCanceled, &H::OnPlaceBombReleased},
    {"Quickshot", kPerformed, &H::OnQuickShotPerformed},
    {"Booster", kPerformed, &H::OnBoosterPerformed},
    {"ReloadInspect", kPerformed, &H::OnReloadInspectPerformed},
    {"NextWeapon", kPerformed, &H::OnNextWeaponPerformed},
    {"PrevWeapon", kPerformed, &H::OnPrevWeaponPerformed},
    {"NextMainWeapon", kPerformed, &H::OnNextMainWeaponPerformed},
    {"Weapon_1", kPerformed, &H::OnWeapon_1_Performed},
    {"Weapon_2", kPerformed, &H::OnWeapon_2_Performed},
    {"Weapon_3", kPerformed, &H::OnWeapon_3_Performed},
    {"Weapon_4", kPerformed, &H::OnWeapon_4_Performed},
    {"Weapon_5", kPerformed, &H::OnWeapon_5_Performed},
    {"Weapon_6", kPerformed, &H::OnWeapon_6_Performed},
    {"QuickSwitchWeapon", kPerformed, &H::OnQuickSwitchWeaponPerformed},
    {"Sprint", kStarted, &H::OnSprintStarted},
    {"Sprint", kCanceled, &H::OnSprintCanceled},
    {"DropWeapon", kPerformed, &H::OnDropWeaponPerformed},
    {"ShowPopup_TabScore", kPerformed, &H::OnShowTabScorePopupPerformed},
    {"ShowPopup_GameMenu", kPerformed, &H::OnShowGameMenuPopupPerformed},
    {"ShowPopup_Chat", kPerformed, &H::OnShowChatPopupPerformed},
    {"Pickup", kPerformed, &H::OnPickDroppedPerformed},
    {"Zoom", kStarted, &H::OnZoomPressed},
    {"Zoom", kCanceled, &H::OnZoomReleased},
    {"CancelZoom", kCanceled, &H::OnZoomCanceled},
    {"Fire", kStarted, &H::OnFirePressed},
    {"Fire", kCanceled, &H::OnFireReleased},
    {"HipFire", kStarted, &H::OnHipFirePressed},
    {"HipFire", kCanceled, &H::OnHipFireReleased},
    {"Cancel", kPerformed, &H::OnZoomCanceled_DebugForced},
};

using S = IInputActionsHandlerForSpectator;
constexpr Operation<S> kSpectatorOperations[] = {
    {"NextPlayer", kPerformed, &S::OnNextPlayerPerformed},
    {"PrevPlayer", kPerformed, &S::OnPrevPlayerPerformed},
    {"UnfollowPlayer", kPerformed, &S::OnUnfollowPlayerPerformed},
    {"ToggleViewType", kPerformed, &S::OnToggleViewTypePerformed},
};

// Actions that have no handler method in this action map.
constexpr struct Unlinked {
  // Both names must match. ReloadInspect is left out in Player_Tutorial, but is linked in other
  // maps that contain it.
  std::string_view map, action;
  bool operator==(const Unlinked&) const = default;
} kUnlinked[] = {{"Spectator", "Zoom"},  // its value is read every frame
                 {"Player_Tutorial", "ReloadInspect"},
                 {"Player_Killstreak_Flamer", "Sprint"},
                 {"Player_Killstreak_EnergyShield", "DropBomb"}};

// Goes from the actions of the map to the table, so a row whose action is missing in this map is
// simply not used. This lets maps with different sets of actions share one table.
template <class Handler, size_t N>
void Link(const Object& wrapper, InputActionMap& map, const Operation<Handler> (&operations)[N], Ref<Handler> handler) {
  for (InputAction& action : map.Actions()) {
    if (std::ranges::count(kUnlinked, Unlinked{map.Name(), action.Name()}) > 0) continue;
    for (const Operation<Handler>& operation : operations) {
      // There is no break after a match, because further rows may bind other phases of the same
      // action.
      if (operation.action != action.Name()) continue;
      (action.*operation.phase).Add(&wrapper, [handler, answer = operation.answer] {
        // The lambda holds a Ref and tests it on each call, so input that arrives without a
        // handler is ignored. The star in front binds first: this is (*handler).*answer.
        if (handler) (*handler.*answer)();
      });
    }
  }
}

}  // namespace

const std::string& BaseInputActionWrapper::Name() const {
  return _inputActions->Name();
}
bool BaseInputActionWrapper::Enabled() const {
  return _inputActions->IsEnabled();
}
void BaseInputActionWrapper::Enable() {
  _inputActions->Enable();
}
void BaseInputActionWrapper::Disable() {
  _inputActions->Disable();
}

void BaseInputActionWrapper::TakeOver(const BaseInputActionWrapper& from) {
  _inputActions->TakeOver(*from._inputActions);
}

// Only stores the map; receivers are added in Subscribe.
BaseInputActionWrapper::BaseInputActionWrapper(InputActionMap& map) : _inputActions(&map) {}

// Removes this wrapper from all three phases of every action in the map. That covers the table,
// the shop and the forwarded events, as long as new subscriptions also use the wrapper as their
// receiver.
void BaseInputActionWrapper::Unsubscribe() {
  for (InputAction& action : _inputActions->Actions()) {
    for (const auto phase : {kStarted, kPerformed, kCanceled}) (action.*phase).RemoveReceiver(*this);
  }
}

void Player_InputActionWrapper::Subscribe() {
  Link(*this, *_inputActions, kOperations, _inputActionsHandler);
  for (InputAction& action : _inputActions->Actions()) {
    // Empty for names that are not in ShopAction, and those are skipped. ShopRow_3, for example,
    // becomes ShopAction::ShopRow_3. The table above has no shop names, so no action is answered
    // twice.
    const auto shopAction = ParseEnum<ShopAction>(action.Name());
    if (!shopAction) continue;
    action.Performed.Add(this, [handler = _inputActionsHandler, shopAction = *shopAction] {
      if (handler) handler->OnShopActionPerformed(shopAction);
    });
  }
}

void Spectator_InputActionWrapper::Subscribe() {
  // A spectator keeps the player's actions, as far as his map contains them, and gets four more.
  // They go to a second handler reference, which is tested separately.
  Player_InputActionWrapper::Subscribe();
  Link(*this, *_inputActions, kSpectatorOperations, _inputActionsHandlerForSpectator);
}

void UI_BaseInputActionWrapper::ForwardAction(std::string_view action, const Event<>& event) {
  // Captures the event by reference, so it must exist for as long as the subscription; do not pass
  // a temporary. Receivers that join the event later are called too.
  _inputActions->Action(action).Performed.Add(this, [&event] { event(); });
}

// Does not use the table: here ShowPopup_TabScore and ShowPopup_GameMenu raise events of the popup
// and do not call the handler methods that the table gives them.
void UI_RespawnPopup_InputActionWrapper::Subscribe() {
  ForwardAction("Spawn", OnRespawnPopupSpawnInputActionPerformedEvent);
  ForwardAction("Kit_1", OnRespawnPopupKit1InputActionPerformedEvent);
  ForwardAction("Kit_2", OnRespawnPopupKit2InputActionPerformedEvent);
  ForwardAction("Kit_3", OnRespawnPopupKit3InputActionPerformedEvent);
  ForwardAction("Kit_4", OnRespawnPopupKit4InputActionPerformedEvent);
  ForwardAction("Kit_5", OnRespawnPopupKit5InputActionPerformedEvent);
  ForwardAction("ShowPopup_TabScore", OnRespawnPopupScoresInputActionPerformedEvent);
  ForwardAction("ShowPopup_GameMenu", OnRespawnPopupMenuInputActionPerformedEvent);
}
