#include "game/ui/battle/modes/RoundsUIController.h"

#include "engine/ui/UiRect.h"
#include "game/battle/contracts/GameGlobalRoutineHost.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/modes/bomb/BombGameMode.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/modes/shop/InGameShop.h"
#include "game/maps/settings/ControlPoint.h"
#include "game/net/battle/modes/ModeProtocol.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/popups/results/ShortResultPopups.h"
#include "game/ui/battle/popups/rounds/RoundPopups.h"
#include "game/ui/battle/widgets/HUDPartsVisibility.h"
#include "game/ui/battle/widgets/IHUDManager.h"
#include "game/ui/battle/widgets/notices/Banners.h"
#include "game/ui/battle/widgets/notices/HUDToastMessagePanelV2.h"
#include "game/ui/battle/world/pointers/PlantPointPointers.h"
#include "game/uikit/MainSceneGui.h"

using namespace engine;

namespace {

// Creates a hidden banner. It is not a child of the HUD view, because the view is hidden while the player is dead.
template <class Banner>
Banner* LoadBanner(const Ref<Banner>& banner) {
  if (!banner) return nullptr;
  Banner* const made = MainSceneGui::Instance()->LoadHUDGameObject(&banner->Owner())->template GetComponent<Banner>();
  made->Hide();
  return made;
}

template <class Part>
Part* CloneInto(SceneObject& parent, const Ref<SceneObject>& source) {
  return source ? SceneObject::Clone(*source, &parent).template GetComponentInChildren<Part>(true) : nullptr;
}

}  // namespace

RoundsGameModeUIController::RoundsGameModeUIController(const GameModeScreens& screens, const Data& data,
                                                       IHUDManager& hud, IBattle& battle)
    : GameModeUIController(screens, data, hud, battle),
      _roundBeginningMsg(LoadBanner(data.RoundBeginningMsgTemplate)),
      _winnerTeamMsg(LoadBanner(data.WinnerTeamMsgTemplate)),
      _pointersCtrl(
          CloneInto<BombPlantAreaPointerController>(hud.HUDViewComp().Owner(), data.BombPlantAreaPointerTemplate)),
      _droppedBombPointer(
          CloneInto<HUDUIPointerToWorldV2>(hud.HUDViewComp().Owner(), data.DroppedBombPointerTemplate)) {
  if (_droppedBombPointer) _droppedBombPointer->Disable();
  if (!data.CountdownTemplate) return;
  constexpr float kFighterCardsHeight = 72;  // canvas units; height of the fighters' cards below the scores
  _equipmentCountdown = &SceneObject::Clone(*data.CountdownTemplate, &hud.HUDViewComp().Owner());
  UiRect& place = UiRect::Of(_equipmentCountdown->Owner());
  place.SetAnchoredPosition(place.AnchoredPosition() - Vec2{0, kFighterCardsHeight});
}

void RoundsGameModeUIController::InitGameModeData(BaseGameMode& gameMode) {
  GameModeUIController::InitGameModeData(gameMode);
  gameMode.OnEquipmentChoosingStartedEvent.Add(this, [this] {
    if (!_equipmentCountdown || !Mode().Rules().SpawnsWhileChoosing) return;
    const bool hasShop = dynamic_cast<IInGameShopOwner*>(_gameMode.Get()) != nullptr;
    _equipmentCountdown->Show(hasShop ? "HUD/txtBuyUntilRound" : "HUD/txtRoundBeginsIn",
                              _gameMode->WhenCurrentStateWillFinish(), true);
  });
  auto* const mode = dynamic_cast<BombRoundsGameMode*>(&gameMode);
  if (!mode) return;
  mode->Bomb().OnBombHasBeenPickedEvent.Add(this, [this](IBattlePlayer& bearer) {
    if (bearer.IsLocalPlayer()) _hud->ToastMessagePanel().ShowBombPickedUpMsg();
  });
  mode->Bomb().OnBombHasBeenPlantedEvent.Add(this, [this](auto&&...) {
    if (_gameMode->CurrentState() != GameModeState::Round) return;
    _hud->ToastMessagePanel().ShowBombHasBeenPlantedMsg();
    const std::string_view task =
        OwnTeam() == BattleTeam::Swat ? "HUD/txtObjectiveDefuse" : "HUD/txtObjectiveGuardBomb";
    if (task != Objective()) Say(task);  // avoids repeating the same text in each round
  });
}

