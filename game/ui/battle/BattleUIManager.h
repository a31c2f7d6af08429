#pragma once

#include <memory>

#include "engine/scene/SceneObject.h"
#include "game/ui/battle/modes/GameModeUIController.h"
#include "game/ui/battle/widgets/IHUDManager.h"

// This folder has the UI of a battle. Its layers, lowest first: widgets/, panels/, world/, popups/, hud/ (which
// connects the layers below it) and modes/. Battle code does not depend on them: BattleUIManager.cpp creates and
// destroys them on static events of BattleManager.

class BattleManager;
struct GameModeScreens;
struct HUDTemplates;

// The root of one battle's UI. Its template refers to the templates of the HUD. Creates the HUD and the mode's
// controller when the battle is ready, opens the popups that the player requests, and destroys everything with the
// battle.
class BattleUIManager : public engine::Component, public IBattleUI {
 public:
  static constexpr const char* TEMPLATE_PATH = "Gui/Prefabs/Other/BattleUIManager";

  BattleUIManager();
  ~BattleUIManager() override;

  // --- Life cycle
  static void Create();                // call it when the map has loaded
  static BattleUIManager* Instance();  // null before Create and after Clean
  void Init(BattleManager& battle);    // call it when the controls exist, before the mode starts
  void InitForSpectator(BattleManager& battle);
  bool IsReady() const { return _isReady; }
  void Clean();

  IHUDManager* HUD() const override { return _hud.get(); }
  // Null for spectators, and for modes without a GameModeUIController.
  GameModeUIController* ModeUI() const { return _modeUI.get(); }

  PopupInfoV2* ShowTabScorePopup() override;
  PopupInfoV2* ShowGameMenuPopup() override;
  PopupInfoV2* ShowChatPopup() override;

  static void Describe(engine::ClassBuilder<BattleUIManager>& is);

 private:
  void Attach(BattleManager& battle);
  HUDTemplates GetHUDTemplates() const;
  void CreateModeUI();
  template <class Controller>
  void MakeModeUI();
  void DestroyEnterBattlePopup();

  engine::Ref<engine::SceneObject> _hudPrefab, _messagesTablePrefab, _battleEndingPrefab, _blindOverlayPrefab,
      _killCamOverlayPrefab;
  engine::Ref<engine::SceneObject> _hudLeftTopPanelPrefab, _hudLeftTopPanelPrefabSpectator;
  // The score panels, in the order of GameModeScreens::Scores.
  engine::Ref<engine::SceneObject> _hudScoresPanelPrefab, _dmScoresPanel, _controlPointScoresPanel, _bombScoresPanel,
      _gunGameScoresPanel, _shopScoresPanel;
  GameModeUIController::Data _gameModeUniqueUI;

  engine::Ref<BattleManager> _battle;
  const GameModeScreens* _screens = nullptr;  // null for an unknown mode
  std::unique_ptr<IHUDManager> _hud;
  std::unique_ptr<GameModeUIController> _modeUI;
  engine::Ref<PopupInfoV2> _enterBattlePopup;
  bool _isReady = false;
};
