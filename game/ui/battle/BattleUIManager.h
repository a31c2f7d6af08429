#pragma once

#include <memory>

#include "engine/scene/SceneObject.h"
#include "game/ui/battle/modes/GameModeUIController.h"
#include "game/ui/battle/widgets/IHUDManager.h"

// This folder is all that lies over a battle. From below: widgets/, panels/, world/, popups/, hud/, which holds those
// together, and modes/. The battle knows none of them: they begin and end with its static events, in
// BattleUIManager.cpp.

class BattleManager;
struct GameModeScreens;
struct HUDTemplates;

// The root of one battle's screens. Its template names those of the display; it builds the display and the mode's
// controller when the battle is ready, opens the popups that the player asks for, and takes all away with the battle.
class BattleUIManager : public engine::Component, public IBattleUI {
 public:
  static constexpr const char* TEMPLATE_PATH = "Gui/Prefabs/Other/BattleUIManager";

  BattleUIManager();
  ~BattleUIManager() override;

  // --- Its life
  static void Create();                // the map is there
  static BattleUIManager* Instance();  // from then until Clean
  void Init(BattleManager& battle);    // the controls are there, and the mode starts next
  void InitForSpectator(BattleManager& battle);
  bool IsReady() const { return _isReady; }
  void Clean();

  IHUDManager* HUD() const override { return _hud.get(); }
  GameModeUIController* ModeUI() const { return _modeUI.get(); }  // null for a spectator, and for a mode without one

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
  // The panels of scores, in the order of GameModeScreens::Scores.
  engine::Ref<engine::SceneObject> _hudScoresPanelPrefab, _dmScoresPanel, _controlPointScoresPanel, _bombScoresPanel,
      _gunGameScoresPanel, _shopScoresPanel;
  GameModeUIController::Data _gameModeUniqueUI;

  engine::Ref<BattleManager> _battle;
  const GameModeScreens* _screens = nullptr;  // null for a mode that has none
  std::unique_ptr<IHUDManager> _hud;
  std::unique_ptr<GameModeUIController> _modeUI;
  engine::Ref<PopupInfoV2> _enterBattlePopup;
  bool _isReady = false;
};
