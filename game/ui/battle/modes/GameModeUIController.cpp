#include "game/ui/battle/modes/GameModeUIController.h"

#include "engine/ui/UiRect.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/GameGlobalRoutineHost.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/modes/BaseGameMode.h"
#include "game/battle/modes/plain/GunGameGameMode.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/modes/GameModeScreens.h"
#include "game/ui/battle/panels/IHUDLeftTopPanel.h"
#include "game/ui/battle/panels/messages/FragSigns.h"
#include "game/ui/battle/panels/shop/InGameShopPanel.h"
#include "game/ui/battle/popups/podium/MvpPopup.h"
#include "game/ui/battle/popups/respawn/RespawnPopupV2.h"
#include "game/ui/battle/popups/results/ShortResultPopups.h"
#include "game/ui/battle/widgets/HUDHealthBarsV2.h"
#include "game/ui/battle/widgets/IHUDManager.h"
#include "game/ui/battle/widgets/notices/Banners.h"
#include "game/uikit/MainSceneGui.h"
#include "game/uikit/PopupInfoV2.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

ENGINE_DESCRIBE(GameModeUIController::Data) {
  is.Fields<&GameModeUIController::Data::WarmupMsgTemplate, &GameModeUIController::Data::GunGameMsgTemplate,
            &GameModeUIController::Data::GunGameBecomeLeaderMsgTemplate,
            &GameModeUIController::Data::RoundBeginningMsgTemplate, &GameModeUIController::Data::WinnerTeamMsgTemplate,
            &GameModeUIController::Data::BombPlantAreaPointerTemplate,
            &GameModeUIController::Data::DroppedBombPointerTemplate, &GameModeUIController::Data::ObjectiveMsgTemplate,
            &GameModeUIController::Data::CountdownTemplate, &GameModeUIController::Data::ControlPointPointerTemplate,
            &GameModeUIController::Data::MoneyBagPointerTemplate,
            &GameModeUIController::Data::InGameShopMenuPanelTemplate>();
}

namespace {

// Adds a copy of the banner to the HUD. It is behind the arcs that show incoming shots, because they are more urgent.
template <class Banner>
Banner& CloneBehindCrosshair(const Banner& source, IHUDManager& hud) {
  Banner& banner = SceneObject::Clone(source, &hud.HUDViewComp().Owner());
  banner.Owner().SetAsFirstSibling();
  return banner;
}

}  // namespace

GameModeUIController::GameModeUIController(const GameModeScreens& screens, const Data& data, IHUDManager& hud,
                                           IBattle& battle)
    : _hud(&hud), _battle(&battle), _screens(screens), _consumableItemsManager(battle) {
  // The message is not a child of the HUD view, because the view is hidden while the player is dead.
  _warmupMsg =
      MainSceneGui::Instance()->LoadHUDGameObject(&data.WarmupMsgTemplate->Owner())->GetComponent<WarmupMessage>();
  _warmupMsg->Hide();
  if (data.InGameShopMenuPanelTemplate && dynamic_cast<IInGameShopOwner*>(&battle.GameMode())) {
    _inGameShopMenuPanel = SceneObject::Clone(data.InGameShopMenuPanelTemplate->Owner(), &hud.HUDViewComp().Owner())
                               .GetComponent<InGameShopPanel>();
  }
  if (screens.Objective.empty() || !data.ObjectiveMsgTemplate) return;
  _objectiveMsg = &CloneBehindCrosshair(*data.ObjectiveMsgTemplate, hud);
  if (!screens.HasRounds) return;
  // Moves the objective below the message with the round's number.
  UiRect& rect = UiRect::Of(_objectiveMsg->Owner());
  rect.SetAnchoredPosition(rect.AnchoredPosition() - Vec2{0, 90});
}

void GameModeUIController::InitGameModeData(BaseGameMode& gameMode) {
  _gameMode = &gameMode;
  auto* const owner = dynamic_cast<IInGameShopOwner*>(&gameMode);
  if (!owner || !_inGameShopMenuPanel) return;
  _inGameShopMenuPanel->Init(owner->Shop(), *_battle);
  _inGameShopMenuPanel->Owner().SetAsLastSibling();  // drawn over the pointers at the screen's edge
  owner->Shop().OnPlayerArmorTypeChangedEvent.Add(this, [this](IBattlePlayer& player, battle::CS_ArmorType type) {
    if (player.IsLocalPlayer()) _hud->LeftTopPanel()->HealthBars().SetHasHelmet(type == battle::CS_ArmorType::Heavy);
  });
}