const RoundsGameMode& RoundsGameModeUIController::Mode() const {
  return dynamic_cast<const RoundsGameMode&>(*_gameMode);
}

BattleTeam RoundsGameModeUIController::OwnTeam() const {
  return _battle->LocalPlayer()->Team();
}

// --- Rounds

void RoundsGameModeUIController::ShowRoundBeginningMessage(int round, int totalRounds) {
  if (_roundBeginningMsg) _roundBeginningMsg->Show(round, totalRounds);
}

void RoundsGameModeUIController::ShowRoundResult(BattleTeam winner, int delayMSec) {
  HidePlantPointPointer();  // the pointers to the bomb sites are shown again at the next spawn
  if (delayMSec == 0) {
    // The popup of a waiting player has the same banner. With both, the sound would be played twice at the same time.
    if (!_winnerTeamMsg || dynamic_cast<WaitingForEndOfRoundPopup*>(ComposedPopup())) return;
    _hud->ToastMessagePanel().Hide();  // the result takes its place
    _winnerTeamMsg->Show(winner, OwnTeam(), false);
    return _winnerTeamMsg->Explain(Mode().RoundEndReason());
  }
  // Living players are told immediately why the round has ended. All others see the reason in the result popup, which
  // opens after `delayMSec`. It does not replace a WaitingForEndOfRoundPopup, because that popup already shows the
  // result.
  const std::string_view why = Mode().RoundEndReason();
  const bool isReasonShown = !why.empty() && !_battle->LocalPlayer()->IsDead();
  if (isReasonShown) Say(why);
  _battle->RoutineHost().WaitSomeSeconds(
      static_cast<float>(delayMSec) / 1000,
      {this, [this, winner, isReasonShown] {
         const int seconds = _gameMode->SecondsToCurrentStateFinishing();
         // Do not show the result if the next round has already begun. If all opponents have left meanwhile, the battle
         // has ended, and its own result is shown.
         if (_gameMode->IsFinished() || _gameMode->CurrentState() != GameModeState::EndRound || seconds <= 0) return;
         if (dynamic_cast<WaitingForEndOfRoundPopup*>(ComposedPopup())) return;
         SetHUDTotalVisibility(false);
         if (auto* const popup = Compose<CS_TDMComplexRoundResultPopup>()) {
           popup->Init(OwnTeam(), winner, isReasonShown ? "" : Mode().RoundEndReason(), static_cast<float>(seconds));
           if (_winnerTeamMsg) _winnerTeamMsg->PlaySound(winner, OwnTeam());
         }
       }});
}

void RoundsGameModeUIController::HideRoundResult() {
  if (_winnerTeamMsg) _winnerTeamMsg->Hide();
}

void RoundsGameModeUIController::ShowEndRoundPopup(BattleTeam winner, int secondsLeft) {
  SetHUDTotalVisibility(false);
  if (auto* const popup = Compose<TDMComplexGameModeHalfResultPopup>()) {
    popup->Fill(OwnTeam(), winner, Mode().RoundEndReason(), _gameMode->GameScore(), static_cast<float>(secondsLeft));
  }
}

void RoundsGameModeUIController::ShowSwapTeamPopup() {
  SayObjectiveAgain();
  SetHUDTotalVisibility(false);
  if (auto* const popup = Compose<TDMComplexChangingTeamPopup>()) popup->Init(*_battle);
}

void RoundsGameModeUIController::ShowWaitingForEndOfRoundPopup() {
  _hud->ActivateMessagesTable();  // shows the kill feed, because the dead player wants to see the next kills
  if (auto* const popup = Compose<WaitingForEndOfRoundPopup>()) popup->Init(*_battle, Mode());
}

