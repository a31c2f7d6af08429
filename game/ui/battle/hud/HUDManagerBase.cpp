#include "game/ui/battle/hud/HUDManagerBase.h"

#include "engine/base/Log.h"
#include "engine/ui/Canvas.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/session/BattleManager.h"
#include "game/net/battle/BattleProtocol.h"
#include "game/ui/battle/hud/HUDBuilders.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/panels/IHUDLeftTopPanel.h"
#include "game/ui/battle/panels/messages/InGameMessagesControllerV2.h"
#include "game/ui/battle/panels/scores/BaseHUDScoresV2.h"
#include "game/ui/battle/widgets/HUDPartsVisibility.h"
#include "game/ui/battle/widgets/controls/HUDGearButtons.h"
#include "game/ui/battle/widgets/controls/HUDKillStreakActivationPanelV2.h"
#include "game/ui/battle/widgets/notices/BattleEndingCountdownV2.h"
#include "game/ui/battle/widgets/overlays/HUDKillCamOverlay.h"
#include "game/ui/battle/widgets/overlays/HUDOverlays.h"
#include "game/ui/battle/world/info/CombatUnitsInfoPanelsManager.h"
#include "game/uikit/MainSceneGui.h"
#include "game/uikit/UIUtils.h"

using namespace engine;

HUDManagerBase::HUDManagerBase() = default;
HUDManagerBase::~HUDManagerBase() = default;

// --- Life cycle

void HUDManagerBase::Load(std::unique_ptr<HUDBuilderBaseV2> builder) {
  _builder = std::move(builder);
  _builder->Load();
}

void HUDManagerBase::Initialize(IBattle& battle) {
  if (std::exchange(_isInited, true)) return;
  _battleMngr = &battle;
  battle.OnWorldStateChangedEvent.Add(_subscriptions, [this](WorldStateType state) {
    if (state == WorldStateType::Finish) ResetHUD();
  });
  _infoPanels = CreateInfoPanels(dynamic_cast<BattleManager&>(battle));
  _infoPanels->Start();
  // Initialises the panel before Subscribe, so that a player who joins while a radar killstreak is active sees the
  // enemies on the radar at once.
  if (IHUDLeftTopPanel* const panel = LeftTopPanel()) panel->Init(battle);
  Subscribe();

  InitPartsVisibility();
  HUDViewComp().Init(battle, _builder->ScoresPanel());
  if (auto* const messages = _builder->InGameMessagesCtrlComp()) messages->Init(battle, ChatManager());
  if (auto* const countdown = _builder->BattleEndingCountdownComp()) countdown->Init(battle.GameMode());
}

void HUDManagerBase::InitPartsVisibility() {
  _partsVisibility = HUDViewComp().Owner().GetComponentInChildren<HUDPartsVisibilityControllerForGameMode>(true);
  if (!_partsVisibility) return Log::Error("ERROR! [HUDManager] Can`t find HUDBtnToDisableManager!");
  _partsVisibility->Init(Battle().GameMode().Type(), BattleServerConfigsController::GameModeConfigs());
  // Shows the controls that are still hidden from the previous round. Ignores living players: the two events below are
  // also raised when a round continues after a countdown, and a living player's killstreak may then need the controls
  // hidden.
  const auto reset = [this](auto&&...) {
    if (!Battle().LocalPlayer()->IsDead()) return;
    KillStreakActivationPanel().RestoreHiddenControls();
    _partsVisibility->ResetToDefaults();
  };
  Battle().GameMode().OnEquipmentChoosingStartedEvent.Add(_subscriptions, reset);
  Battle().GameMode().OnRoundStartedEvent.Add(_subscriptions, reset);
  if (!Battle().GameMode().CanUseBoosters()) HUDViewComp().BoosterBtn().Owner().SetActive(false);
  if (!Battle().GameMode().CanUseKillstreaks()) HUDViewComp().KillStreakActivationPanel().Owner().SetActive(false);
}

void HUDManagerBase::ResetHUD() {
  HUDViewComp().ResetView();
  if (IHUDLeftTopPanel* const panel = LeftTopPanel()) panel->ResetView();
  if (auto* const messages = _builder->InGameMessagesCtrlComp()) messages->ResetView();
  if (HUDBlindOverlayV2* const blindness = _builder->BlindOverlay()) blindness->Hide();
  if (HUDKillCamOverlay* const killCam = _builder->KillCamOverlay()) killCam->Hide();
}