void GameModeUIController::SetHUDTotalVisibility(bool visible) {
  if (visible) {
    _hud->ShowHUD();
    _hud->ShowHUDTopLeftPanel();
    _hud->ActivateMessagesTable();
    SayObjective();
  } else {
    _hud->HideHUD();
    _hud->HideHUDTopLeftPanel();
    _hud->HideMessageTable();
  }
}

void GameModeUIController::SayObjective() {
  const GameModeState state = _gameMode ? _gameMode->CurrentState() : GameModeState::None;
  const bool isAfterWarmup =
      state == GameModeState::Round || (_screens.HasRounds && state == GameModeState::EquipmentChoosing);
  if (!_objectiveMsg || !isAfterWarmup) return;
  // The objective is not shown if less time is left, because the final countdown would cover it.
  constexpr int kMinSeconds = 11;
  if (!_screens.HasRounds && _gameMode->SecondsToCurrentStateFinishing() < kMinSeconds) return;
  if (!std::exchange(_isObjectiveDue, false)) return;
  _objectiveMsg->Show(Objective());
  const RewardData* const kill =
      _screens.Worth.empty() ? nullptr : BattleServerConfigsController::RewardsConfig().GetReward(RewardType::Kill);
  if (!kill) return;
  _objectiveMsg->ShowKillValue(_screens.Worth, static_cast<int>(kill->TeamPoint), _battle->RoomSettings().FragLimit);
}

std::string_view GameModeUIController::Objective() const {
  const bool isSwat = _battle->LocalPlayer()->Team() == BattleTeam::Swat;
  return isSwat && !_screens.ObjectiveOfSwat.empty() ? _screens.ObjectiveOfSwat : _screens.Objective;
}

void GameModeUIController::Say(std::string_view objective) {
  if (_objectiveMsg && !_battle->LocalPlayer()->IsDead()) _objectiveMsg->Show(objective);
}

// --- The warm-up

void GameModeUIController::ShowWarmupMessage() {
  _warmupMsg->Show();
}

void GameModeUIController::UpdateWarmupMessageTimerLabel(int secToCurStateFinishing) {
  _warmupMsg->UpdateTimerLabel(secToCurStateFinishing);
}

void GameModeUIController::HideWarmupMessage() {
  if (_warmupMsg) _warmupMsg->Hide();
}

// --- Popups

void GameModeUIController::DestroyCurrentComposedPopupIfExist() {
  if (_currentComposedPopup && !_currentComposedPopup->IsDestroyed()) _currentComposedPopup->Destroy();
}

PopupInfoV2* GameModeUIController::Compose(PopupType type) {
  DestroyCurrentComposedPopupIfExist();
  _currentComposedPopup = PopupManagerV2::HasTemplate(type) ? PopupManagerV2::Instance().ShowPopup(type) : nullptr;
  return _currentComposedPopup.Get();
}

void GameModeUIController::ShowBattleLoadingPopup() {
  // Store the popup that was opened before this controller existed, so that Compose closes it.
  _currentComposedPopup = PopupManagerV2::Instance().GetCurrentPopup(PopupPriority::Low);
  Compose(PopupType::EnterBattlePopup);
}

void GameModeUIController::ShowRespawnPopup(Occasion occasion) {
  SetHUDTotalVisibility(false);
  auto* const popup = dynamic_cast<RespawnPopupV2*>(Compose(_screens.RespawnPopup));
  if (!popup) return;  // the mode has no respawn popup
  using Respawn = RespawnPopupV2;
  popup->Init(*_battle, *_gameMode, _consumableItemsManager);
  const bool isOver = occasion == Occasion::Death && _screens.HasRounds;  // the player stays dead until the next round
  popup->Fill(
      isOver || occasion == Occasion::Choosing ? Respawn::State::DeathWithoutAbilityToRespawn : Respawn::State::Default,
      occasion == Occasion::Death ? Respawn::ViewState::KillerInfo : Respawn::ViewState::Respawn);
  if (occasion == Occasion::Choosing && !_screens.SpawnsWhileChoosing) return;
  popup->AddDestroyEventListener(this, [this](const std::string& result, const std::any&) {
    if (result == Respawn::BATTLE_BTN_CLICKED && _gameMode) _gameMode->SendSpawnRequest();
  });
}

void GameModeUIController::ExplainDeath(std::string_view term) {
  if (auto* const popup = dynamic_cast<RespawnPopupV2*>(ComposedPopup())) popup->ExplainDeath(term);
}

// --- The end of the battle

void GameModeUIController::PrepareMvpDisplay() {
  _mvpDisplay.emplace(*_battle);
}

