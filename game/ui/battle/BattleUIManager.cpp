/*
 * Builds the user interface of a battle and removes it again, driven by the events of
 * BattleManager. Create runs when the battle is created, Init or InitForSpectator when it starts,
 * and Clean when it is cleaned up. Both ways of starting call Attach first, because the choice of
 * templates and of the mode's controller depends on the battle and the screens that it stores.
 * After that, requests from the battle open the score table, the game menu and the chat.
 */
#include "game/ui/battle/BattleUIManager.h"

#include "engine/base/Log.h"
#include "engine/scene/Template.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/modes/BaseGameMode.h"
#include "game/battle/modes/plain/GunGameGameMode.h"
#include "game/battle/session/BattleManager.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/input/battle/BaseBattleInputController.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/ui/battle/hud/HUDBuilders.h"
#include "game/ui/battle/hud/HUDManagerSpectator.h"
#include "game/ui/battle/hud/HUDManagerV2.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/modes/GameModeScreens.h"
#include "game/ui/battle/modes/ObjectiveUIControllers.h"
#include "game/ui/battle/modes/RoundsUIController.h"
#include "game/ui/battle/popups/GameMenuPopupV2.h"
#include "game/ui/battle/popups/chat/ChatPopup.h"
#include "game/ui/battle/popups/scores/TabScorePanelViewV2.h"
#include "game/ui/battle/popups/scores/TabScorePopupV2.h"
#include "game/uikit/PopupInfoV2.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

ENGINE_DESCRIBE(BattleUIManager) {
  is.Fields<&BattleUIManager::_hudPrefab, &BattleUIManager::_messagesTablePrefab, &BattleUIManager::_battleEndingPrefab,
            &BattleUIManager::_blindOverlayPrefab, &BattleUIManager::_killCamOverlayPrefab,
            &BattleUIManager::_hudLeftTopPanelPrefab, &BattleUIManager::_hudLeftTopPanelPrefabSpectator,
            &BattleUIManager::_hudScoresPanelPrefab, &BattleUIManager::_dmScoresPanel,
            &BattleUIManager::_controlPointScoresPanel, &BattleUIManager::_bombScoresPanel,
            &BattleUIManager::_gunGameScoresPanel, &BattleUIManager::_shopScoresPanel,
            &BattleUIManager::_gameModeUniqueUI>();
}

namespace {

// Returns null if there is no template for the type, so callers have to check the result.
PopupInfoV2* ShowBattlePopup(PopupType type, PopupPriority priority = PopupPriority::Low) {
  return PopupManagerV2::HasTemplate(type) ? PopupManagerV2::Instance().ShowPopup(type, priority) : nullptr;
}

// The constant exists only for its initialiser, which subscribes to the battle events when the
// program starts. The plus sign turns each lambda into a plain function pointer.
[[maybe_unused]] const bool followsBattles = [] {
  BattleManager::OnBattleCreated.Add(+[](BattleManager&) { BattleUIManager::Create(); });
  BattleManager::OnBattleStarting.Add(+[](BattleManager& battle) {
    BattleUIManager& ui = *Ref(BattleUIManager::Instance());
    battle.RoomSettings().IsSpectator ? ui.InitForSpectator(battle) : ui.Init(battle);
  });
  BattleManager::OnBattleCleaning.Add(+[](BattleManager&) {
    // A battle can be cleaned up when no user interface exists, and then there is nothing to do.
    if (BattleUIManager* const ui = BattleUIManager::Instance()) ui->Clean();
  });
  return true;
}();

}  // namespace

BattleUIManager::BattleUIManager() = default;
// Defined here, where the included headers give the full types that the owning pointers have to
// delete.
BattleUIManager::~BattleUIManager() = default;

// --- Life cycle

BattleUIManager* BattleUIManager::Instance() {
  // The cast is unchecked, so it relies on _current pointing to a BattleUIManager, as Create
  // ensures.
  return static_cast<BattleUIManager*>(Current());
}

void BattleUIManager::Create() {
  const Ref<SceneObject> root = Templates::Instantiate(TEMPLATE_PATH);
  SceneObject::KeepAcrossScenes(*root);
  BattleUIManager& ui = *root->GetComponent<BattleUIManager>();
  // Set before the popup is shown, so that code run by its opening already finds the manager
  // through Instance().
  _current = &ui;
  ui._enterBattlePopup = ShowBattlePopup(PopupType::EnterBattlePopup);
}

