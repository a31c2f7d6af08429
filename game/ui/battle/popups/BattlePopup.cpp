/*
 * Connects popups to a battle's input and events, and closes some of them by themselves.
 * Subscriptions made through _whileVisible last until the popup is disabled.
 */
#include "game/ui/battle/popups/BattlePopup.h"

#include "engine/base/Time.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/input/actions/InputActionWrappers.h"
#include "game/input/battle/BattleInputController.h"
#include "game/ui/battle/popups/PopupScores.h"
#include "game/ui/battle/widgets/IHUDManager.h"

using namespace engine;

ENGINE_DESCRIBE(BattlePopup) {
  is.Base<PopupInfoV2>();
}

void BattlePopup::TryInitPopupInputActionMap() {
  const auto& controls = BattleInputController::CurrentInputCtrlForUI;
  // Without a battle controller the popup uses the ordinary popup keys, and ListenTo is not
  // called.
  if (!controls) return PopupInfoV2::TryInitPopupInputActionMap();
  ListenTo(controls->EnableUIActionMapForPopup(Owner().InstanceId(), CurrentType()));
}

void BattlePopup::OnDisable() {
  // Ends the key subscriptions, since ListenTo adds them anew when the popup is shown again.
  // Otherwise one key press would act twice.
  _whileVisible.End();
  PopupInfoV2::OnDisable();
}

void CloseOnRespawn(PopupInfoV2& popup, IBattle& battle) {
  // Checked only once, at the time of the call: a player who dies later does not get this
  // behaviour.
  if (!battle.LocalPlayer() || !battle.LocalPlayer()->IsDead()) return;
  battle.OnSpawnPlayer.Add(&popup, [&popup](const IBattlePlayer* player, bool success) {
    // Other players' spawns and failed ones are ignored. The last check prevents a second Destroy
    // if the popup is already closed.
    if (success && player && player->IsLocalPlayer() && !popup.IsDestroyed()) popup.Destroy();
  });
}

ENGINE_DESCRIBE(DeadPlayerPopup) {
  is.Base<BattlePopup>();
  is.Methods<&DeadPlayerPopup::OnMenuBtnClicked>();
}

void DeadPlayerPopup::ListenTo(UI_BaseInputActionWrapper& anyKeys) {
  auto* const keys = dynamic_cast<UI_RespawnPopup_InputActionWrapper*>(&anyKeys);
  if (!keys) return;  // null for a spectator, because his popups have other input actions
  keys->OnRespawnPopupScoresInputActionPerformedEvent.Add(_whileVisible, [] { ShowScoresOfBattle(); });
  keys->OnRespawnPopupMenuInputActionPerformedEvent.Add(_whileVisible, [this] { OnMenuBtnClicked(); });
}

void DeadPlayerPopup::OnMenuBtnClicked() {
  if (IBattleUI* const screens = IBattleUI::Current()) screens->ShowGameMenuPopup();
}

ENGINE_DESCRIBE(TimedPopup) {
  is.Base<PopupInfoV2>();
}

void TimedPopup::OnEnable() {
  PopupInfoV2::OnEnable();
  // Restarts from the full time, because OnFrame has counted _currentLifeTime down.
  _currentLifeTime = _lifeTime;
}

void TimedPopup::OnFrame() {
  _currentLifeTime -= Time::Delta();
  if (_currentLifeTime < 0) Destroy();
}