void HUDManagerBase::Clean() {
  _subscriptions.End();
  _infoPanels.reset();
  if (MainSceneGui* const gui = MainSceneGui::Instance()) gui->DestroyHUD();
}

// --- Parts

HUDViewV2& HUDManagerBase::HUDViewComp() const {
  return _builder->HudViewComp();
}

IHUDLeftTopPanel* HUDManagerBase::LeftTopPanel() const {
  return _builder->LeftTopPanelComp();
}

HUDCrossHairsV2& HUDManagerBase::Crosshairs() const {
  return HUDViewComp().Crosshairs();
}

HUDWeaponPanelV2& HUDManagerBase::WeaponPanel() const {
  return HUDViewComp().WeaponPanel();
}

HUDGrenadeBtnV2& HUDManagerBase::ExplosiveGrenadeBtn() const {
  return HUDViewComp().ExplosiveGrenadeBtn();
}

HUDGrenadeBtnV2& HUDManagerBase::TacticalGrenadeBtn() const {
  return HUDViewComp().TacticalGrenadeBtn();
}

HUDKillStreakActivationPanelV2& HUDManagerBase::KillStreakActivationPanel() const {
  return HUDViewComp().KillStreakActivationPanel();
}

HUDToastMessagePanelV2& HUDManagerBase::ToastMessagePanel() const {
  return HUDViewComp().ToastMessagePanel();
}

HUDGrenadePointerControllerV2& HUDManagerBase::GrenadePointerCtrl() const {
  return HUDViewComp().GrenadePointerCtrl();
}

SceneObject& HUDManagerBase::FireButton() const {
  return HUDViewComp().FireButton();
}

SceneObject& HUDManagerBase::ParentForGameUIObjects() const {
  return MainSceneGui::Instance()->Owner();
}

BaseHUDScoresV2* HUDManagerBase::InstantiateHUDScoresPanelCopy(SceneObject& parent, bool removeColliders) {
  if (!_builder->ScoresPanel()) return nullptr;
  // Clones the template instead of the HUD's own panel, which the player may have moved in his layout.
  BaseHUDScoresV2& copy =
      *SceneObject::Clone(*_builder->Templates().HudScoresPanel, &parent).GetComponent<BaseHUDScoresV2>();
  if (removeColliders) UIUtils::AddMissingComponent<CanvasGroup>(copy.Owner()).SetBlocksPointer(false);
  if (_battleMngr) copy.Init(*_battleMngr);
  return &copy;
}

// --- Showing and hiding

void HUDManagerBase::ShowHUD() {
  _builder->ShowHUD();
}

void HUDManagerBase::HideHUD() {
  _builder->HideHUD();
}

void HUDManagerBase::ShowHUDTopLeftPanel() {
  _builder->ShowHUDTopLeftPanel();
}

void HUDManagerBase::HideHUDTopLeftPanel() {
  _builder->HideHUDTopLeftPanel();
}

void HUDManagerBase::ActivateMessagesTable() {
  _builder->ActivateMessagesTable();
}

void HUDManagerBase::HideMessageTable() {
  _builder->HideMessageTable();
}

void HUDManagerBase::ShowInGameMessagesPanel() {
  if (auto* const messages = _builder->InGameMessagesCtrlComp()) messages->SetVisibility(true);
}

void HUDManagerBase::HideInGameMessagesPanel() {
  if (auto* const messages = _builder->InGameMessagesCtrlComp()) messages->SetVisibility(false);
}

void HUDManagerBase::SetSmallMessagesTablePosition(const Vec3& position) {
  if (auto* const messages = _builder->InGameMessagesCtrlComp()) messages->SetPosition(position);
}

void HUDManagerBase::ResetSmallMessagesTablePositionToDefault() {
  if (auto* const messages = _builder->InGameMessagesCtrlComp()) messages->ResetPositionToDefault();
}

void HUDManagerBase::SetSmallMessagesTableVisibility(bool isVisible) {
  if (auto* const messages = _builder->InGameMessagesCtrlComp()) messages->SetTableVisibility(isVisible);
}