void BattleUIManager::Init(BattleManager& battle) {
  // Must come first: GetHUDTemplates reads _screens, and CreateModeUI reads both _screens and
  // _battle.
  Attach(battle);
  _hud = std::make_unique<HUDManagerV2>();
  _hud->Load(std::make_unique<HUDBuilderBaseV2>(GetHUDTemplates()));
  _hud->HideHUD();
  _hud->HideHUDTopLeftPanel();
  _hud->HideMessageTable();
  // The tutorial initialises the HUD itself after removing parts of it.
  if (battle.GameMode().Type() != GameModeType::TUTORIAL) _hud->Initialize(battle);
  battle.OnKillRewardEvent.Add(this, [this](RewardType type) { _hud->SetKillReward(type); });

  CreateModeUI();
  // Without a controller for the mode, the popup is removed at once. This also clears
  // _enterBattlePopup, so the test below goes on to enable the controls.
  if (!_modeUI) DestroyEnterBattlePopup();
  // The controls are normally enabled when the mode's first popup closes. Enable them here if there is no such popup.
  auto* const controls = dynamic_cast<BaseBattleInputController*>(battle.InputCtrl());
  if (controls && !_enterBattlePopup) controls->SkipEnterBattlePopup();
  _isReady = true;
}

// Spectators get neither a mode controller nor kill rewards, so the popup for entering the battle
// is removed at the start.
void BattleUIManager::InitForSpectator(BattleManager& battle) {
  DestroyEnterBattlePopup();
  Attach(battle);
  _hud = std::make_unique<HUDManagerSpectator>();
  _hud->Load(std::make_unique<SpectatorHUDBuilder>(GetHUDTemplates(), _hudLeftTopPanelPrefabSpectator.Get()));
  _hud->HideHUD();
  _hud->HideMessageTable();
  _hud->Initialize(battle);
  _isReady = true;
}

// An unknown mode is logged but does not stop the battle. _screens then stays null, and its users
// cope: GetHUDTemplates takes the first score panel, CreateModeUI does nothing, and
// ShowTabScorePopup returns null.
void BattleUIManager::Attach(BattleManager& battle) {
  _battle = &battle;
  _screens = GameModeScreens::Of(battle.GameMode().Type());
  if (!_screens) {
    ExceptionAnalytic::Instance().AddException("[BattleUIManager.GetHUDBuilder(...)] Unknown MapMode.MODE={0}",
                                               battle.GameMode().Type());
  }
  // The HUD is created only after Attach. The lambda reads _hud when the event arrives, so it
  // finds the finished one as long as the request comes after the start.
  battle.OnTabScoreRequested.Add(this, [this] { _hud->HUDViewComp().OnScoreButtonClick(); });
  battle.OnGameMenuRequested.Add(this, [this] { ShowGameMenuPopup(); });
  battle.OnChatRequested.Add(this, [this] { ShowChatPopup(); });
}

HUDTemplates BattleUIManager::GetHUDTemplates() const {
  // The order must match the numeric values of ScoresPanel, which serve as the index. A value of
  // 3, for example, selects _bombScoresPanel. Index 0 is also the fallback for an unknown mode.
  const Ref<SceneObject> scores[] = {_hudScoresPanelPrefab, _dmScoresPanel,      _controlPointScoresPanel,
                                     _bombScoresPanel,      _gunGameScoresPanel, _shopScoresPanel};
  return {.Hud = _hudPrefab,
          .InGameMessagesCtrl = _messagesTablePrefab,
          .BattleEndingCountdown = _battleEndingPrefab,
          .HudTopLeftPanel = _hudLeftTopPanelPrefab,
          .HudScoresPanel = scores[_screens ? static_cast<int>(_screens->ScoresPanel) : 0],
          .BlindOverlay = _blindOverlayPrefab,
          .KillCamOverlay = _killCamOverlayPrefab};
}

// Dereferences _screens, _hud and _battle without a check, so it may run only after Attach, once
// the HUD has been created.
template <class Controller>
void BattleUIManager::MakeModeUI() {
  _modeUI = std::make_unique<Controller>(*_screens, _gameModeUniqueUI, *_hud, *_battle);
}