void RoundsGameModeUIController::ShowBattleResultPopup(Callback<> onPopupHidden) {
  HideRoundResult();  // nothing else hides the banner after the battle
  GameModeUIController::ShowBattleResultPopup(std::move(onPopupHidden));
}

// --- The bomb

std::string_view RoundsGameModeUIController::Objective() const {
  const auto* const mode = dynamic_cast<const BombRoundsGameMode*>(_gameMode.Get());
  const bool isBearer = mode && mode->Bomb().BombBearer() == _battle->LocalPlayer();
  return isBearer ? "HUD/txtObjectiveCarryBomb" : GameModeUIController::Objective();
}

void RoundsGameModeUIController::InitPlantingPoints(std::span<const Ref<ControlPoint>> points) {
  _plantingPointsCount = static_cast<int>(points.size());
  if (!_pointersCtrl) return;
  constexpr float kDelaySec = 0.5f;
  for (size_t i = 0; i < points.size(); ++i) {
    if (points[i]) _pointersCtrl->AddPointer(static_cast<int>(i), points[i]->Owner(), kDelaySec, points[i]->Radius());
  }
  ResetPointsViews();
}

void RoundsGameModeUIController::ShowPlantPointPointer() {
  if (_pointersCtrl) _pointersCtrl->SetActivePointers(true);
}

void RoundsGameModeUIController::HidePlantPointPointer() {
  if (_pointersCtrl) _pointersCtrl->SetActivePointers(false);
}

void RoundsGameModeUIController::UpdatePointerView(int point, float progress) {
  const auto* const mode = dynamic_cast<const BombRoundsGameMode*>(_gameMode.Get());
  if (!_pointersCtrl || !mode) return;
  _pointersCtrl->UpdatePointerView(point, mode->Bomb().BombCurrentState(), progress);
}

// Resets the pointers to all bomb sites. The mode updates the pointer to the bomb's site again in the next frame.
void RoundsGameModeUIController::ResetPointsViews() {
  for (int point = 0; _pointersCtrl && point < _plantingPointsCount; ++point) {
    _pointersCtrl->UpdatePointerView(point, battle::BombState::None, 0);
  }
}

void RoundsGameModeUIController::SetBombButton(BombButton button) {
  if (std::exchange(_bombButton, button) == button) return;
  HUDViewV2& view = _hud->HUDViewComp();
  button == BombButton::None ? view.HidePlantingDifusingBtn()
                             : view.ShowPlantingDifusingBtn(button == BombButton::Plant);
}

void RoundsGameModeUIController::SetDropBombBtnVisibility(bool visible) {
  if (std::exchange(_isDropButtonShown, visible) != visible) _hud->HUDViewComp().SetDropBombBtnVisibility(visible);
}

void RoundsGameModeUIController::SetPlantingDifusingProgress(std::optional<float> progress) {
  HUDViewV2& view = _hud->HUDViewComp();
  const bool wasShown = std::exchange(_isProgressShown, progress.has_value());
  // Hides the controls that the player cannot use while he plants or defuses the bomb.
  auto* const parts = _hud->PartsVisibilityManagerForGameMode();
  if (parts && wasShown != _isProgressShown) _isProgressShown ? parts->ChangeState(false) : parts->RestoreState();
  if (!progress) {
    if (wasShown) view.HidePlantingDifusingProgressBar();
  } else if (wasShown) {
    view.SetPlantingDifusingProgress(*progress);
  } else {
    view.ShowPlantingDifusingProgressBar(_bombButton == BombButton::Plant, *progress);
  }
}

void RoundsGameModeUIController::PointToDroppedBomb(const SceneObject* bomb) {
  if (!_droppedBombPointer || std::exchange(_shownDroppedBomb, bomb) == bomb) return;
  if (!bomb) return _droppedBombPointer->Disable();
  _droppedBombPointer->Init(*bomb, 0);
  _droppedBombPointer->Enable();
}