void GameModeUIController::ShowBattleResultPopup(Callback<> onPopupHidden) {
  // Closes all other popups first. Otherwise the result would wait until the player closes them, and the server would
  // close the room meanwhile, which looks like a lost connection.
  PopupManagerV2::Instance().DestroyAllPopupsInAllLayer(PopupPriority::Low);
  PopupManagerV2::Instance().DestroyAllPopupsInAllLayer(PopupPriority::Normal);
  SetHUDTotalVisibility(false);
  HideWarmupMessage();
  auto* const popup = dynamic_cast<BattleShortResultPopup*>(Compose(_screens.ShortResultPopup));
  if (!popup) {
    // `onPopupHidden` leaves the room, which destroys the battle. Call it in the next frame, because the battle is
    // still executing its own code now.
    _battle->RoutineHost().WaitSomeFrames(1, std::move(onPopupHidden));
    return;
  }
  constexpr float kPopupSeconds = 8;
  popup->Fill(_gameMode->GameScore(), kPopupSeconds);
  popup->AddDestroyEventListener(this, [onPopupHidden](const std::string&, const std::any&) { onPopupHidden(); });
  // The popup's own timer stops while a popup of higher priority covers it, and the server would close the room
  // meanwhile.
  _battle->RoutineHost().WaitSomeSeconds(kPopupSeconds, {popup, [popup] { popup->Destroy(); }});
}

void GameModeUIController::ShowMvpDisplay(Callback<> onShown) {
  // A player who has joined after the end has no best players to show.
  const bool hasBest = _mvpDisplay && !_mvpDisplay->MvpPlayers().empty();
  auto* const popup = hasBest ? dynamic_cast<MvpPopup*>(Compose(PopupType::MvpPopup)) : nullptr;
  if (!popup) return onShown();
  _mvpDisplay->Show(*popup);
  popup->AddDestroyEventListener(this, [onShown](const std::string&, const std::any&) { onShown(); });
}

// --- The gun game

GunGameGameModeUIController::GunGameGameModeUIController(const GameModeScreens& screens, const Data& data,
                                                         IHUDManager& hud, IBattle& battle)
    : GameModeUIController(screens, data, hud, battle),
      _gunGameMsg(&CloneBehindCrosshair(*data.GunGameMsgTemplate, hud)),
      _gunGameBecomeLeaderMsg(&CloneBehindCrosshair(*data.GunGameBecomeLeaderMsgTemplate, hud)) {}

void GunGameGameModeUIController::InitGameModeData(BaseGameMode& gameMode) {
  GameModeUIController::InitGameModeData(gameMode);
  // A player who rejoins is still on his earlier stage.
  if (const auto* const mode = dynamic_cast<const GunGameGameMode*>(&gameMode))
    _gunGameMsg->SetStage(mode->WeaponDataOf(_battle->LocalPlayer()->ActorID()).GunGameWeaponIndex);
}

// Called when a round begins. Hides both banners, because those of the warm-up are out of date. If the player was dead
// when they were shown, they would appear at his first spawn of the round.
void GunGameGameModeUIController::InitBestPlayer(const GameScore& gs) {
  _bestPlayer = gs.Teams().front().GetBestPlayer();
  _gunGameMsg->Hide();
  _gunGameBecomeLeaderMsg->Hide();
}

void GunGameGameModeUIController::ShowNewLeagerMsg(const GameScore& gs) {
  const ScorePlayer* const best = gs.Teams().front().GetBestPlayer();
  if (!best || best == _bestPlayer.Get()) return;
  _bestPlayer = best;
  _gunGameMsg->Hide();
  _gunGameBecomeLeaderMsg->Show(*best);
}

void GunGameGameModeUIController::ShowBattleResultPopup(Callback<> onPopupHidden) {
  // Copies each player's current weapon to the scoreboard, because the results are shown after the mode has been
  // destroyed.
  if (const auto* const mode = dynamic_cast<const GunGameGameMode*>(_gameMode.Get())) {
    for (const auto& player : _gameMode->GameScore().Teams().front().AllPlayers()) {
      player->GunGameWeaponID = mode->WeaponIDOf(player->ActorID);
    }
  }
  GameModeUIController::ShowBattleResultPopup(std::move(onPopupHidden));
}

void GunGameGameModeUIController::ShowNewStageMsg(int currentStageIndex) {
  _gunGameBecomeLeaderMsg->Hide();
  const auto* const mode = dynamic_cast<const GunGameGameMode*>(_gameMode.Get());
  const std::span<const int> ladder = mode ? mode->WeaponIDs() : std::span<const int>();
  const auto stage = static_cast<size_t>(currentStageIndex);
  const Weapon* const weapon =
      stage < ladder.size() ? FindItem(ShopManager::Instance().Weapons, ladder[stage]) : nullptr;
  _gunGameMsg->Show(currentStageIndex, weapon ? weapon->Name : "", weapon ? FragSigns::OfWeapon(*weapon) : nullptr);
}