void BattleUIManager::CreateModeUI() {
  // A mode without a short result popup gets no controller, and Init reacts to the empty _modeUI.
  if (!_screens || _screens->ShortResultPopup == PopupType::None) return;
  switch (_screens->Mode) {
    case GameModeType::GUN_GAME:
      MakeModeUI<GunGameGameModeUIController>();
      break;
    case GameModeType::CONTROL_POINTS:
      MakeModeUI<ControlPointGameModeUIController>();
      break;
    case GameModeType::DEADLINE_RUSH:
      MakeModeUI<DeadlineRushGameModeUIController>();
      break;
    case GameModeType::MONEY_BAG:
      MakeModeUI<MoneyBagGameModeUIController>();
      break;
    default:
      // Modes without a case of their own need no change here: HasRounds picks the controller for
      // them.
      _screens->HasRounds ? MakeModeUI<RoundsGameModeUIController>() : MakeModeUI<GameModeUIController>();
  }
  // The game mode receives a reference, while this class keeps ownership, so the controller must
  // exist before this call.
  _battle->GameMode().InitGameModeUIController(*_modeUI);
}

void BattleUIManager::DestroyEnterBattlePopup() {
  if (_enterBattlePopup) PopupManagerV2::Instance().DestroyPopup(_enterBattlePopup.Get());
  // Cleared because Init reads the pointer to decide whether to enable the controls. A second call
  // then does nothing.
  _enterBattlePopup = nullptr;
}

void BattleUIManager::Clean() {
  _isReady = false;
  // From here on Instance() returns null, so code that runs during the clean-up no longer finds
  // this manager.
  _current = nullptr;
  _modeUI.reset();  // destroyed first, because it would otherwise react when its popups are closed
  // Still null if the battle is cleaned up before it has started.
  if (_hud) _hud->Clean();
  // Comes last, because this component belongs to the object being destroyed.
  SceneObject::Destroy(&Owner());
}

// --- Popups that the player opens

PopupInfoV2* BattleUIManager::ShowTabScorePopup() {
  if (_screens && _screens->TabScorePopup != PopupType::None) {
    auto* const table =
        dynamic_cast<TabScorePopupV2*>(ShowBattlePopup(_screens->TabScorePopup, _screens->TabScorePriority));
    // Null covers two cases: the popup could not be shown, or it is not a score table.
    if (!table) return nullptr;
    table->Init(_battle->GameMode().GameScore(), _battle->RoomSettings());
    CloseOnRespawn(*table, *_battle);
    const auto* const gunGame = dynamic_cast<const GunGameGameMode*>(&_battle->GameMode());
    auto* const weaponsTable = table->Owner().GetComponentInChildren<GGTabScorePanelViewV2>(true);
    // Needs both the gun game mode and a table with the weapons panel. The panel is found even if
    // it is inactive.
    if (gunGame && weaponsTable) weaponsTable->SetMode(*gunGame);
    return table;
  }
  // Reached for an unknown mode and for a known one that has no score table. Before Attach there
  // is no battle, so NONE is logged.
  Log::Error("[BattleUIManager.ShowTabScorePopup) Unknown game mode '{0}'",
             _battle ? _battle->GameMode().Type() : GameModeType::NONE);
  return nullptr;
}

PopupInfoV2* BattleUIManager::ShowGameMenuPopup() {
  GameMenuPopupV2* const menu = PopupManagerV2::Instance().Show<GameMenuPopupV2>(PopupPriority::Normal);
  // The menu also opens without a battle, but is then not initialised with a mode.
  if (menu && _battle) menu->Init(_battle->GameMode());
  return menu;
}

PopupInfoV2* BattleUIManager::ShowChatPopup() {
  if (!_hud || !_hud->ChatManager()) return nullptr;
  PopupManagerV2& popups = PopupManagerV2::Instance();
  ChatPopup* chat = dynamic_cast<ChatPopup*>(popups.GetCurrentPopup(PopupPriority::Low));
  // A chat that is already the current popup is used again, so a repeated request does not open a
  // second one. Init runs in both cases.
  if (!chat) chat = popups.Show<ChatPopup>();
  if (chat) chat->Init(_battle->GameMode().GameScore(), _battle->LocalPlayer()->UserID());
  return chat;
}
