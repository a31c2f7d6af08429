#include "game/ui/battle/popups/respawn/RespawnPopupV2.h"

#include "engine/base/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/control/cameras/BattleCameraManager.h"
#include "game/battle/modes/BaseGameMode.h"
#include "game/core/types/GameModes.h"
#include "game/input/actions/InputActionWrappers.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/battle/popups/PopupScores.h"
#include "game/ui/battle/popups/respawn/KillerInfoPanel.h"
#include "game/ui/battle/popups/respawn/KitSlotsInGameViewPanelV2.h"
#include "game/ui/battle/popups/respawn/UIStartBattleButtonV2.h"
#include "game/ui/battle/widgets/IHUDManager.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;

ENGINE_DESCRIBE(RespawnPopupV2::TeamPanel) {
  using T = RespawnPopupV2::TeamPanel;
  is.Fields<&T::_teamPanel, &T::_teamSprite, &T::_teamNameLocLabel, &T::_glow, &T::_localPlayerGlowColor,
            &T::_enemyGlowColor>();
}

ENGINE_DESCRIBE(RespawnPopupV2) {
  using P = RespawnPopupV2;
  is.Base<DeadPlayerPopup>();
  is.Fields<&P::_respawnPanel, &P::_killerInfoPanel, &P::_kitSlotPanel, &P::_battleBtn, &P::_leftArrowBtn,
            &P::_rightArrowBtn, &P::_teamPanel, &P::_roundWillStartAtTimerPanel, &P::_autoSpawnIndicator,
            &P::_autoSpawnIndicatorGO>();
  is.Methods<&P::OnBattleBtnClicked, &P::OnLeftBtnClicked, &P::OnRightBtnClicked, &P::OnSwapKitClicked>();
}

void RespawnPopupV2::Init(IBattle& battle, BaseGameMode& gameMode, InGameConsumableItemsManager& consumables) {
  _battle = &battle;
  _gameMode = &gameMode;
  _kitSlotPanel->Init(consumables, *battle.LocalPlayer());
  _autoSpawnIndicatorGO->SetActive(gameMode.Type() != GameModeType::BOMB);
  AddScoresButton(*this);
  if (IsActiveAndEnabled()) Prepare();
}

void RespawnPopupV2::Fill(State state, ViewState viewState) {
  if (!HasBattle()) return;
  _state = state;
  UpdateBattleBtn();
  _respawnPanel->SetActive(viewState == ViewState::Respawn);
  _killerInfoPanel->Owner().SetActive(viewState == ViewState::KillerInfo);
  if (viewState == ViewState::KillerInfo) _killerInfoPanel->Init(*_battle);
}

void RespawnPopupV2::ExplainDeath(std::string_view term) {
  _killerInfoPanel->Explain(term);
}

void RespawnPopupV2::OnEnable() {
  DeadPlayerPopup::OnEnable();
  if (HasBattle()) Prepare();
}

// Whether the battle still exists. The popup exists until the scene is unloaded. It may become visible after the battle
// has ended, when the popups above it close.
bool RespawnPopupV2::HasBattle() const {
  return _battle && _gameMode && _battle->LocalPlayer() && _battle->BattleCameraController();
}

void RespawnPopupV2::Prepare() {
  _battle->BattleCameraController()->OnPlayerCountUpdated.Add(_whileVisible, [this] { UpdateArrows(); });
  Refill();
  StartRoutine(UpdateTimers());
}

void RespawnPopupV2::Refill() {
  _kitSlotPanel->Fill(LocalUser::KitsCtrl().SelectedKit());
  _teamPanel.Fill(_gameMode->Type(), _battle->LocalPlayer()->Team());
  UpdateArrows();
}

void RespawnPopupV2::ListenTo(UI_BaseInputActionWrapper& anyKeys) {
  DeadPlayerPopup::ListenTo(anyKeys);
  auto& keys = dynamic_cast<UI_RespawnPopup_InputActionWrapper&>(anyKeys);
  // The handler checks whether the player can spawn, because the popup would otherwise close without a spawn.
  keys.OnRespawnPopupSpawnInputActionPerformedEvent.Add(_whileVisible, [this] {
    if (_state == State::Default && HasBattle() && _gameMode->CanPlayerSendSpawnRequest(*_battle->LocalPlayer()))
      OnBattleBtnClicked();
  });
  int number = 0;
  for (Event<>* const key :
       {&keys.OnRespawnPopupKit1InputActionPerformedEvent, &keys.OnRespawnPopupKit2InputActionPerformedEvent,
        &keys.OnRespawnPopupKit3InputActionPerformedEvent, &keys.OnRespawnPopupKit4InputActionPerformedEvent,
        &keys.OnRespawnPopupKit5InputActionPerformedEvent}) {
    key->Add(_whileVisible, [this, kit = ++number] { _kitSlotPanel->KitSelect(kit); });
  }
}

// --- Waiting for the next life

Routine RespawnPopupV2::UpdateTimers() {
  while (HasBattle()) {
    UpdateBattleBtn();
    UpdateRoundTimer();
    co_await WaitSeconds(0.1f);
  }
}

void RespawnPopupV2::UpdateBattleBtn() {
  using Mode = UIStartBattleButtonV2::Mode;
  if (_gameMode->CanPlayerSendSpawnRequest(*_battle->LocalPlayer())) {
    _battleBtn->SetButtonViewState(Mode::Active);
    return _autoSpawnIndicator->SetFillAmount(1 - _gameMode->CalculateAutoSpawnProgress());
  }
  _battleBtn->SetButtonViewState(_state == State::Default ? Mode::WaitingTimer : Mode::WaitingText);
  _battleBtn->Fill(std::max(0, _gameMode->SecondsToCurrentStateFinishing()));
}

void RespawnPopupV2::UpdateRoundTimer() {
  const bool isChoosing = _gameMode->CurrentState() == GameModeState::EquipmentChoosing;
  _roundWillStartAtTimerPanel->Owner().SetActive(isChoosing);
  if (isChoosing)
    _roundWillStartAtTimerPanel->SetParameter("TIME", ToText(std::max(0, _gameMode->SecondsToCurrentStateFinishing())));
}

void RespawnPopupV2::TeamPanel::Fill(GameModeType mode, BattleTeam team) const {
  _teamPanel->SetActive(GameModeFacts::Of(mode).hasBomb);
  const bool isSwat = team == BattleTeam::Swat;
  _teamNameLocLabel->SetTerm(isSwat ? "Battlescreens/txtYourTeamCT" : "Battlescreens/txtYourTeamT");
  _teamSprite->SetSprite(SpriteAtlasCache::Sign(isSwat ? "IconTeam_2" : "IconTeam_1"));
  _glow->SetColor(isSwat ? _localPlayerGlowColor : _enemyGlowColor);
}

// --- Watching living players

void RespawnPopupV2::OnLeftBtnClicked() {
  if (HasBattle()) _battle->BattleCameraController()->PrevPlayer();
}

void RespawnPopupV2::OnRightBtnClicked() {
  if (HasBattle()) _battle->BattleCameraController()->NextPlayer();
}

void RespawnPopupV2::UpdateArrows() {
  const bool canSpectate = _battle->BattleCameraController()->canSpectate();
  _leftArrowBtn->SetInteractable(canSpectate);
  _rightArrowBtn->SetInteractable(canSpectate);
}
